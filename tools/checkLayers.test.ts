/*
 * Tries the rules of checkLayers on made-up paths and single lines of source. That is enough,
 * because the rules depend only on where a file lies and what it names. The test of listExports
 * differs: it expects names that the real rooms of the game export, so renaming one of those there
 * breaks it.
 */
import { expect, test } from 'vitest';
import { findUnloaded, judgeFolder, judgeImport, judgeLookUps, readImports } from './checkLayers';
import { listExports } from './lookUps';

/**
 * The last entry is a pattern for the advice that is given, or undefined where the import is in
 * order. Paths are resolved first: `../words/Board` in game/ui/a.ts becomes game/words/Board, and
 * words comes after ui in ROOMS, so it is reported. A bare `..` in game/core/a.ts becomes game,
 * which names no room and is judged as "index".
 */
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
  [
    'both scripts use what they have in common',
    'connector/core/a.ts',
    `import { once } from '../../common/callbacks';`,
    undefined,
  ],
  [
    'the common folder reads a service',
    'common/a.ts',
    `import { vandrel } from '../game/vandrel';`,
    /knows nothing/,
  ],
  ['the game runs connector code', 'game/core/a.ts', `import { utils } from '#connector';`, /import type/],
  [
    'the game knows connector types',
    'game/core/a.ts',
    `import type { Connector } from '#connector';`,
    undefined,
  ],
  [
    'types between braces still load their module',
    'game/core/a.ts',
    `import { type Connector } from '#connector';`,
    /import type/,
  ],
  [
    'types between braces, of a later room',
    'game/ui/a.ts',
    `import { type A } from '../words/A';`,
    /later room/,
  ],
  ['a folder that is no room', 'game/core/a.ts', `import { Chat } from '../chat/Chat';`, /no room/],
  ['the whole game at once', 'game/core/a.ts', `import { Board } from '..';`, /no room/],
  ['the namespace', 'game/core/a.ts', `import { vandrel } from '../vandrel';`, undefined],
  ['into another feature', 'game/features/a/A.ts', `import { B } from '../b/B';`, /index.ts/],
  ['another feature by its index', 'game/features/a/A.ts', `import { B } from '../b';`, undefined],
  ['within a feature', 'game/features/a/views/A.ts', `import { B } from '../B';`, undefined],
  [
    'shipped code uses the scaffolding of the game',
    'game/boot/a.ts',
    `import { a } from '../testing';`,
    /not shipped/,
  ],
  [
    'the scaffolding of the game uses any room',
    'game/testing/a.ts',
    `import { a } from '../boot/a';`,
    undefined,
  ],
  [
    'one value among types',
    'game/ui/a.ts',
    `import { type A, Board } from '../words/Board';`,
    /through "vandrel"/,
  ],
  ['a room uses an earlier one', 'game/words/a.ts', `import { Button } from '../ui/Button';`, undefined],
  [
    'a re-export from a later room',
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
  // Both branches expect a list of exactly one entry. A line that the import pattern overlooked
  // would give an empty list, and so fail even where no fault is expected.
  if (fault) expect(found).toEqual([expect.stringMatching(fault)]);
  else expect(found).toEqual([undefined]);
});

test('a folder of the game is a room or its scaffolding', () => {
  // "social" has its place in ROOMS. "testing" has none, but is let through by name.
  expect(['chat', 'social', 'testing'].map(judgeFolder)).toEqual([
    expect.stringMatching(/no room/),
    undefined,
    undefined,
  ]);
});

/**
 * Seen from ui, where the code below is placed, this has one export of an earlier room, one of the
 * same room and one of a later room.
 */
const roomOf = new Map([
  ['Messages', 'bundles'],
  ['Button', 'ui'],
  ['Board', 'words'],
]);
/**
 * The number is how many names are reported. In the second case three names are taken from
 * vandrel: audio belongs to no room, Board to a later one, and only Messages to an earlier one,
 * which makes 1. A default value or a new name must not hide the name that is read.
 */
const lookUps: [name: string, code: string, faults: number][] = [
  ['a table of an earlier room', `vandrel.Messages.get('a');`, 1],
  ['taken apart', `const { audio, Board = {}, Messages: texts } = vandrel;`, 1],
  ['a service, the own room and a later one', 'vandrel.audio.play(vandrel.Button, vandrel.Board);', 0],
  ['a type and a comment', 'type A = typeof vandrel.Messages; // as vandrel.Messages', 0],
];
test.each(lookUps)('read from vandrel: %s', (_name, code, faults) => {
  expect(judgeLookUps('game/ui/a.ts', code, roomOf)).toHaveLength(faults);
});

test('a room exports what it passes on, renamed or by a star, but no types', () => {
  // Looks for single names, not the full list, so that a room can gain exports without a change
  // here.
  expect(listExports('game/words')).toContain('Game');
  expect(listExports('game/scenes')).toContain('AlignmentComponent');
  // The names are joined so that one pattern rules out both types, even as part of a longer name.
  expect(listExports('game/scenes').join(' ')).not.toMatch(/FocusOptions|WindowNode/);
});

test('a file that registers something and is imported for its types alone is found', () => {
  // The index loads Hint.ts through its re-export, but `import type` vanishes at run time and
  // loads no Bomb.ts. Nothing imports Shape.ts either, yet it registers nothing, so its absence
  // does no harm and it must not be reported.
  const texts = {
    'game/words/index.ts': `import type { Bomb } from './Bomb';\nexport { Hint } from './Hint';`,
    'game/words/Hint.ts': `registerBooster(3, {});`,
    'game/words/Bomb.ts': `registerBooster(25, {});`,
    'game/words/Shape.ts': `export interface Shape {}`,
  };
  expect(findUnloaded(new Map(Object.entries(texts)))).toEqual([
    expect.stringContaining('game/words/Bomb.ts'),
  ]);
});
