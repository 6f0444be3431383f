/*
 * Breaks the game at its start or in the midst of play and checks that the player gets out by a
 * reload or by the dialog of the page itself. Troubles of the start are set through `before`, and
 * later ones are made by replacing or calling engine code in the open page. The usual path then is
 * the dialog, a tap on it, a new load and a word taken on the first level.
 */
import type { Request } from 'playwright-core';
import { expect } from 'vitest';
import { store } from '../device';
import { type Player, play } from '../game';
import { PATIENCE_MS } from '../Player';
import {
  expectedErrors,
  playsOn,
  reloadsAfter,
  seesDialog,
  spoil,
  type Trouble,
  tapsDialog,
} from './troubles';

function losesGraphics({ page }: Player): Promise<void> {
  return page.evaluate(() => {
    // A context lost through this extension stays lost until restoreContext is called, so the
    // browser does not bring it back by itself.
    engineLibrary.openWebGL(vandrel.getCanvas())!.getExtension('WEBGL_lose_context')!.loseContext();
  });
}

play(
  'lost graphics cost no word: the first time a reload, then a dialog',
  { paints: true },
  async (player) => {
    await playsOn(player);
    await reloadsAfter(player, () => losesGraphics(player));
    // The second loss has to hit the reloaded page, so that page must be ready first.
    await player.isFree();
    await losesGraphics(player);
    await seesDialog(player, /Graphics problem.*Retrying in \d+ s/s);
    await reloadsAfter(player, () => tapsDialog(player));
    // playsOn left two next words after "tea", and two must still be there after both reloads.
    expect(await player.waitFor('looks at the board', () => eyes.listNextWords(), null)).toHaveLength(2);
  },
);

const noSessionStorage: Trouble = (player) =>
  player.lives(() => {
    // Merely reading the name throws, where a deleted property would only give undefined.
    Object.defineProperty(globalThis, 'sessionStorage', {
      get() {
        throw new DOMException('denied', 'SecurityError');
      },
    });
  });

play(
  'frames that break on a page that cannot count its reloads end in a dialog that needs no frames',
  { before: noSessionStorage, expectedErrors },
  async (player) => {
    await player.isFree();
    await player.page.evaluate(() => {
      // The replacement lives in the memory of this page, so the reload below ends it.
      engineLibrary.director.drawScene = () => {
        throw new Error('no picture');
      };
    });
    await seesDialog(player, /Something went wrong/);
    await reloadsAfter(player, () => tapsDialog(player));
    await playsOn(player);
  },
);

const failures: [what: string, before: Trouble][] = [
  ['a service that cannot be made', spoil('connector.multi.getCountry', 'throws')],
  ['a first scene that cannot be opened', spoil('vandrel.scenes.replaceScene', 'throws')],
  ["a tester's order to fail", (player) => player.lives(store, { quillery_debug_throwerror: '1' })],
];
for (const [what, trouble] of failures) {
  let report: Promise<Request>;
  const before: Trouble = (player) => {
    // The wait begins before the page opens, since the report goes out during the start and would
    // be missed by a wait in the test's body.
    report = player.page.waitForRequest('**/log/', { timeout: PATIENCE_MS });
    return trouble(player);
  };
  play(`${what} ends in a report and a dialog`, { before, expectedErrors }, async (player) => {
    expect((await report).postData()).toMatch(/Source: android.*Message: .*(spoiled|test error on load)/);
    await seesDialog(player, /Something went wrong/);
    await reloadsAfter(player, () => tapsDialog(player));
    await playsOn(player);
  });
}
