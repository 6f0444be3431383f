import { expect, test } from 'vitest';
import { judgeImport, readImports } from './checkLayers';

const cases: [name: string, file: string, line: string, fault: RegExp | undefined][] = [
  [
    'the engine reaches into the game',
    'engine/scene/Node.ts',
    `import { vandrel } from '../../game/vandrel';`,
    /knows nothing/,
  ],
  [
    'the connector uses the engine',
    'connector/core/a.ts',
    `import { Node } from '#engine';`,
    /knows nothing/,
  ],
  ['the game runs connector code', 'game/core/a.ts', `import { utils } from '#connector';`, /import type/],
  [
    'the game knows connector types',
    'game/core/a.ts',
    `import type { Connector } from '#connector';`,
    undefined,
  ],
  ['only types between braces', 'game/core/a.ts', `import { type Connector } from '#connector';`, undefined],
  [
    'one value among types',
    'game/ui/a.ts',
    `import { type A, Board } from '../words/Board';`,
    /through "vandrel"/,
  ],
  ['a room uses one above it', 'game/words/a.ts', `import { Button } from '../ui/Button';`, undefined],
  [
    'a re-export from below',
    'game/core/index.ts',
    `export { Button } from '../ui/Button';`,
    /through "vandrel"/,
  ],
  ['several lines', 'game/ui/a.ts', `import {\n  Board,\n} from '../words/Board';`, /through "vandrel"/],
  ['shipped code uses a tool', 'game/core/a.ts', `import { pack } from '../../tools/packer';`, /not shipped/],
  ['shipped code uses scaffolding', 'game/ui/a.ts', `import { a } from './testing/a';`, /not shipped/],
  [
    'the engine is copied into the game',
    'game/core/a.ts',
    `import { Node } from '../../engine/scene/Node';`,
    /"#engine"/,
  ],
  [
    'a test may use anything',
    'game/core/a.test.ts',
    `import { open } from '../../tests/browser';`,
    undefined,
  ],
];

test.each(cases)('%s', (_name, file, line, fault) => {
  const found = readImports(file, line).map(judgeImport);
  if (fault) expect(found).toEqual([expect.stringMatching(fault)]);
  else expect(found).toEqual([undefined]);
});
