import { readdirSync, readFileSync } from 'node:fs';
import { dirname, join, relative } from 'node:path';
import { listExports, readLookUps } from './lookUps';
import { root } from './paths';

/** A room of the game imports at run time only from the rooms before it. */
const ROOMS = [
  'core',
  'network',
  'bundles',
  'media',
  'ui',
  'scenes',
  'player',
  'hud',
  'tutorials',
  'levels',
  'words',
  'shop',
  'missions',
  'social',
  'system',
  'features',
  'boot',
];
const SHIPPED = ['common', 'engine', 'connector', 'game', 'content'];
const NEVER_SHIPPED = ['local', 'tools', 'tests', 'bench'];

export interface ImportLine {
  file: string;
  target: string;
  /** `import type` only: `import { type X }` still loads its module. */
  isType: boolean;
}

const IMPORT = /^\s*(?:import|export)\s+(type\s+)?(?:[^'"]*?\s+from\s+)?['"]([^'"]+)['"]/gm;

export function readImports(file: string, text: string): ImportLine[] {
  return [...text.matchAll(IMPORT)].map(([, typeOnly, source]) => ({
    file,
    target: resolveTarget(file, source!),
    isType: Boolean(typeOnly),
  }));
}

function resolveTarget(file: string, source: string): string {
  return source.startsWith('.') ? join(dirname(file), source) : source;
}

/** What is wrong with an import and what to do instead; nothing when it is in order. */
export function judgeImport({ file, target, isType }: ImportLine): string | undefined {
  const [from] = file.split('/');
  const [to] = target.replace(/^#/, '').split('/');
  if (!SHIPPED.includes(from!) || isTest(file) || isSource(file)) return undefined;

  if (isType) return undefined;
  if (NEVER_SHIPPED.includes(to!)) return `${to}/ is not shipped. Move what is needed into ${from}/.`;
  if (isTest(`${target}/`)) return 'testing/ is not shipped. Move what is needed out of it.';
  if (from === to) return from === 'game' ? judgeRooms(file, target) : undefined;
  // Small enough that each script has its own copy. A bundle's plugin finds all of it in the game.
  if (to === 'common' && from !== 'content') return undefined;
  if (from === 'common' || from === 'engine' || from === 'connector') {
    return SHIPPED.includes(to!)
      ? `${from}/ knows nothing of ${to}/. Let the caller pass in what is needed.`
      : undefined;
  }
  if (to === 'connector') {
    return 'The connector is loaded after the game. Use "import type", and the global "connector" inside functions.';
  }
  if (to === 'engine' && !target.startsWith('#'))
    return 'Import the engine as "#engine": it is a script of its own.';
  if (from === 'content' && to === 'common')
    return 'Import it as "#game": a copy of its own would make the plugin larger.';
  if (from === 'content' && to === 'game' && !target.startsWith('#')) return 'Import the game as "#game".';
  return undefined;
}

function judgeRooms(file: string, target: string): string | undefined {
  const [, from = '', ownFeature] = file.split('/');
  const [, to = 'index', feature, ...inside] = target.split('/');
  if (from.endsWith('.ts') || to === 'vandrel') return undefined;
  if (!ROOMS.includes(to)) return `game/${to} is no room. Import from the file in its room.`;
  if (ROOMS.includes(from) && ROOMS.indexOf(to) > ROOMS.indexOf(from)) {
    return `${to}/ is a later room than ${from}/. Use "import type", and reach it through "vandrel" when it is called.`;
  }
  const isOtherFeature = from === 'features' && to === 'features' && feature !== ownFeature;
  if (isOtherFeature && inside.length && inside.join('/') !== 'index') {
    return `A feature is known to the others by its index.ts. Export it there, and import features/${feature}.`;
  }
  return undefined;
}

/** A folder of the game that has no place in the order would be free of every rule. */
export function judgeFolder(name: string): string | undefined {
  if (ROOMS.includes(name) || name === 'testing') return undefined;
  return `game/${name}/ is no room.\n    Move it into one, or give it its place in ROOMS of tools/checkLayers.ts.`;
}

/**
 * What an earlier room exports is imported, not read from `vandrel`. Within one room `vandrel` stays free, as the way
 * around an import cycle.
 */
export function judgeLookUps(file: string, text: string, roomOf: ReadonlyMap<string, string>): string[] {
  const [top, room = ''] = file.split('/');
  if (top !== 'game' || isTest(file)) return [];
  const earlier = ROOMS.slice(0, Math.max(ROOMS.indexOf(room), 0));
  return readLookUps(text)
    .filter((name) => earlier.includes(roomOf.get(name)!))
    .map((name) => `${file} reads vandrel.${name}\n    ${roomOf.get(name)}/ is an earlier room. Import it.`);
}

/** Called while a file loads. */
const REGISTRATION = /^(?:register|add)[A-Z]\w*\(/m;

/** Files that register something and never load, so that it is missing without a word. By path, with their texts. */
export function findUnloaded(texts: ReadonlyMap<string, string>): string[] {
  const files = [...texts].filter(([file]) => !isTest(file));
  const loaded = new Set(
    files.flatMap(([file, text]) =>
      readImports(file, text).flatMap(({ target, isType }) =>
        isType ? [] : [`${target}.ts`, `${target}/index.ts`],
      ),
    ),
  );
  return files
    .filter(([file, text]) => REGISTRATION.test(text) && !loaded.has(file))
    .map(
      ([file]) =>
        `${file} registers something, but no file loads it\n    Export its class in the index.ts of its room, or name its feature in features/index.ts.`,
    );
}

const isTest = (file: string) => /\.(test|soak|bench)\.ts$|\/testing\//.test(file);
/** Data that the packer reads; it never runs in the page. */
const isSource = (file: string) => file.startsWith('content/') && !file.endsWith('/plugin.ts');

function listFiles(folder: string): string[] {
  return readdirSync(folder, { withFileTypes: true }).flatMap((entry) => {
    const path = join(folder, entry.name);
    if (entry.isDirectory()) return entry.name === 'node_modules' ? [] : listFiles(path);
    return path.endsWith('.ts') ? [path] : [];
  });
}

export function checkLayers(): string[] {
  const folders = readdirSync(`${root}game`, { withFileTypes: true }).filter((entry) => entry.isDirectory());
  const exporting = ROOMS.filter((room) => room !== 'boot');
  const roomOf = new Map(
    exporting.flatMap((room) => listExports(`game/${room}`).map((name) => [name, room] as const)),
  );
  const paths = SHIPPED.flatMap((folder) => listFiles(root + folder));
  const texts = new Map(paths.map((path) => [relative(root, path), readFileSync(path, 'utf8')] as const));
  const checkFile = ([file, text]: [string, string]) => {
    const wrongImports = readImports(file, text).flatMap((line) => {
      const fault = judgeImport(line);
      return fault ? [`${file} imports ${line.target}\n    ${fault}`] : [];
    });
    return [...wrongImports, ...judgeLookUps(file, text, roomOf)];
  };
  return [
    ...folders.flatMap(({ name }) => judgeFolder(name) ?? []),
    ...[...texts].flatMap(checkFile),
    ...findUnloaded(new Map([...texts].filter(([file]) => !file.startsWith('content/')))),
  ];
}
