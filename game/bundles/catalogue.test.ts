import { beforeEach, describe, expect, test } from 'vitest';
import { vandrel } from '../vandrel';
import { BundleManifests } from './BundleManifests';
import { BundleUtils } from './BundleUtils';
import { bundles } from './catalogue';
import type { ManifestEntry } from './manifest';
import { soundSystem } from './soundsToLoad';
import type { VirtualUrl } from './VirtualUrl';

const loaded = new Set<string>();

beforeEach(() => {
  for (const name of Object.keys(bundles)) delete bundles[name];
  loaded.clear();
  soundSystem.isWebViewAudio = false;
  Object.assign(vandrel, {
    config: { staticUrl: 'https://cdn/', debugMode: 1 },
    resolution: { isInitialized: () => true, resolutionName: 'high' },
    bundleLoader: { isLoaded: (name: string) => loaded.has(name) },
    lazyAssets: { isPreferredBundle: () => false },
  });
});

function add(name: string, entry: ManifestEntry) {
  BundleManifests.addBundle(name, entry);
  return bundles[name]!;
}

const addresses: [item: string, address: string][] = [
  ['$2a3b4c5d6e.mp3', 'https://cdn/res/packed/sounds/2a3b4c5d6e.mp3'],
  ['@4a5b6c7d8e.png', 'https://cdn/res/packed/chat/high/4a5b6c7d8e.png'],
  ['~fonts/#-3a4b5c6d7e.ttf', 'https://cdn/res/packed/fonts/chat-3a4b5c6d7e.ttf'],
  ['https://other/picture.png', 'https://other/picture.png'],
];

test.each(addresses)('the address %s is short for %s', (item, address) => {
  expect(add('chat', { urls: { file: item } }).urls.file!.getUrl()).toBe(address);
});

test('"#" is the name of the bundle, but not in its data', () => {
  const data = JSON.stringify({ colour: '#ffffff' });
  const bundle = add('piggy', {
    injectTo: ['#_window', 'old_#_window'],
    virtual: true,
    jsonIds: ['#_prefab_json'],
    jsons: { table: { inline: true, data } },
    meta: { title: '#1' },
  });
  expect(bundle.injectTo).toEqual(['piggy_window', 'old_piggy_window']);
  expect(Object.keys(bundle.jsons)).toEqual(['table', 'piggy_prefab_json']);
  expect(bundle.jsons.table!.getJson()).toEqual({ colour: '#ffffff' });
  expect(bundle.meta.title).toBe('#1');
});

describe('a key of a bundle without files', () => {
  beforeEach(() => {
    add('windows', { virtual: true, injectTo: ['ui', 'main'], frameIds: ['bg', 'lost'] });
    add('ui', { frames: { bg: '0' } });
    add('main', { frames: { bg: '0' } });
  });

  const cases: [name: string, loaded: string[], preferred: string[], host: string | undefined][] = [
    ['is that of the first loaded host', ['ui', 'main'], [], 'ui'],
    ['is that of the preferred host', ['ui', 'main'], ['main'], 'main'],
    ['is that of another host when the preferred one is not there', ['ui'], ['main'], 'ui'],
    ['is not looked for in other bundles', ['ui'], ['strangers'], 'ui'],
  ];
  test.each(cases)('%s', (_, names, preferred, host) => {
    for (const name of names) {
      loaded.add(name);
      bundles[name]!.loaded = true;
    }
    const frame = bundles.windows!.frames;
    expect(frame.bg!.resolve(preferred)).toBe(bundles[host!]!.frames.bg);
    expect(frame.lost!.resolve(preferred)).toBeUndefined();
  });

  test('tells developers which bundles it waits for', () => {
    expect(() => bundles.windows!.frames.bg!.resolve()).toThrow('windows[bg] not loaded  - ui;main');
  });
});

test('a bundle waits for its important sounds only, and for none that the app plays itself', () => {
  const urls = { png: '@a.png', tap: '$b.mp3', song: '$c.mp3', late: '$d.mp3', dictionary_de: '~#/e.json' };
  const bundle = add('game', { urls, important: ['tap'], meta: { lazy: ['late', 'dictionary_de'] } });
  const keys = (list: readonly { key: string }[]) => list.map(({ key }) => key);
  expect(keys(bundle.listUrls())).toEqual(['png', 'tap']);
  expect(keys(bundle.listSoundUrls())).toEqual(['song']);
  expect(keys(bundle.listSoundUrls(true))).toEqual(['song', 'late']);
  soundSystem.isWebViewAudio = true;
  expect(keys([...bundle.listUrls(), ...bundle.listSoundUrls(true)])).toEqual(['png']);
});

test('a plugin comes with every bundle that holds the files of its own', () => {
  add('ui', { plugins: ['~#/own.js'] });
  add('windows', { virtual: true, injectTo: ['ui', 'nowhere'], plugins: ['~#/p.js'] });
  BundleManifests.injectPlugins();
  expect(Object.keys(bundles.ui!.plugins)).toEqual(['ui', 'windows']);
  expect((bundles.ui!.plugins.windows as VirtualUrl).getUrl()).toEqual({
    type: 'plugin',
    name: 'windows',
    srcs: ['https://cdn/res/packed/windows/p.js'],
  });
});

const page = { pixelWidth: 1024, pixelHeight: 1024, density: 1 } as never;
const pictures: [line: string, region: object][] = [
  ['0;272,241;255,246', { rotate: false, width: 255, originalWidth: 255, u: 272 / 1024, v2: 487 / 1024 }],
  ['1;1,739;239,234;1', { rotate: true, u: 1 / 1024, u2: 235 / 1024, v: 739 / 1024, v2: 978 / 1024 }],
  ['5;10,10;50,40;;60,50;3,-2', { originalWidth: 60, originalHeight: 50, offsetX: 3, offsetY: -2 }],
];

test.each(pictures)('the atlas line %s', (line, region) => {
  const atlas = BundleUtils.parseAtlas(`a.png;512,512;RGBA8888\r\n${line}`);
  const [[name, frame]] = Object.entries(atlas.frames) as [[string, never]];
  expect(BundleUtils.createRegion(name, frame, BundleUtils.createPage(atlas, page))).toMatchObject(region);
});

test('an atlas with an empty line is broken', () => {
  expect(() => BundleUtils.parseAtlas('a.png;512,512;RGBA8888\n')).toThrow();
});
