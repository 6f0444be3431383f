/**
 * Turns `content/` into what the game loads. One folder `content/bundles/<group>/<bundle>/` is one bundle:
 *
 *   board_png.svg, .png, .jpg   a picture of the atlas; its key is the file's name without the last extension.
 *                               An SVG's `width` and `height` are its size in the game (the screen is 750 x 1334).
 *                               `<image href="../../../kit/coin.svg" …/>` shows another file, `<text>` is set in
 *                               the project's font "M PLUS Rounded 1c"
 *   letters.pictures.ts         a family of pictures: default export { key: SVG text }
 *   files/background.svg        a picture with a file of its own, for what is too big for an atlas
 *   rays_json.json, .ts         data; a `.ts` gives it as its default export
 *   rays_json.skeleton.ts       a skeleton, described with the helper of `skeleton.ts`
 *   texts/en.json, ru.json …    texts by language: key -> text
 *   sounds/tap.mp3, sounds.json sounds, or the names of sounds that `content/sounds/` composes
 *   fonts/name_ttf.json, .ttf   a web font: cut out of the project's own (`FontRecipe` in fonts.ts), or as it is
 *   plugin.ts                   the bundle's classes: exports `install()` and `uninstall()`
 *   bundle.json                 the rest, see `BundleSettings` in folders.ts
 *
 * A bundle with `injectTo` has no files of its own: its folder is packed into the bundles named there.
 */
import { readFileSync } from 'node:fs';
import { dirname, join, relative } from 'node:path';
import type { Manifest } from '../../game/bundles/manifest';
import { cache, dist, root } from '../paths';
import { packBundle } from './bundle';
import { readFolders } from './folders';
import { packLevels } from './levels';
import { hashOf, Products, writeWhole } from './Products';
import { ContentError, Problems } from './problems';
import { readScore } from './sounds';

export interface PackOptions {
  content?: string;
  out?: string;
  memory?: string;
  manifest?: string;
  minify?: boolean;
  /** For debug builds, whose tools tell where a picture, a sound or a text comes from. */
  namesSources?: boolean;
  /** Leaves out the bundles that only debug builds load. */
  forPlayers?: boolean;
}

/** Pictures that an older packer drew are drawn again. */
function drawingVersion(): string {
  const sources = ['atlas.ts', 'filters.ts', 'pictures.ts', 'rectangles.ts'];
  return hashOf(...sources.map((name) => readFileSync(join(root, 'tools/packer', name))));
}

/**
 * Packs everything that changed and writes the manifest. Problems of the content are thrown as one `ContentError`,
 * after all that is sound has been packed: the game then runs without the broken pieces.
 */
export async function packContent(options: PackOptions = {}): Promise<Manifest> {
  const content = options.content ?? join(root, 'content');
  const products = new Products(
    options.out ?? join(dist, 'res/packed'),
    options.memory ?? join(cache, 'packer'),
  );
  const problems = new Problems();
  const reading = {
    minify: options.minify ?? false,
    makeSound: await readScore(content, products, problems),
  };
  const all = await readFolders(join(content, 'bundles'), reading, problems);
  const folders = new Map([...all].filter(([, { settings }]) => !(options.forPlayers && settings.debug)));
  const version = drawingVersion();
  const nameSource = options.namesSources
    ? (file: string) => relative(dirname(content), file).replaceAll('\\', '/')
    : undefined;
  const manifest: Manifest = await packLevels(content, products, problems);
  const packed = await Promise.all(
    [...folders].map(async ([name, folder]) => [
      name,
      await packBundle(folder, folders, { version, products, problems, nameSource }),
    ]),
  );
  Object.assign(manifest, Object.fromEntries(packed));
  await writeWhole(options.manifest ?? join(cache, 'manifest.json'), JSON.stringify(manifest));
  await products.sweep();
  if (problems.list.length) throw new ContentError(problems.list);
  return manifest;
}

export { ContentError };
