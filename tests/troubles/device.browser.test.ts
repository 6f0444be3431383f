/*
 * Starts the game on a device that lacks storage, graphics, sound or network, or that holds
 * damaged data, and checks that it can be played. Each trouble is set before the page opens. The
 * first group ends with a word taken on the first level, and the last one with the level and the
 * coins that were stored.
 */
import { expect } from 'vitest';
import { TYPES } from '../../game/player/store/storageKeys';
import { describePlayer, store } from '../device';
import { play } from '../game';
import { countCoins, goesTo } from '../goesTo';
import { expectedErrors, playsOn, seesDialog, type Trouble } from './troubles';

const fullStorage: Trouble = (player) =>
  player.lives(() => {
    // Changing the prototype makes setItem fail for both localStorage and sessionStorage, while
    // reading still works.
    Storage.prototype.setItem = () => {
      throw new DOMException('full', 'QuotaExceededError');
    };
  });

const silentNetwork: Trouble = (player) =>
  player.lives(() => {
    // A blank page has no storage of its own, and touching localStorage there throws.
    if (location.protocol.startsWith('http'))
      localStorage.setItem('host-choices:platform.network', 'no answer');
  });

const noWebGL: Trouble = (player) =>
  player.lives(() => {
    const { getContext } = HTMLCanvasElement.prototype;
    HTMLCanvasElement.prototype.getContext = function (this: HTMLCanvasElement, kind: string) {
      // The test by part of the name covers "webgl", "webgl2" and "experimental-webgl", while "2d"
      // goes on to the real method with its canvas as `this`.
      return kind.includes('webgl') ? null : getContext.call(this, kind);
    } as typeof getContext;
  });

const troubles: [trouble: string, before: Trouble][] = [
  ['a full storage', fullStorage],
  [
    'a storage that can be read only at the second try',
    (player) => player.phone('LocalStoragePlugin.initialize', { code: 1, times: 1 }),
  ],
  ['no WebGL', noWebGL],
  ['a network in which nothing answers', silentNetwork],
  ['no sound', (player) => player.lives(() => void Reflect.deleteProperty(globalThis, 'AudioContext'))],
];
for (const [trouble, before] of troubles) {
  play(`starts with ${trouble}`, { before, expectedErrors, isBlind: false }, playsOn);
}

play(
  'says that the storage cannot be read, and starts by itself when it can',
  {
    // One failure is bridged without a word in the table above; five last long enough for the
    // dialog to show.
    before: (player) => player.phone('LocalStoragePlugin.initialize', { code: 1, times: 5 }),
    expectedErrors,
  },
  async (player) => {
    await seesDialog(player, /Something went wrong on our side/);
    await playsOn(player);
  },
);

const suffixes = Object.values(TYPES).filter((suffix) => suffix !== TYPES.THROWERROR);
/**
 * The first text does not parse at all, while the second parses to a number that has no fields, so
 * both ways of being unreadable are tried.
 */
const damages: [damage: string, text: string][] = [
  ['cut off', '{"sound":tr'],
  ['no records', '7'],
];
for (const [damage, text] of damages) {
  const damaged = Object.fromEntries(suffixes.map((suffix) => [`quillery${suffix}`, text]));
  // The later spread wins, so the valid level 5 and 70 coins replace damaged text under the same
  // keys.
  const before: Trouble = (player) => player.lives(store, { ...damaged, ...describePlayer(5, { gold: 70 }) });
  play(
    `keeps level and coins when all other stored values are ${damage}`,
    { before, expectedErrors },
    async (player) => {
      await goesTo(player, 5);
      expect(await countCoins(player)).toBe(70);
    },
  );
}
