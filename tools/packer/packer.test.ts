/*
 * Runs the packer on small contents in a temporary folder and looks at the files that come out. A
 * test writes its content, packs it and mostly uses open to follow the manifest to a bundle's
 * data, atlas and pixels. Content, output and memory share one folder for the length of a test, so
 * a second pack meets what the first left behind, and several tests depend on that. The last test
 * packs nothing and checks the keys that skeleton makes.
 */
import { mkdir, mkdtemp, readdir, readFile, rm, utimes, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import sharp from 'sharp';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Manifest } from '../../game/bundles/manifest';
import { packContent } from './index';
import { skeleton } from './skeleton';

const picture = (colour: string, width = 20, inside = '') =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="10"><rect width="${width}" height="10" fill="${colour}"/>${inside}</svg>`;

let folder: string;

beforeEach(async () => {
  folder = await mkdtemp(join(tmpdir(), 'packer-'));
});
afterEach(() => rm(folder, { recursive: true, force: true }));

async function write(files: Record<string, string>): Promise<void> {
  for (const [file, text] of Object.entries(files)) {
    const path = join(folder, 'content', file);
    await mkdir(dirname(path), { recursive: true });
    await writeFile(path, text);
  }
}

const pack = (minify = false, namesSources = false, forPlayers = false) =>
  packContent({
    minify,
    namesSources,
    forPlayers,
    content: join(folder, 'content'),
    out: join(folder, 'out'),
    memory: join(folder, 'memory'),
    manifest: join(folder, 'manifest.json'),
  });

/** What the game reads: the pack of a bundle and its atlas, by the names of the manifest. */
async function open(manifest: Manifest, name: string) {
  const { urls = {}, jsons = {}, frames = {} } = manifest[name]!;
  const file = (url: unknown) => join(folder, 'out', name, 'high', String(url).slice(1));
  const data = JSON.parse(await readFile(file(urls.json), 'utf8'));
  const lines = String(data[jsons.atlas as string]).split('\n');
  // An atlas line reads name;x,y;width,height, and frames gives the short name under which a key
  // stands there.
  const place = (short: unknown) => lines.find((line) => line.startsWith(`${short};`))?.split(';');
  const page = await sharp(file(urls.png)).raw().toBuffer({ resolveWithObject: true });
  return {
    data: (key: string) => data[jsons[key] as string],
    size: (key: string) => place(frames[key])?.[2],
    // Looks the key up as it is, without frames, because a skeleton's picture must be in the atlas
    // under its full name.
    region: (key: string) => place(key)?.[2],
    // Reads one pixel, five units right and down from the picture's corner. At density 1.5 a
    // picture placed at 2,2 is read at pixel 10,10, since 7 * 1.5 is 10.5 and gets rounded down.
    colour(key: string) {
      const [x, y] = place(frames[key])![1]!.split(',').map(Number);
      const density = Number(lines[0]!.split(';')[3]);
      const at =
        (Math.floor((y! + 5) * density) * page.info.width + Math.floor((x! + 5) * density)) *
        page.info.channels;
      // Brings channels from 0 to 255 down to 0 to 5, so that slight losses of compression vanish:
      // 250 / 51 is 4.9 and counts as 5.
      return [...page.data.subarray(at, at + 3)].map((value) => Math.round(value / 51));
    },
  };
}

test('a picture dropped into a folder is in the game, and so is its next version', async () => {
  // Both begin with the same drawing, so a packer that stores equal pictures once has to part them
  // again when coin_png turns blue.
  await write({
    'bundles/group/ui/coin_png.svg': picture('#f00'),
    'bundles/group/ui/price_png.svg': picture('#f00'),
  });
  // This result is not looked at; it fills the memory, so that the next pack has to notice the new
  // picture.
  await pack();
  await write({ 'bundles/group/ui/star_png.svg': picture('#0f0', 30) });
  let ui = await open(await pack(), 'ui');
  expect([ui.size('coin_png'), ui.size('star_png')]).toEqual(['20,10', '30,10']);
  expect([ui.colour('coin_png'), ui.colour('star_png')]).toEqual([
    [5, 0, 0],
    [0, 5, 0],
  ]);
  await write({ 'bundles/group/ui/coin_png.svg': picture('#00f') });
  ui = await open(await pack(), 'ui');
  expect(ui.colour('coin_png')).toEqual([0, 0, 5]);
  expect(ui.colour('price_png'), 'which had the same drawing').toEqual([5, 0, 0]);
});

test('a running page keeps its files when a release is packed beside it, also by a test of another day', async () => {
  await write({
    'bundles/group/ui/plugin.ts': 'export function install() {}\nexport function uninstall() {}',
  });
  const out = join(folder, 'out');
  const listFiles = async () =>
    (await readdir(out, { recursive: true })).filter((name) => /\.\w+$/.test(name));
  await pack();
  const files = await listFiles();
  // In seconds, as utimes wants it: the files then look almost three hours old.
  const hoursAgo = Date.now() / 1000 - 10_000;
  for (const name of files) await utimes(join(out, name), hoursAgo, hoursAgo);
  await pack();
  // Nearly 28 hours ahead. Only Date is replaced, since file and image work may need real timers
  // to finish.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 100_000_000 });
  try {
    await pack(true);
  } finally {
    vi.useRealTimers();
  }
  // New files may have joined, but none of the first may be gone.
  expect(await listFiles()).toEqual(expect.arrayContaining(files));
});

test('a picture shows what it names, also after that has changed', async () => {
  await write({
    'kit/dot.svg': picture('#f00'),
    'bundles/group/ui/card_png.svg': picture(
      '#fff',
      20,
      '<image href="../../../kit/dot.svg" width="20" height="10"/>',
    ),
  });
  expect((await open(await pack(), 'ui')).colour('card_png')).toEqual([5, 0, 0]);
  // card_png.svg itself stays untouched, so a memory that went by its own text alone would leave
  // it red.
  await write({ 'kit/dot.svg': picture('#00f') });
  expect((await open(await pack(), 'ui')).colour('card_png')).toEqual([0, 0, 5]);
});

test('a skeleton finds the pictures of its bundle, which sprites may show too', async () => {
  const description = skeleton({
    width: 100,
    height: 100,
    bones: { body: {} },
    slots: { body: { bone: 'body', picture: 'body_png' } },
  });
  await write({
    'bundles/group/hero/hero_json.json': JSON.stringify(description),
    'bundles/group/hero/body_png.svg': picture('#f00'),
  });
  const hero = await open(await pack(), 'hero');
  expect([hero.size('body_png'), hero.region('body_png')]).toEqual(['20,10', '20,10']);
  // skeleton() gives this attachment as an empty object, its place being the default, so both
  // numbers come from the packer.
  expect(hero.data('hero_json').skins.default.body.body_png).toEqual({ width: 20, height: 10 });
});

test('texts of folders that share a host are one dictionary', async () => {
  await write({
    'bundles/group/ui/dot_png.svg': picture('#f00'),
    'bundles/group/ui/texts/en.json': '{ "Yes": "Yes" }',
    'bundles/group/windows/bundle.json': '{ "injectTo": ["ui"] }',
    'bundles/group/windows/texts/en.json': '{ "No": "No" }',
    'bundles/group/windows/texts/de.json': '{ "No": "Nein" }',
  });
  const manifest = await pack();
  expect((await open(manifest, 'ui')).data('dictionary_en')).toEqual({ Yes: 'Yes', No: 'No' });
  // German texts are only in windows, yet their dictionary belongs to the host too. English is not
  // among the lazy ones.
  expect(manifest.ui!.meta!.lazy).toEqual(['dictionary_de']);
});

const faults: [name: string, files: Record<string, string>, message: RegExp][] = [
  ['a broken picture', { 'bundles/group/ui/b_png.svg': '<svg' }, /b_png\.svg: /],
  [
    'a picture that shows nothing',
    { 'bundles/group/ui/b.svg': picture('#f00', 9, '<image href="no.svg"/>') },
    /no\.svg/,
  ],
  ['broken data', { 'bundles/group/ui/b_json.json': '{' }, /b_json\.json: /],
  [
    'one key twice',
    {
      'bundles/group/ui/b_png.svg': picture('#00f'),
      'bundles/group/ui/more.pictures.ts': `export default { b_png: \`${picture('#00f')}\` }`,
    },
    /has the same key "b_png" as/,
  ],
  [
    'one key for two pictures of a host',
    { 'bundles/group/b/a_png.svg': picture('#00f'), 'bundles/group/b/bundle.json': '{ "injectTo": ["ui"] }' },
    /has the same key "a_png"/,
  ],
  ['a host that is not there', { 'bundles/group/b/bundle.json': '{ "injectTo": ["iu"] }' }, /no bundle "iu"/],
  [
    'a setting that nobody knows',
    { 'bundles/group/b/bundle.json': '{ "inject": ["ui"] }' },
    /unknown setting "inject"/,
  ],
];

test.each(faults)('%s is reported, and the rest is packed', async (_, files, message) => {
  // This a_png is also the other half of one fault: there bundle b injects a picture with the same
  // key into ui, and the red one of ui has to win.
  await write({ 'bundles/group/ui/a_png.svg': picture('#f00'), ...files });
  await expect(pack()).rejects.toThrow(message);
  // pack rejects and so returns no manifest. It is read from the disk, which means it has to be
  // written before the error is thrown.
  const manifest = JSON.parse(await readFile(join(folder, 'manifest.json'), 'utf8'));
  expect((await open(manifest, 'ui')).colour('a_png')).toEqual([5, 0, 0]);
});

test('a debug build knows where its pictures and texts come from, a release does not', async () => {
  await write({
    'bundles/group/ui/coin_png.svg': picture('#f00'),
    'bundles/group/ui/stars.pictures.ts': `export default { star_png: ${JSON.stringify(picture('#0f0'))} };`,
    'bundles/group/shop/bundle.json': '{ "injectTo": ["ui"] }',
    'bundles/group/shop/texts/en.json': '{ "buy": "Buy" }',
  });
  // Shadows the temporary folder inside this test: the expected paths begin at content, not at the
  // root of the disk.
  const folder = 'content/bundles/group';
  expect((await pack(false, true)).ui!.meta).toMatchObject({
    originalPaths: {
      coin_png: `${folder}/ui/coin_png.svg`,
      star_png: `${folder}/ui/stars.pictures.ts/star_png`,
    },
    combineMapping: { dictionary_en: { [`${folder}/shop/texts/en.json`]: { buy: 'Buy' } } },
  });
  // With English texts alone there is no lazy dictionary either, so nothing is left to fill meta.
  expect((await pack()).ui!.meta).toBeUndefined();
});

test('players get no bundle, and no picture in another, that only debug builds load', async () => {
  await write({
    'bundles/group/ui/coin_png.svg': picture('#f00'),
    'bundles/group/bugs/bundle.json': '{ "injectTo": ["ui"], "debug": true }',
    'bundles/group/bugs/bug_png.svg': picture('#0f0'),
  });
  const listAll = async (forPlayers: boolean) => {
    const manifest = await pack(false, false, forPlayers);
    // The number of atlas lines shows whether bug_png got into ui, without knowing the short name
    // it would have there.
    return [Object.keys(manifest), (await open(manifest, 'ui')).data('atlas').split('\n').length];
  };
  const [[names, lines], [allNames, allLines]] = [await listAll(true), await listAll(false)];
  expect(allNames).toContain('bugs');
  expect(names).not.toContain('bugs');
  expect(lines).toBeLessThan(Number(allLines));
});

test('a turn of a whole circle is not taken the short way', () => {
  const { animations } = skeleton({
    width: 1,
    height: 1,
    bones: { wheel: {} },
    animations: {
      spin: {
        wheel: {
          turn: [
            [0, 0],
            [2, 360, 'linear'],
          ],
        },
      },
    },
  });
  // The way of 360 degrees is cut into four steps of 90, each half a second long, which makes five
  // keys with the one at 0. Without them start and end would be the same direction, and the
  // shorter way between them is no turn at all. The linear easing matters here: a smooth one would
  // be cut into twelve steps.
  const keys = animations!.spin!.bones!.wheel!.rotate!;
  expect(keys.map(({ time, angle }) => [time, angle])).toEqual([
    [0, 0],
    [0.5, 90],
    [1, 180],
    [1.5, 270],
    [2, 360],
  ]);
});
