import { expect, it, vi } from 'vitest';
import { VIDEO_MS } from '../../../local/host/plugins/ads';
import { AdsLimits } from '../../shop/ads/AdsLimits';
import { MINUTE, startWithAds } from '../../shop/ads/testing/watch';
import { pass, startGame } from '../../testing/startGame';
import { levels, vandrel } from '../../vandrel';
import { ToolbarItem } from './ToolbarItem';

it('keeps one item of each type, in the order of the types', () => {
  startGame({ level: 5 });
  const { toolbar } = vandrel;
  for (const type of [50, 1, 50, 4]) toolbar.addItem(new ToolbarItem({ type, icon: undefined }));
  const types = toolbar.items.map(({ type }) => type);
  expect(types).toEqual([...new Set([...types, 0, 1, 4, 6, 50])].sort((one, other) => one - other));
});

it('frees the screen when a hint finds no button to point at', () => {
  startGame({ level: 5 }).showMap();
  pass(1000);
  const { toolbar, focusManager } = vandrel;
  const item = new ToolbarItem({ type: 1, icon: undefined, force: { id: 12 } });
  toolbar.addItem(item);
  expect(toolbar.anyItemWithForce()).toBeUndefined();
  item.enable();
  toolbar.showAnyForce();
  expect(focusManager.getFocus()).toBe('toolbarItemForce');
  pass(700);
  expect(focusManager.getFocus()).toBe(false);
});

it('pays for each video what its button has promised', () => {
  const app = startWithAds({ level: 31, coins: 0 });
  const item = vandrel.toolbar.getItem(ToolbarItem.REWARDED_VIDEO.type)!;
  for (const coins of [15, 7, 3, 3]) {
    const before = vandrel.user.gold;
    expect([item.isVisible(), item.marked, item.getText()]).toEqual([true, true, `+${coins}$$`]);
    item.onClick();
    expect(item.isVisible()).toBe(false);
    pass(VIDEO_MS + 1000);
    expect(vandrel.user.gold - before).toBe(coins);
    app.closeWindow();
    pass(MINUTE + 1000);
    vandrel.adsLimits.notifyUpdated();
    pass(1000);
  }
});

it('offers the next video after a minute, whatever the clock does meanwhile', () => {
  startWithAds({ level: 31, coins: 0 });
  const item = vandrel.toolbar.getItem(ToolbarItem.REWARDED_VIDEO.type)!;
  item.onClick();
  pass(VIDEO_MS + 1000);
  vi.setSystemTime(Date.now() - 60 * MINUTE);
  pass(MINUTE + 1000);
  expect(item.isVisible()).toBe(true);
});

it('offers coins for a video from the level that opens them, and to a payer no more than theirs', () => {
  startWithAds({ level: 29, coins: 0 });
  const item = vandrel.toolbar.getItem(ToolbarItem.REWARDED_VIDEO.type)!;
  expect(item.isVisible()).toBe(false);
  vandrel.user.incPhysicalLevel();
  expect(item.isVisible()).toBe(true);
  for (let video = 0; video < 2; video++) vandrel.adsLimits.watch(AdsLimits.TYPES.TOOLBAR);
  expect(item.isVisible()).toBe(true);
  vandrel.paymentsHistory.addPayment({ itemId: 'gold500', priceUSD: 10 });
  expect(item.isVisible()).toBe(false);
});

it('has paid for a video whose window still waits for the screen when the app dies', () => {
  const app = startWithAds({ level: 31, coins: 0 });
  vandrel.toolbar.getItem(ToolbarItem.REWARDED_VIDEO.type)!.onClick();
  vandrel.focusManager.display({ focus: 'busy', stack: true, action: () => {} });
  pass(VIDEO_MS + 1000);
  app.restart();
  expect(vandrel.user.gold).toBe(15);
});

it('offers the video again to a VIP who has cancelled the countdown', () => {
  const app = startWithAds({ level: 31, coins: 0 });
  vi.spyOn(vandrel.vipAdsAdapter, 'isVIP').mockReturnValue(true);
  const item = vandrel.toolbar.getItem(ToolbarItem.REWARDED_VIDEO.type)!;
  item.onClick();
  pass(100);
  expect(item.isVisible()).toBe(false);
  app.closeWindow();
  pass(100);
  expect([item.isVisible(), vandrel.user.gold]).toEqual([true, 0]);
});

it('marks a request only until the player has looked, over a restart too', () => {
  const app = startGame({ level: 5 });
  const receive = (...ids: number[]) => {
    levels.friendRequests.onServerLoad(ids.map((id) => ({ id, from: `friend${id}`, type: 13 })));
    pass(100);
    return vandrel.toolbar.getItem(ToolbarItem.FRIEND_REQUESTS.type)!;
  };
  vi.spyOn(vandrel.Friends.prototype, 'listFriends').mockReturnValue([{} as never]);
  vi.spyOn(vandrel.Friends, 'loadFriends').mockImplementation((_open, fail) => fail());
  app.showMap();
  pass(1000);
  expect(receive().isVisible()).toBe(false);
  const item = receive(1);
  expect([item.isVisible(), item.marked]).toEqual([true, true]);
  item.onClick();
  pass(2000);
  expect(vandrel.focusManager.getFocus()).toBe(false);
  app.restart();
  expect(receive(1).marked).toBe(false);
  expect(receive(1, 2).marked).toBe(true);
});
