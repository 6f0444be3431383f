import { expect } from 'vitest';
import texts from '../../content/bundles/social/push_texts/texts/de.json';
import { play } from '../../tests/game';
import type { Levels } from '../vandrel';

/** The page's global. */
declare const levels: Levels;

play(
  'a guest signs in, is reminded in German, and answers five requests',
  { level: 20, user: { gold: 100 }, language: 'de' },
  async (player) => {
    const { page } = player;
    await player.isFree();
    await page.evaluate(() => {
      const { focusManager, Friends, FriendRequestsWindow } = vandrel;
      const box = [13, 9, 14, 10, 12].map((type) => ({ id: type, from: 'anna', type }));
      levels.friendRequests.onServerLoad(box);
      connector.multi.requests.get = (done) => done?.(box);
      phone.plugins.facebook.controls.outcome.set('own account');
      const open = () =>
        focusManager.showWindow(
          { focus: 'requests', stack: true, control: 'MenuBarGoldItem' },
          () => new FriendRequestsWindow(),
        );
      Friends.loadFriends(open, () => {});
    });
    // The greeting does not stay until somebody looks.
    await Promise.all([player.sees('Hallo, Robin!'), player.taps('login-facebook')]);

    /** The others then move up, and a tap on one of them could fall between two. */
    const countCards = (left: number) => {
      const window = vandrel.focusManager.currentWindow();
      if (!(window instanceof vandrel.FriendRequestsWindow)) return !left;
      return window.requestsViews.length + window.pendingIds.length === left;
    };
    // The second wish comes in when the first has gone: until then only one card says "Senden".
    for (const [index, button] of ['Senden', 'dismiss-12', 'Annehmen', 'Annehmen', 'Annehmen'].entries()) {
      await player.taps(button);
      await player.waitFor('waits for the card to go', countCards, 4 - index);
    }
    await player.isFree();
    await player.sees('170');
    expect(player.game.servers.makers.services.requests.listBox('anna')).toMatchObject([{ type: 10 }]);

    const plans = await page.evaluate(() => phone.plugins.localPushes.listPlans());
    const variants = texts['LocalPushes.LETS_PLAY'];
    expect(plans.map(({ message }) => variants.includes(message))).toEqual([true, true, true, true, true]);
  },
);
