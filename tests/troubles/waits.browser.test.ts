/*
 * Silences one thing that the start waits for and checks that the game gives up after the set time
 * and goes on. The proof is in two parts: a word can be played, and the page has logged the
 * timeout with the expected number of milliseconds.
 */
import { expect } from 'vitest';
import { play } from '../game';
import { expectedErrors, playsOn, spoil, type Trouble } from './troubles';

const noTestPictures: Trouble = (player) =>
  player.lives(() => {
    // The true accessor is kept, so that other pictures load as before.
    const { get, set } = Object.getOwnPropertyDescriptor(HTMLImageElement.prototype, 'src')!;
    Object.defineProperty(HTMLImageElement.prototype, 'src', {
      get,
      set(address: string) {
        // Without an address the picture fires neither load nor error, so the question stays
        // unanswered.
        if (!address.startsWith('data:image/webp')) set!.call(this, address);
      },
    });
  });

const waits: [what: string, before: Trouble, capMs: number][] = [
  ['the groups of the A/B tests', spoil('vandrel.abExperiments.initialize', 'never answers'), 2000],
  [
    "the phone's word on how the app was installed",
    (player) => player.phone('AdjustPlugin.getAttribution', { isLost: true }),
    10000,
  ],
  ['the social login', spoil('connector.social.connect', 'never answers'), 5000],
  ['the answer whether pictures can be read', noTestPictures, 5000],
  ['the size of the screen', spoil('vandrel.resolution.whenResolutionInitialized', 'never answers'), 2000],
];
for (const [what, trouble, capMs] of waits) {
  const lines: string[] = [];
  const before: Trouble = (player) => {
    // Listening starts before the page opens, because the timeouts are logged during the start.
    player.page.on('console', (message) => lines.push(message.text()));
    return trouble(player);
  };
  play(`waits no more than ${capMs} ms for ${what}`, { before, expectedErrors }, async (player) => {
    await playsOn(player);
    expect(lines).toContain(`waitNoMore timeout: ${capMs}`);
  });
}
