/*
 * Starts the game under one trouble at a time and asks whether it can still be played. A trouble
 * is a function that gets the player and, run as `before`, spoils the servers, the files or the
 * page ahead of the start. The first list holds what the start must get over by itself, the second
 * what has to end in a message with a button that helps once the trouble is gone. The last test
 * brings the trouble later, between the map and a level.
 */
import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import type { Fault } from '../local/servers/Faults';
import { type Player, play } from './game';

type Trouble = (player: Player) => unknown;

/** A trouble is reported, but no code breaks on it. */
const expectedErrors = /^(?!(Type|Reference|Range)Error)/;

/**
 * The fault has no last time, so it stays until the faults are cleared.
 */
const servers =
  (fault: Fault): Trouble =>
  ({ game }) =>
    game.servers.faults.add({ ...fault, times: Number.POSITIVE_INFINITY });
/**
 * With a status the server seems to answer, without one the request breaks off as if there were no
 * connection.
 */
const files =
  (pattern: string, status?: number): Trouble =>
  ({ page }) =>
    page.route(pattern, (route) => (status ? route.fulfill({ status }) : route.abort()));

/** The method of a service is called and never calls back. */
const silence =
  (service: string, method: string): Trouble =>
  (player) =>
    player.lives(
      ([name, called]) => {
        // Puts an empty function on the object itself, which hides a method of its class.
        const isSilent = (value: object) => Object.assign(value, { [called!]: () => {} });
        let page: Record<string, object>;
        // Neither the namespace nor the service exists yet, so a setter waits for each. With
        // 'user' and 'calcChannel', the assignment of `vandrel` sets the trap for `user`, and the
        // assignment of `user` replaces its `calcChannel` before the game can call it.
        Object.defineProperty(globalThis, 'vandrel', {
          configurable: true,
          get: () => page,
          set(namespace) {
            page = namespace;
            let made: object;
            const set = (value: object) => {
              made = isSilent(value);
            };
            Object.defineProperty(page, name!, {
              configurable: true,
              enumerable: true,
              get: () => made,
              set,
            });
          },
        });
      },
      [service, method],
    );

const bridged: [trouble: string, before: Trouble][] = [
  ['dead servers', servers({ kind: 'cut' })],
  ['servers that never answer', servers({ kind: 'stall', ms: 600_000 })],
  ['servers that fail', servers({ kind: 'fail', status: 500 })],
  ['servers that answer nonsense', servers({ kind: 'lie', body: '<html>' })],
  [
    'a full storage',
    (player) =>
      player.lives(() => {
        // Replaced on the prototype, so it holds for local and session storage alike. Reading
        // still works.
        Storage.prototype.setItem = () => {
          throw new DOMException('full', 'QuotaExceededError');
        };
      }),
  ],
  [
    'no WebGL',
    (player) =>
      player.lives(() => {
        const { getContext } = HTMLCanvasElement.prototype;
        HTMLCanvasElement.prototype.getContext = function (this: HTMLCanvasElement, kind: string) {
          // Also matches "webgl2". Other kinds, such as "2d", go to the original, which needs the
          // canvas as `this`.
          return kind.includes('webgl') ? null : getContext.call(this, kind);
        } as typeof getContext;
      }),
  ],
  ['no sound', (player) => player.lives(() => void Reflect.deleteProperty(globalThis, 'AudioContext'))],
  ['no sound files', files('**/sounds/**', 404)],
  ['no loading picture', files('**/loading_scene_*/**')],
  // Each wait of start-up ends by itself.
  ['groups of the A/B tests that never come', silence('abExperiments', 'initialize')],
  ['a channel that never comes', silence('user', 'calcChannel')],
  [
    'a phone that never says how it was installed',
    (player) => player.phone('AdjustPlugin.getAttribution', { isLost: true }),
  ],
];
for (const [trouble, before] of bridged) {
  play(`starts with ${trouble}`, { before, expectedErrors }, async (player) => {
    await player.isFree();
    await player.joins('tea');
    player.game.servers.faults.clear();
  });
}

const readDialog = (page: Page) => page.locator('#htmlRestartWindow').innerText();

const ended: [trouble: string, before: Trouble, message: RegExp][] = [
  ['no connection', files('**/res/packed/**'), /No internet connection/],
  ['files that the server cannot give', files('**/res/packed/**', 500), /Couldn't load the game/],
];
for (const [trouble, before, message] of ended) {
  const options = { before, expectedErrors, skipsWaits: true };
  play(`says what is wrong with ${trouble}, and starts when it is over`, options, async (player) => {
    const { page } = player;
    await page.waitForSelector('#htmlRestartWindow button');
    expect(await readDialog(page)).toMatch(message);
    // Must come before the tap, or the new attempt would run into the same trouble.
    await page.unrouteAll();
    await page.tap('#htmlRestartWindow button');
    await player.joins('tea');
  });
}

play('a level whose files do not come can be tried again', { level: 5, expectedErrors }, async (player) => {
  await player.isFree();
  // Set after the map is free, so the start itself has its files and the trouble meets the level
  // alone.
  await player.page.route('**/res/packed/**', (route) => route.abort());
  await player.taps('Level 5');
  await player.sees('No internet connection');
  await player.page.unrouteAll();
  await player.taps('Try again');
  await player.isFree();
  expect(await player.page.evaluate(() => vandrel.environment.isGameScene())).toBe(true);
});
