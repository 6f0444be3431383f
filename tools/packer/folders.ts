import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { basename, dirname, extname, join } from 'node:path';
import type { ManifestMeta } from '../../game/bundles/manifest';
import type { FontRecipe } from './fonts';
import { drawGlyphs, type GlyphFont } from './glyphs';
import { buildPlugin, readModule } from './modules';
import { embedPictures, isPicture, type Picture, readPicture, sizeOf } from './pictures';
import type { Problems } from './problems';
import type { SoundMaker } from './sounds';

/** `bundle.json`: what the files of the folder cannot say themselves. */
export interface BundleSettings {
  /** The bundle has no files of its own: what its folder holds is packed into these. */
  injectTo?: string[];
  virtual?: boolean;
  /** Only debug builds load the bundle: an app for players is packed without it. */
  debug?: boolean;
  /** Sounds that are loaded together with the bundle. */
  important?: string[];
  /** True for the whole bundle, or the keys of `files/` that are loaded only when asked for. */
  lazy?: boolean | string[];
  meta?: ManifestMeta;
  /**
   * Divides the atlases of `ui` and `main` (`game/bundles/laterPages.ts`): the pictures of the first and the second
   * page, by their keys or by the names of their bundles. All others lie on the third.
   */
  pages?: [first: string[], second: string[]];
  /** Quality of the pictures, 1 to 100. */
  quality?: number;
  /** Pixels for one design unit in the pictures of `files/`: fewer than usual for scenery, which has no sharp edges. */
  density?: number;
  /** Outline of the glyphs of an image font (`font` in `meta`): the width of their edge, as part of the size. */
  outline?: number;
  /** Data items that stand in the manifest and so can be read before any bundle is loaded. */
  inline?: string[];
}

const SETTINGS = new Set<string>([
  'injectTo',
  'virtual',
  'debug',
  'important',
  'lazy',
  'meta',
  'pages',
  'quality',
  'density',
  'outline',
  'inline',
] satisfies (keyof BundleSettings)[]);

export interface Texts {
  file: string;
  texts: Record<string, unknown>;
}

export interface Data {
  file: string;
  data: unknown;
}

export interface LooseFile {
  file: string;
  /** A picture is encoded by the packer; anything else goes to the game as it is. */
  picture?: Picture;
  kind: 'picture' | 'sound' | 'font';
  bytes?: Buffer;
  recipe?: FontRecipe;
}

/** Everything that one folder of `content/bundles/` holds, read and ready to be packed. */
export interface Folder {
  name: string;
  path: string;
  settings: BundleSettings;
  pictures: Map<string, Picture>;
  sizes: Map<string, { width: number; height: number }>;
  data: Map<string, Data>;
  texts: Map<string, Texts>;
  files: Map<string, LooseFile>;
  plugin?: string;
}

export interface FolderOptions {
  minify: boolean;
  makeSound: SoundMaker;
}

const list = (path: string) =>
  existsSync(path)
    ? readdirSync(path, { withFileTypes: true })
        .filter((entry) => entry.isFile() && !entry.name.startsWith('.'))
        .map((entry) => join(path, entry.name))
        .sort()
    : [];

const stem = (file: string) => basename(file, extname(file));
const readJson = (file: string): unknown => JSON.parse(readFileSync(file, 'utf8'));

const listFolders = (path: string) =>
  existsSync(path)
    ? readdirSync(path, { withFileTypes: true })
        .filter((entry) => entry.isDirectory())
        .map((entry) => join(path, entry.name))
    : [];

/** The folders `<group>/<bundle>` in the order of the bundles' names. A group only keeps the shelf tidy. */
export function listBundleFolders(path: string): string[] {
  return listFolders(path)
    .flatMap(listFolders)
    .sort((a, b) => (basename(a) < basename(b) ? -1 : 1));
}

/** All bundles, by their names. */
export async function readFolders(
  path: string,
  options: FolderOptions,
  problems: Problems,
): Promise<ReadonlyMap<string, Folder>> {
  const read = listBundleFolders(path).map((folder) => readFolder(folder, options, problems));
  for (const stray of listFolders(path).flatMap(list)) {
    await problems.guard(stray, () => {
      throw new Error('lies in a group, not in a bundle: move it to <group>/<bundle>/');
    });
  }
  const folders = new Map<string, Folder>();
  for (const folder of await Promise.all(read)) {
    await problems.guard(folder.path, () => {
      const earlier = folders.get(folder.name);
      if (earlier) throw new Error(`has the same name as the bundle in "${basename(dirname(earlier.path))}"`);
      folders.set(folder.name, folder);
    });
  }
  return folders;
}

export async function readFolder(path: string, options: FolderOptions, problems: Problems): Promise<Folder> {
  const name = basename(path);
  const folder: Folder = {
    name,
    path,
    settings: {},
    pictures: new Map(),
    sizes: new Map(),
    data: new Map(),
    texts: new Map(),
    files: new Map(),
  };
  const read = (file: string) => problems.guard(file, () => readTopFile(folder, file, options));
  await Promise.all([
    ...list(path).map(read),
    ...list(join(path, 'texts')).map((file) => problems.guard(file, () => readTexts(folder, file))),
    ...list(join(path, 'files')).map((file) => problems.guard(file, () => readLoose(folder, file))),
    ...list(join(path, 'sounds')).map((file) => problems.guard(file, () => readSound(folder, file))),
    ...list(join(path, 'fonts')).map((file) => problems.guard(file, () => readFont(folder, file))),
  ]);
  // They were read side by side, and what is packed shall not depend on which came first.
  return {
    ...folder,
    pictures: sorted(folder.pictures),
    data: sorted(folder.data),
    texts: sorted(folder.texts),
    files: sorted(folder.files),
  };
}

const sorted = <T>(table: Map<string, T>) => new Map([...table].sort(([a], [b]) => (a < b ? -1 : 1)));

async function readTopFile(folder: Folder, file: string, options: FolderOptions): Promise<void> {
  const { name } = folder;
  const fileName = basename(file);
  if (fileName === 'bundle.json') await takeSettings(folder, file);
  else if (fileName === 'plugin.ts') folder.plugin = await buildPlugin(name, file, options.minify);
  else if (fileName === 'sounds.json') await takeComposed(folder, file, options.makeSound);
  else if (fileName.endsWith('.pictures.ts'))
    for (const picture of await draw(file)) await takePicture(folder, picture);
  else if (fileName.endsWith('.skeleton.ts')) {
    put(folder.data, basename(file, '.skeleton.ts'), { file, data: await readModule(file) });
  } else if (/_json\.ts$/.test(fileName))
    put(folder.data, stem(file), { file, data: await readModule(file) });
  else if (fileName.endsWith('.json')) put(folder.data, stem(file), { file, data: readJson(file) });
  else if (isPicture(file)) await takePicture(folder, { key: stem(file), file, source: readPicture(file) });
  else if (!/\.(md|txt|ts)$/.test(fileName)) {
    throw new Error(
      'is no picture, data or text. Notes go to a file .md; sounds, fonts and texts to their folders',
    );
  }
}

function put<T extends { file: string }>(table: Map<string, T>, key: string, value: T): void {
  const earlier = table.get(key);
  if (earlier) throw new Error(`has the same key "${key}" as ${basename(earlier.file)}: rename one of them`);
  table.set(key, value);
}

function readSettings(file: string): BundleSettings {
  const settings = readJson(file) as BundleSettings;
  for (const name of Object.keys(settings)) {
    if (!SETTINGS.has(name)) throw new Error(`unknown setting "${name}". Known: ${[...SETTINGS].join(', ')}`);
  }
  return settings;
}

/** A bundle that calls itself a font gets its glyphs drawn. */
async function takeSettings(folder: Folder, file: string): Promise<void> {
  folder.settings = readSettings(file);
  const { meta, outline } = folder.settings;
  if (!meta?.font) return;
  const glyphs = drawGlyphs({ ...(meta.font as GlyphFont), outline });
  for (const [key, source] of Object.entries(glyphs)) await takePicture(folder, { key, file, source });
}

async function takePicture(folder: Folder, picture: Picture): Promise<void> {
  folder.sizes.set(picture.key, await sizeOf(picture));
  put(folder.pictures, picture.key, picture);
}

/** `<any>.pictures.ts` draws a family of pictures: its default export gives the SVG text for each key. */
async function draw(file: string): Promise<Picture[]> {
  const drawn = (await readModule(file)) as Record<string, string>;
  return Object.entries(drawn).map(([key, svg]) => ({ key, file, source: embedPictures(svg, file) }));
}

function readTexts(folder: Folder, file: string): void {
  folder.texts.set(stem(file), { file, texts: readJson(file) as Record<string, unknown> });
}

async function readLoose(folder: Folder, file: string): Promise<void> {
  const add = async (picture: Picture) => {
    folder.sizes.set(picture.key, await sizeOf(picture));
    put(folder.files, picture.key, { file, picture, kind: 'picture' });
  };
  if (file.endsWith('.pictures.ts')) {
    const drawn = (await readModule(file)) as Record<string, string>;
    for (const [key, svg] of Object.entries(drawn)) {
      await add({ key, file, source: embedPictures(svg, file) });
    }
  } else if (isPicture(file)) await add({ key: stem(file), file, source: readPicture(file) });
  else throw new Error('files/ is for pictures only');
}

function readSound(folder: Folder, file: string): void {
  if (extname(file) !== '.mp3') throw new Error('sounds must be MP3 files');
  put(folder.files, stem(file), { file, kind: 'sound', bytes: readFileSync(file) });
}

async function takeComposed(folder: Folder, file: string, makeSound: SoundMaker): Promise<void> {
  const names = readJson(file) as string[];
  // All at once: they are played beside each other.
  const made = names.map((name) => makeSound(name));
  const missing = names.filter((_, index) => !made[index]);
  const sounds = await Promise.all(made);
  if (missing.length)
    throw new Error(`names sounds that content/sounds/ doesn't make: ${missing.join(', ')}`);
  for (const [index, name] of names.entries())
    put(folder.files, name, { file, kind: 'sound', bytes: sounds[index] });
}

function readFont(folder: Folder, file: string): void {
  const source = file.endsWith('.json')
    ? { recipe: readJson(file) as FontRecipe }
    : { bytes: readFileSync(file) };
  put(folder.files, stem(file), { file, kind: 'font', ...source });
}
