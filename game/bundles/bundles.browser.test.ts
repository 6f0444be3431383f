import { mkdir, mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { createServer, type Server, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import type { Page } from 'playwright-core';
import sharp from 'sharp';
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { closeBrowser, type ModulePage, openModule } from '../../tests/browser';
import { packContent } from '../../tools/packer';
import type { Manifest } from './manifest';
import type {} from './testing/page';

const square = (colour: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="40" height="30"><rect width="40" height="30" fill="${colour}"/></svg>`;

const CONTENT: Record<string, string> = {
  'shop/coin_png.svg': square('gold'),
  'shop/price_json.json': '{ "coin": 5 }',
  'shop/texts/en.json': '{ "Shop.title": "Shop" }',
  'shop/plugin.ts': `
    import { bundles } from '#game';
    export function install() {
      bundlesPage.installed.push('in with ' + bundles.shop.name);
      if (bundlesPage.breaksPlugins) throw new Error('broken plugin');
    }
    export const uninstall = () => bundlesPage.installed.push('out');`,
  'shop/files/garden.svg': square('green'),
  'shop/bundle.json': '{ "lazy": ["garden"] }',
  'signs/star_png.svg': square('red'),
  'signs/bundle.json': '{ "injectTo": ["shop"] }',
};

type Answer = 'fine' | 'missing' | 'silent' | 'cut' | 'nonsense';

let folder: string;
let manifest: Manifest;
let server: Server;
let address: string;
/** How the next requests for files of an extension are answered; after these all is fine. */
let answers: Record<string, Answer[]> = {};
let requests: string[] = [];
let opened: ModulePage;
let page: Page;

const TYPES: Record<string, string> = { json: 'application/json', js: 'text/javascript', webp: 'image/webp' };

async function answer(url: URL, response: ServerResponse): Promise<void> {
  const extension = url.pathname.split('.').pop()!;
  requests.push(extension);
  const how = answers[extension]?.shift() ?? 'fine';
  const head = { 'access-control-allow-origin': '*', 'content-type': TYPES[extension] };
  const bytes = await readFile(join(folder, 'out', url.pathname.replace('/res/packed/', '')));
  if (how === 'silent') return;
  if (how === 'missing') response.writeHead(404, head).end();
  else if (how === 'nonsense') response.writeHead(200, head).end('{"0":"no atlas\\n","1":{}}');
  else if (how === 'cut') {
    response.writeHead(200, { ...head, 'content-length': bytes.length });
    response.write(bytes.subarray(0, bytes.length / 2), () => response.destroy());
  } else response.writeHead(200, head).end(bytes);
}

async function pack(files: Record<string, string>): Promise<void> {
  for (const [file, text] of Object.entries(files)) {
    const path = join(folder, 'content/bundles/group', file);
    await mkdir(dirname(path), { recursive: true });
    await writeFile(path, text);
  }
  manifest = await packContent({
    content: join(folder, 'content'),
    out: join(folder, 'out'),
    memory: join(folder, 'memory'),
    manifest: join(folder, 'manifest.json'),
  });
}

/** Loads the page anew, with the manifest as it is now. */
async function reload(): Promise<void> {
  await page.reload();
  opened.errors.length = 0;
  await page.evaluate(
    ([entries, staticUrl]) => {
      const { vandrel } = bundlesPage;
      vandrel.config.staticUrl = staticUrl as string;
      vandrel.BundleManifests.add(entries as Manifest);
      vandrel.BundleManifests.injectPlugins();
    },
    [manifest, address] as const,
  );
}

beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), 'bundles-'));
  await pack(CONTENT);
  server = createServer((request, response) => void answer(new URL(request.url!, address), response));
  await new Promise<void>((listening) => server.listen(0, '127.0.0.1', listening));
  address = `http://127.0.0.1:${(server.address() as AddressInfo).port}/`;
  opened = await openModule('game/bundles/testing/page.ts', { before: ['engine/page.ts'] });
  page = opened.page;
});

afterAll(async () => {
  server.closeAllConnections();
  server.close();
  await opened.close();
  await closeBrowser();
  await rm(folder, { recursive: true, force: true });
});

beforeEach(async () => {
  answers = {};
  requests = [];
  await reload();
});

test('a folder of pictures, data, texts and a plugin arrives whole', async () => {
  const arrived = await page.evaluate(async () => {
    const { vandrel, load, installed, told } = bundlesPage;
    const { bundles } = vandrel;
    const state = await load('shop');
    const frame = bundles.signs!.frames.star_png!.getSpriteFrame();
    return {
      state,
      price: bundles.shop!.jsons.price_json!.getJson(),
      title: bundles.shop!.jsons.dictionary_en!.getJson(),
      star: [frame?.rect.width, frame?.rect.height, frame?.texture.bundleName],
      signs: vandrel.bundleLoader.isLoaded(['signs', 'shop']),
      installed,
      told,
    };
  });
  expect(arrived).toEqual({
    state: 'loaded',
    price: { coin: 5 },
    title: { 'Shop.title': 'Shop' },
    star: [40, 30, 'shop'],
    signs: true,
    installed: ['in with shop'],
    told: ['texts of shop'],
  });
  expect(requests.sort()).toEqual(['js', 'json', 'webp']);
  expect(opened.errors).toEqual([]);
});

const RETRIES: [name: string, answers: Record<string, Answer[]>, result: string, pauses: number[]][] = [
  ['an answer that is cut off is asked for again', { json: ['cut'] }, 'loaded', [1000]],
  ['silence counts as a failure', { json: ['silent'] }, 'loaded', [1000]],
  ['the scripts of a plugin are loaded again', { js: ['missing'] }, 'loaded', [1000]],
  ['the third failure is the last', { json: ['missing', 'cut', 'missing'] }, 'failed 404', [1000, 2000]],
  ['a pack that says nothing fails its bundle', { json: ['nonsense'] }, 'failed 519', []],
];

test.each(RETRIES)('%s', async (_, plan, result, pauses) => {
  answers = plan;
  const silent = Object.keys(plan).find((extension) => plan[extension]!.includes('silent'));
  const [state, waited, again] = await page.evaluate(async (extension) => {
    const { load, pauses, meetSilence } = bundlesPage;
    if (extension) meetSilence(extension);
    const state = await load('shop');
    const waited = [...pauses];
    return [state, waited, await load('shop')] as const;
  }, silent);
  expect([state, waited]).toEqual([result, pauses]);
  expect(again, 'whatever happened, the next load works').toBe('loaded');
});

test('what is wrong in a plugin, or with one who waits, holds up nobody else', async () => {
  const state = await page.evaluate(async () => {
    const { vandrel, load } = bundlesPage;
    bundlesPage.breaksPlugins = true;
    vandrel.bundleLoader.loadBundle('shop', {
      onSuccess() {
        throw new Error('broken screen');
      },
    });
    return load('shop');
  });
  expect(state).toBe('loaded');
  const report = () => opened.errors.map((error) => /broken \w+/.exec(error)?.[0]);
  await expect.poll(report).toEqual(['broken plugin', 'broken screen']);
});

test('a screen does not wait for a sound that is not to be had', async () => {
  const heard = await page.evaluate(async () => {
    const { vandrel, told, failSounds } = bundlesPage;
    failSounds();
    await new Promise<void>((done) => vandrel.bundleLoader.loadUrls(['tap.mp3'], { onSuccess: done }));
    return told;
  });
  expect(heard).toEqual(['metric load_retry', 'metric load_sounds_skipped']);
});

test('only what nobody holds is freed, and a plugin that left comes back', async () => {
  const states = await page.evaluate(async () => {
    const { vandrel, load } = bundlesPage;
    const { bundleLoader, bundles } = vandrel;
    const states: unknown[] = [];
    const note = () =>
      states.push([bundleLoader.isLoaded('shop'), Boolean(bundles.shop!.frames.coin_png!.getTexture())]);
    await Promise.all([load('shop'), load('shop')]);
    bundleLoader.deleteBundle('shop');
    bundleLoader.clearUnusedResources();
    note();
    bundleLoader.deleteBundle('shop');
    note();
    await load('shop');
    bundleLoader.clearUnusedResources();
    note();
    bundleLoader.deleteBundle('shop');
    bundleLoader.clearUnusedResources();
    note();
    await load('shop');
    note();
    return states;
  });
  expect(states).toEqual([
    [true, true],
    [false, true],
    [true, true],
    [false, false],
    [true, true],
  ]);
  expect(requests.join(' '), 'asked for again before the cleaning, it fetches its pack alone').toMatch(
    /^((js|json|webp) ){3}json /,
  );
  expect(await page.evaluate(() => bundlesPage.installed)).toEqual(['in with shop', 'out', 'in with shop']);
});

test('a holder that gives up leaves the new load of another one alone', async () => {
  answers = { json: ['missing', 'missing', 'missing'] };
  const states = await page.evaluate(async () => {
    const { vandrel, load } = bundlesPage;
    const { bundleLoader } = vandrel;
    const first = {};
    const second = {};
    const failed = await Promise.all([load('shop', first), load('shop', second)]);
    bundleLoader.deleteBundle('shop', first);
    const again = load('shop', first);
    bundleLoader.deleteBundle('shop', second);
    return [...failed, await again];
  });
  expect(states).toEqual(['failed 404', 'failed 404', 'loaded']);
});

test('a lazy picture comes when it is asked for, while its bundle is held', async () => {
  const states = await page.evaluate(async () => {
    const { vandrel, load } = bundlesPage;
    const garden = vandrel.bundles.shop!.urls.garden!;
    const ask = () =>
      new Promise((done) =>
        vandrel.bundleLoader.loadLazyResource(
          garden,
          () => done('here'),
          () => done('no'),
        ),
      );
    const early = await ask();
    await load('shop');
    const size = garden.getDimensions();
    return [early, size, await ask()];
  });
  expect(states).toEqual(['no', { width: 40, height: 30 }, 'here']);
});

test('a picture that is dropped into a folder is on the screen after a reload', async () => {
  await pack({ 'shop/sky_png.svg': square('#00ffff') });
  await reload();
  await page.evaluate(async () => {
    await bundlesPage.load('shop');
    await bundlesPage.show('shop', 'sky_png');
  });
  const { height } = page.viewportSize()!;
  const clip = { x: 10, y: height - 20, width: 1, height: 1 };
  const colour = await sharp(await page.screenshot({ clip }))
    .removeAlpha()
    .raw()
    .toBuffer();
  expect([...colour].map((value) => Math.round(value / 51))).toEqual([0, 5, 5]);
});
