import { expect } from 'vitest';
import { play } from '../../../tests/game';
import type { Vandrel } from '../../vandrel';

declare const vandrel: Vandrel;

play(
  'a double tap on "Continue" deletes no account, a tap on "Delete" plans it',
  { level: 4, pace: 1 },
  async (player) => {
    const { page } = player;
    const isPlanned = () => page.evaluate(() => vandrel.userDelete.isPlanned());
    await player.isFree();
    await page.evaluate(() => {
      const { focusManager, DeleteAccountWindow } = vandrel;
      focusManager.showWindow({ focus: 'DeleteAccountWindow' }, () => new DeleteAccountWindow());
    });
    const [{ x, y }] = (await player.waitFor(
      'finds "Continue"',
      () => eyes.atRest(eyes.findControl('Continue')),
      null,
    )) as [{ x: number; y: number }];
    for (let tap = 0; tap < 3; tap++) await page.touchscreen.tap(x, y);
    const isListening = () => Reflect.get(vandrel.focusManager.currentWindow() ?? {}, 'isReady');
    await player.waitFor('waits until the window listens', isListening, null);
    expect(await isPlanned()).toBe(false);
    await player.taps('Delete');
    await player.sees('Days left: 90');
    expect(await isPlanned()).toBe(true);
    await player.taps('Cancel');
  },
);

play(
  'a deletion is cancelled at the start, and a better copy takes over in the middle of a level',
  { level: 4 },
  async (player) => {
    await player.isFree();
    await player.page.evaluate(() => {
      vandrel.userDelete.updateInfo({ planned: Date.now() + 30 * 86_400_000 });
      vandrel.dataLoader.processSaveQueue();
    });
    await player.opens();
    await player.sees('Days left: 30');
    await player.seesNoMore('Loading...');
    await player.taps('Cancel');
    await player.taps('Level 4');
    await player.isFree();

    const user = await player.page.evaluate(() => connector.platform.getUserID()!);
    const { progress } = player.game.servers.makers.services;
    // Of what the other phone does not bring, the server's copy holds: it has to know that the plan was cancelled.
    const readPlan = () => (progress.read(user)?.userdelete as { planned?: number } | undefined)?.planned;
    await expect.poll(readPlan).toBeFalsy();
    progress.plant(user, { users: { episode: 0, level: 4, gold: 900 } });
    await player.page.evaluate(() => vandrel.settings.toggleSound());
    await player.taps('Load');
    await player.sees('Level 5');
    await player.isFree();
    expect(await player.page.evaluate(() => [vandrel.user.gold, vandrel.userDelete.planned])).toEqual([
      900,
      undefined,
    ]);
  },
);
