import { readdirSync, readFileSync } from 'node:fs';
import { dirname, join, relative } from 'node:path';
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
const SHIPPED = ['engine', 'connector', 'game', 'content'];
const NEVER_SHIPPED = ['local', 'tools', 'tests', 'bench'];

export interface ImportLine {
  file: string;
  target: string;
  isType: boolean;
}

const IMPORT = /^\s*(?:import|export)\s+(type\s+)?(?:([^'"]*?)\s+from\s+)?['"]([^'"]+)['"]/gm;

export function readImports(file: string, text: string): ImportLine[] {
  return [...text.matchAll(IMPORT)].map(([, typeOnly, names = '', source]) => ({
    file,
    target: resolveTarget(file, source!),
    isType: Boolean(typeOnly) || /^\{(\s*type\s[^,}]+,?)+\s*\}$/.test(names.trim()),
  }));
}

function resolveTarget(file: string, source: string): string {
  return source.startsWith('.') ? join(dirname(file), source) : source;
}

/** What is wrong with an import and what to do instead; nothing when it is in order. */
export function judgeImport({ file, target, isType }: ImportLine): string | undefined {
  const [from, fromRoom = ''] = file.split('/');
  const [to, toRoom = ''] = target.replace(/^#/, '').split('/');
  if (!SHIPPED.includes(from!) || isTest(file) || isSource(file)) return undefined;

  if (NEVER_SHIPPED.includes(to!)) {
    return isType ? undefined : `${to}/ is not shipped. Move what is needed into ${from}/.`;
  }
  if (!isType && isTest(target)) return 'testing/ is not shipped. Move what is needed out of it.';
  if (isType || from === to)
    return from === 'game' && to === 'game' ? judgeRooms(fromRoom, toRoom, isType) : undefined;
  if (from === 'engine' || from === 'connector') {
    return SHIPPED.includes(to!)
      ? `${from}/ knows nothing of ${to}/. Let the caller pass in what is needed.`
      : undefined;
  }
  if (to === 'connector') {
    return 'The connector is loaded after the game. Use "import type", and the global "connector" inside functions.';
  }
  if (to === 'engine' && !target.startsWith('#'))
    return 'Import the engine as "#engine": it is a script of its own.';
  if (from === 'content' && to === 'game' && !target.startsWith('#')) return 'Import the game as "#game".';
  return undefined;
}

function judgeRooms(from: string, to: string, isType: boolean): string | undefined {
  const [own, other] = [ROOMS.indexOf(from), ROOMS.indexOf(to)];
  if (isType || own < 0 || other <= own) return undefined;
  return `${from}/ stands above ${to}/. Use "import type", and reach it through "vandrel" when it is called.`;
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
  return SHIPPED.flatMap((folder) => listFiles(root + folder)).flatMap((path) => {
    const file = relative(root, path);
    return readImports(file, readFileSync(path, 'utf8')).flatMap((line) => {
      const fault = judgeImport(line);
      return fault ? [`${file} imports ${line.target}\n    ${fault}`] : [];
    });
  });
}
