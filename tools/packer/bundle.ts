/*
 * Turns one folder of content into its manifest entry and writes the files that the entry points
 * to. A bundle that is injected elsewhere gets an entry that lists its keys, while its hosts
 * gather its contents with their own. A host puts pictures on atlas pages, data and English texts
 * into one JSON file, and the rest into files of their own. The steps fill `urls`, `meta` and the
 * data pack together, so the JSON file is written after everything that adds to it.
 */
import { basename } from 'node:path';
import {
  ATLAS_PAGES,
  type JsonItem,
  type ManifestEntry,
  type ManifestMeta,
  type UrlItem,
} from '../../game/bundles/manifest';
import { type Atlas, packAtlas } from './atlas';
import type { BundleSettings, Folder, LooseFile } from './folders';
import { makeFont } from './fonts';
import { hashOf, type Products } from './Products';
import { encodePicture, type Picture } from './pictures';
import type { Problems } from './problems';
import { fitSkeletons } from './skeletonPictures';

export interface Packing {
  /**
   * Part of the key under which drawn pictures are remembered, so another version has them drawn
   * again.
   */
  version: string;
  products: Products;
  problems: Problems;
  /** The way from the project to a file of the content. */
  nameSource?(file: string): string;
}

/** "0" to "9", then on from "a": opaque names that are short in every list that repeats them. */
const shortName = (index: number) => index.toString(36);

export function packBundle(
  folder: Folder,
  folders: ReadonlyMap<string, Folder>,
  packing: Packing,
): Promise<ManifestEntry> {
  return isVirtual(folder) ? packVirtual(folder, folders, packing) : packHost(folder, folders, packing);
}

const isVirtual = ({ settings }: Folder) => settings.injectTo !== undefined;

async function packPlugin({ name, plugin }: Folder, { products }: Packing): Promise<string[] | undefined> {
  return plugin === undefined ? undefined : [`~#/${await products.write(name, 'js', plugin)}`];
}

async function packVirtual(
  folder: Folder,
  folders: ReadonlyMap<string, Folder>,
  packing: Packing,
): Promise<ManifestEntry> {
  const hosts = folder.settings.injectTo!;
  // The contents of a virtual bundle are packed by `packHost` when it packs the host, so a host
  // that is unknown or virtual itself would never pack them.
  for (const host of hosts) {
    const found = folders.get(host);
    if (!found)
      packing.problems.add(`${folder.path}/bundle.json`, `there is no bundle "${host}" to inject into`);
    else if (isVirtual(found))
      packing.problems.add(`${folder.path}/bundle.json`, `"${host}" has no files itself`);
  }
  const keys = (...kinds: LooseFile['kind'][]) =>
    [...folder.files].filter(([, { kind }]) => kinds.includes(kind)).map(([key]) => key);
  return {
    virtual: true,
    injectTo: hosts,
    ...filled('frameIds', [...folder.pictures.keys()]),
    ...filled('jsonIds', [...folder.data.keys()]),
    ...filled('soundIds', keys('sound')),
    ...filled('unpackedIds', keys('picture', 'font')),
    ...filled('important', folder.settings.important),
    ...(folder.plugin === undefined ? {} : { plugins: await packPlugin(folder, packing) }),
    ...withMeta({ ...metaOf([folder]), ...sourcesOf([folder], packing) }),
  };
}

/**
 * Gives nothing for an empty list, so that the entry has no such property. It sorts the given
 * array in place, so pass a copy where the order matters.
 */
function filled<K extends keyof ManifestEntry>(name: K, keys: string[] | undefined) {
  return keys?.length ? { [name]: keys.sort() } : {};
}

const withMeta = (meta: ManifestMeta) => (Object.keys(meta).length ? { meta } : {});

/** A bundle's `font_ja` holds the letters that only this language needs. */
const LANGUAGE_FONT = /^font_[a-z]{2}$/;

/** Files are loaded one by one, so whoever shows a picture of theirs needs its size before. */
function metaOf(parts: readonly Folder[]): ManifestMeta {
  const sizes: NonNullable<ManifestMeta['sizes']> = {};
  const lazy: string[] = [];
  for (const { files, settings, sizes: known } of parts) {
    for (const [key, { picture }] of files) if (picture) sizes[key] = known.get(key)!;
    // A list names the lazy keys; `true` concerns the whole bundle, and `packHost` writes that
    // into the entry itself.
    if (Array.isArray(settings.lazy)) lazy.push(...settings.lazy);
    lazy.push(...[...files.keys()].filter((key) => LANGUAGE_FONT.test(key)));
  }
  // `parts[0]` is the bundle itself, and only its own `meta` is taken. Sizes given there win over
  // the known ones, but lazy keys gathered above replace a list given there.
  return {
    ...parts[0]!.settings.meta,
    ...(Object.keys(sizes).length ? { sizes: { ...sizes, ...parts[0]!.settings.meta?.sizes } } : {}),
    ...(lazy.length ? { lazy } : {}),
  };
}

/** For the tools of a debug build: the file of each key, and the English texts by the file that holds them. */
function sourcesOf(parts: readonly Folder[], { nameSource }: Packing): ManifestMeta {
  if (!nameSource) return {};
  const originalPaths: Record<string, string> = {};
  const texts: Record<string, unknown> = {};
  for (const { data, files, pictures, texts: languages } of parts) {
    for (const [key, { file }] of [...data, ...files, ...pictures]) {
      // One file may draw a family of pictures.
      const isOwn = basename(file).startsWith(key);
      // `coin.svg` with the key `coin` keeps its path; `coins.ts` with the key `coin_gold` becomes
      // `coins.ts/coin_gold`, so pictures from one file stay apart.
      originalPaths[key] = isOwn ? nameSource(file) : `${nameSource(file)}/${key}`;
    }
    const english = languages.get('en');
    if (english) texts[nameSource(english.file)] = english.texts;
  }
  return {
    ...(Object.keys(originalPaths).length ? { originalPaths } : {}),
    ...(Object.keys(texts).length ? { combineMapping: { dictionary_en: texts } } : {}),
  };
}

/** The data of a bundle that travels in one file, under short names. */
class DataPack {
  readonly jsons: Record<string, JsonItem> = {};
  private readonly contents: Record<string, unknown> = {};

  add(key: string, data: unknown): void {
    // Counted in `contents`, because inline items enter `jsons` without taking a place in the
    // file. The third item gets "2", the eleventh "a".
    const short = shortName(Object.keys(this.contents).length);
    this.jsons[key] = short;
    this.contents[short] = data;
  }

  /** The address of the file, if there is anything in it. */
  async write(folder: string, prefix: string, products: Products): Promise<Record<string, string>> {
    if (!Object.keys(this.contents).length) return {};
    return { json: `${prefix}${await products.write(folder, 'json', JSON.stringify(this.contents))}` };
  }
}

async function packHost(
  folder: Folder,
  folders: ReadonlyMap<string, Folder>,
  packing: Packing,
): Promise<ManifestEntry> {
  const { name, settings } = folder;
  const { products, problems } = packing;
  // The host stands first: `metaOf`, `divide` and `packTexts` read `parts[0]` as the bundle that
  // is packed, and `gatherKeys` keeps the earliest of equal keys.
  const parts = [folder, ...[...folders.values()].filter((other) => other.settings.injectTo?.includes(name))];
  const gather = <T extends { file: string }>(table: (part: Folder) => ReadonlyMap<string, T>) =>
    gatherKeys(parts.map(table), name, problems);

  const meta = metaOf(parts);
  // The start of an address tells the folder: `@` is `high` within the bundle's folder, `~#/` the
  // bundle's folder itself, `$` is `sounds` and `~fonts/` is `fonts`.
  const urls: Record<string, UrlItem> = {};
  const pack = new DataPack();
  const data = gather((part) => part.data);
  const regions = fitSkeletons(data, new Map(parts.flatMap((part) => [...part.sizes])), problems);
  const pictures = [...gather((part) => part.pictures).values()];
  const frames = nameFrames(pictures, regions);
  const pages = divide(pictures, parts, problems);
  const atlases = await Promise.all(pages.map((page) => packPage(folder, page, packing)));
  for (const [index, atlas] of atlases.entries()) {
    // A page without a result keeps its number, since the index picks the names in `ATLAS_PAGES`.
    // That table needs an entry for each of `settings.pages` and one more for the rest.
    if (!atlas) continue;
    const { picture, places } = ATLAS_PAGES[index]!;
    pack.add(places, atlasText(atlas, frames, regions));
    urls[picture] = `@${atlas.page}`;
    // Pages after the first are lazy. When `settings.pages` names any, this includes the last one,
    // with the pictures that no page names.
    if (index > 0) meta.lazy = [...(meta.lazy ?? []), picture];
  }
  const hasAtlas = atlases.some(Boolean);
  for (const [key, { data: value }] of data) {
    if (settings.inline?.includes(key)) pack.jsons[key] = { inline: true, data: JSON.stringify(value) };
    else pack.add(key, value);
  }
  await packTexts(parts, urls, meta, pack, packing);
  for (const [key, file] of gather((part) => part.files)) {
    const item = await problems.guard(file.file, () => packFile(folder, folders, key, file, packing));
    if (item !== undefined) urls[key] = item;
  }
  // What belongs to one resolution stands in a folder of its own.
  Object.assign(
    urls,
    await (hasAtlas ? pack.write(`${name}/high`, '@', products) : pack.write(name, '~#/', products)),
  );
  return {
    ...(Object.keys(urls).length ? { urls } : {}),
    ...(Object.keys(pack.jsons).length ? { jsons: pack.jsons } : {}),
    ...(hasAtlas ? { frames } : {}),
    ...(folder.plugin === undefined ? {} : { plugins: await packPlugin(folder, packing) }),
    ...(settings.lazy === true ? { lazy: true } : {}),
    ...filled(
      'important',
      parts.flatMap((part) => part.settings.important ?? []),
    ),
    ...withMeta({ ...meta, ...sourcesOf(parts, packing) }),
  };
}

/** The pictures of each page. One that is named for two lies on the earlier. */
function divide(pictures: Picture[], parts: readonly Folder[], problems: Problems): Picture[][] {
  const { path, settings } = parts[0]!;
  const keysOf = (name: string) => {
    if (pictures.some(({ key }) => key === name)) return [name];
    const part = parts.find((part) => part.name === name);
    if (!part) problems.add(`${path}/bundle.json`, `"${name}" is no picture or bundle that is packed here`);
    return [...(part?.pictures.keys() ?? [])];
  };
  const named = (settings.pages ?? []).map((names) => new Set(names.flatMap(keysOf)));
  const pages: Picture[][] = [...named.map(() => []), []];
  // A picture that no page names gets -1 from `findIndex`, and `at(-1)` is the extra page at the
  // end. With two named pages there are three, and such a picture lands on index 2.
  for (const picture of pictures) pages.at(named.findIndex((keys) => keys.has(picture.key)))!.push(picture);
  return pages;
}

async function packPage(
  { name, path, settings }: Folder,
  pictures: readonly Picture[],
  { problems, products, version }: Packing,
): Promise<Atlas | undefined> {
  if (!pictures.length) return undefined;
  return problems.guard(path, () =>
    packAtlas(pictures, settings.quality ?? 82, `${name}/high`, version, products),
  );
}

/**
 * With a region called "1", three pictures become "0", "2" and "3". `atlasText` lists frames and
 * regions side by side, so a name taken twice would be ambiguous.
 */
function nameFrames(pictures: readonly Picture[], regions: ReadonlySet<string>): Record<string, string> {
  const frames: Record<string, string> = {};
  let index = 0;
  for (const { key } of pictures) {
    // Regions keep their long names, one of which may be short.
    while (regions.has(shortName(index))) index++;
    frames[key] = shortName(index++);
  }
  return frames;
}

/** All that is packed into one host shares its keys. */
function gatherKeys<T extends { file: string }>(
  tables: readonly ReadonlyMap<string, T>[],
  host: string,
  problems: Problems,
): Map<string, T> {
  const all = new Map<string, T>();
  for (const [key, item] of tables.flatMap((table) => [...table])) {
    const earlier = all.get(key);
    // The same content twice is fine and kept once; a different one is reported, and the earlier
    // stays.
    if (earlier && !isSame(earlier, item)) {
      problems.add(
        item.file,
        `has the same key "${key}" as ${earlier.file}, and both are packed into "${host}"`,
      );
    }
    if (!earlier) all.set(key, item);
  }
  // The order decides the short names, and through them the content and names of the written
  // files. Sorting makes it independent of the order in which the folders list their keys.
  return new Map([...all].sort(([a], [b]) => (a < b ? -1 : 1)));
}

/** The same picture may stand in two folders of one host, each of which then works without the other. */
function isSame(a: { file: string }, b: { file: string }): boolean {
  // The path differs between two folders, so it is blanked before comparing. Comparing as text
  // also asks for the same order of properties.
  const content = (item: object) => ({ ...item, file: '' });
  return JSON.stringify(content(a)) === JSON.stringify(content(b));
}

function atlasText(atlas: Atlas, frames: Record<string, string>, regions: ReadonlySet<string>): string {
  const line = (name: string, key: string) => {
    const { x, y, width, height } = atlas.places[key]!;
    // Places are in design units, while the page's size in the first line is in pixels; the
    // density at the end of that line relates them. A line such as `0;2,2;40,40` holds name, left
    // and top, width and height.
    return `${name};${x},${y};${width},${height}`;
  };
  const keys = Object.keys(atlas.places);
  return [
    `${atlas.page};${atlas.width},${atlas.height};RGBA8888;${atlas.density}`,
    ...keys.map((key) => line(frames[key]!, key)),
    // A skeleton finds its pictures among those that no frame took, so a picture that both use stands here twice.
    ...keys.filter((key) => regions.has(key)).map((key) => line(key, key)),
  ].join('\n');
}

async function packTexts(
  parts: readonly Folder[],
  urls: Record<string, UrlItem>,
  meta: ManifestMeta,
  pack: DataPack,
  { products, problems }: Packing,
): Promise<void> {
  const name = parts[0]!.name;
  for (const language of new Set(parts.flatMap((part) => [...part.texts.keys()]))) {
    const dictionary: Record<string, unknown> = {};
    for (const { file, texts } of parts.flatMap((part) => part.texts.get(language) ?? [])) {
      for (const [key, text] of Object.entries(texts)) {
        // The same text in two folders is fine. When they differ, the later folder's text stays,
        // unlike in `gatherKeys`.
        if (key in dictionary && dictionary[key] !== text) {
          problems.add(file, `"${key}" has another text in another folder that is packed into "${name}"`);
        }
        dictionary[key] = text;
      }
    }
    if (language === 'en') pack.add('dictionary_en', dictionary);
    else {
      const key = `dictionary_${language}`;
      urls[key] = `~#/${await products.write(name, 'json', JSON.stringify(dictionary))}`;
      // A new list and not a push: the present one may belong to the settings, whose `meta` is
      // copied only at its top level.
      meta.lazy = [...(meta.lazy ?? []), key];
    }
  }
}

async function packFile(
  folder: Folder,
  folders: ReadonlyMap<string, Folder>,
  key: string,
  file: LooseFile,
  { products, version }: Packing,
): Promise<UrlItem> {
  const { name, settings } = folder;
  if (file.picture) return `@${await packLoose(name, file.picture, settings, version, products)}`;
  if (file.kind === 'sound') return `$${await products.write('sounds', 'mp3', file.bytes!)}`;
  // A font without bytes is made from its recipe and gets the extension `woff2`; a ready one keeps
  // the extension of its file.
  const bytes = file.bytes ?? (await makeFont(file.recipe!, folders, products));
  const extension = file.bytes ? file.file.slice(file.file.lastIndexOf('.') + 1) : 'woff2';
  const family = file.recipe?.family;
  // The recipe may name the family; otherwise the key does, so `title_ttf` becomes `title`.
  return {
    type: 'font',
    name: family ?? key.replace(/_ttf$/, ''),
    // Files of one family are still loaded, kept and released each for itself.
    ...(family ? { src: `${key}.font` } : {}),
    srcs: [`~fonts/${await products.write('fonts', extension, bytes)}`],
  };
}

async function packLoose(
  bundle: string,
  picture: Picture,
  { quality, density }: BundleSettings,
  version: string,
  products: Products,
): Promise<string> {
  // Says nothing of the bundle, so bundles with the same picture and settings can share the
  // encoded result; each still gets a file in its own folder.
  const key = `${hashOf(version, String(quality), String(density), picture.source)}.webp`;
  const bytes = await products.remember(key, () => encodePicture(picture, quality, density));
  return products.write(`${bundle}/high`, 'webp', bytes);
}
