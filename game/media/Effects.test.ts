import { beforeEach, expect, test, vi } from 'vitest';
import { Node } from '#engine';
import { bundles } from '../bundles/catalogue';
import { vandrel } from '../vandrel';
import { ComponentMap } from './ComponentMap';
import { type EffectMap, Effects } from './Effects';
import { Haptics } from './Haptics';

const heard: string[] = [];
const loaded = new Set<string>();
let disk: unknown;
let effects: Effects;

/** Names its sounds after itself. */
function addBundle(name: string, map: EffectMap): void {
  const file = (key: string) => ({ isLoaded: () => loaded.has(name), text: `${name} ${key}` });
  bundles[name] = {
    jsons: { effectsmap_json: { getJson: () => map } },
    urls: { tap: file('tap'), tune: file('tune') },
  } as never;
  loaded.add(name);
  effects.addBundle(name);
}

const sound = (bundle: string) => ({ sound: 'tap', bundle });

beforeEach(() => {
  heard.length = 0;
  loaded.clear();
  disk = undefined;
  const say = (what: string) => (file: { text: string }) => void heard.push(`${what} ${file.text}`);
  Object.assign(vandrel, {
    config: { vibration: true },
    settings: { vibrate: true },
    bundleLoader: { isLoaded: (name: string) => loaded.has(name) },
    timeouts: { clearTimeout() {} },
    haptics: new Haptics(),
    audio: {
      playSound: say('play'),
      insertDisk: (file: { text: string }) => {
        disk = file;
        say('music')(file);
      },
      eject: () => heard.push('eject'),
      get disk() {
        return disk;
      },
    },
  });
  effects = new Effects();
  vandrel.effects = effects;
});

test.each<[name: string, maps: [string, EffectMap][], names: string | string[], expected: string[]]>([
  [
    'the bundle that came last',
    [
      ['a', { hit: sound('a') }],
      ['b', { hit: sound('b') }],
    ],
    'hit',
    ['play b tap'],
  ],
  [
    'an empty entry silences earlier bundles',
    [
      ['a', { hit: sound('a') }],
      ['b', { hit: [] }],
    ],
    'hit',
    [],
  ],
  ['the first name that means anything', [['a', { b: sound('a') }]], ['a', 'b'], ['play a tap']],
  [
    'silent and missing ones are passed over',
    [['a', { hit: [{ ...sound('a'), silent: true }, sound('none'), null, sound('a')] }]],
    'hit',
    ['play a tap'],
  ],
])('sounds: %s', (_name, maps, names, expected) => {
  for (const [bundle, map] of maps) addBundle(bundle, map);
  effects.fire(names);
  expect(heard).toEqual(expected);
});

test('a window has its own answer, and a bundle that is not loaded has none', () => {
  addBundle('a', { hit: sound('a'), miss: sound('a') });
  addBundle('b', { hit: sound('b') });
  const window = new Node();
  const button = new Node();
  window.addChild(button);
  class Answers {
    node?: Node;
    findEffects = (name: string) => (name === 'hit' ? [sound('a')] : undefined);
  }
  Object.assign(vandrel, { EffectsComponent: Answers });
  ComponentMap.attach(window, new Answers());
  effects.fire('hit', button);
  effects.fire('miss', button);
  loaded.delete('b');
  effects.fire('hit');
  expect(heard).toEqual(['play a tap', 'play a tap', 'play a tap']);
});

test('stopping the music of a closed window leaves that of the new scene alone', () => {
  const music = (bundle: string) => ({ music: 'tune', bundle });
  addBundle('a', { open: music('a'), scene: music('a') });
  addBundle('b', { scene: music('b') });
  const window = effects.fire('open');
  effects.fire('scene');
  effects.stop(window);
  expect(heard).toEqual(['music a tune', 'music b tune']);
  effects.stop(effects.fire('scene'));
  expect(heard.at(-1)).toBe('eject');
});

test('vibrations keep their distance, and the player can forbid them', () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  const felt: unknown[] = [];
  globalThis.connector = { platform: { vibrate: (options: unknown) => felt.push(options) } } as never;
  vandrel.haptics.lastTime = -1000;
  addBundle('a', { tick: { haptic: 30 }, thump: { haptic: { pattern: [10, 5, 10] } } });
  effects.fire('tick');
  effects.fire('tick');
  vandrel.haptics.lastTime -= 120;
  effects.fire('thump');
  vi.runAllTimers();
  expect(felt).toEqual([{ pattern: 30 }, { pattern: [10, 5, 10] }]);
  vandrel.haptics.lastTime -= 120;
  vandrel.settings.vibrate = false;
  expect(vandrel.haptics.apply({ pattern: 1 })).toBe(false);
  vi.runAllTimers();
  expect(felt).toHaveLength(2);
  vi.useRealTimers();
});
