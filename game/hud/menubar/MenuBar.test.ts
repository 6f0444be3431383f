import { describe, expect, it, vi } from 'vitest';
import { Node } from '#engine';
import { ShopProductSource } from '../../shop/window';
import { pass, startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { CountDown } from '../timers/CountDown';
import { type ItemForce, MenuBarItem, type MenuBarItemConfig } from './MenuBarItem';

const HOUR = 3_600_000;
const FORCE = { id: 999, text: 'Loading', productKey: 'gold500' } as ItemForce;

function startOnMap(): void {
  startGame({ level: 20 }).showMap();
  pass(1000);
}

function addItem(config: Partial<MenuBarItemConfig>): MenuBarItem {
  const item = new MenuBarItem({ name: 'LivesItem', ...config });
  vandrel.menuBar.items.push(item);
  item.init();
  return item;
}

describe('the menu bar', () => {
  it('has the avatar first, and only on the map', () => {
    startOnMap();
    const list = () => vandrel.menuBar.getSceneItems().map((item) => item.getName());
    expect(list()).toEqual(['AvatarItem', 'GoldItem']);
    vandrel.environment.setScene('game');
    expect(list()).toEqual(['GoldItem']);
  });

  it('badges the coins while the shop has something waiting, and not after the level has stopped', () => {
    let listed = ['subsMonth'];
    vi.spyOn(ShopProductSource, 'listProducts').mockImplementation(() => listed);
    startOnMap();
    const { menuBar, subscription, adsLimits } = vandrel;
    const gold = menuBar.getSceneItems()[1]!;
    expect(gold.attention).toBe(false);
    vi.spyOn(subscription, 'needsAttention').mockReturnValue(true);
    subscription.trigger('update');
    expect(gold.attention).toBe(true);
    listed = [];
    adsLimits.trigger('update');
    expect(gold.attention).toBe(false);
    vi.spyOn(adsLimits, 'state').mockReturnValue(vandrel.AdsLimits.STATE_READY);
    listed = ['hardForVideo'];
    adsLimits.trigger('update');
    expect(gold.attention).toBe(true);
    for (const isLetIn of [false, true]) {
      vandrel.VirtualProducts.hardForVideo!.inABExperiments = () => isLetIn;
      adsLimits.trigger('update');
      expect(gold.attention).toBe(isLetIn);
    }
    menuBar.stopItems();
    listed = [];
    adsLimits.trigger('update');
    expect(gold.attention).toBe(true);
  });

  it('frees the screen when a forced hint does not come up, and starts none under another focus', () => {
    startOnMap();
    addItem({ force: FORCE });
    expect(vandrel.menuBar.showForce('LivesItem')).toBe(true);
    expect(vandrel.menuBar.showForce('LivesItem')).toBe(false);
    pass(1000);
    expect(vandrel.focusManager.isFocused()).toBe(false);
  });

  it('opens the window of an item that is pointed at, and tells it the product', () => {
    startOnMap();
    const { forces, menuBar } = vandrel;
    const opened: object[] = [];
    class Shop extends Node {
      constructor(options: object) {
        super();
        opened.push(options);
      }
    }
    const item = addItem({ force: FORCE, onClickWindow: () => Shop, onClickOptions: () => ({ tab: 1 }) });
    let isRunning = false;
    let onClosed = () => {};
    item.onShowForce = () => {
      isRunning = true;
    };
    vi.spyOn(forces, 'isRunningForce').mockImplementation(() => isRunning);
    Object.defineProperty(forces, 'onceForceClosed', {
      set(next) {
        onClosed = next;
      },
    });
    vi.spyOn(forces, 'closeRunningForce').mockImplementation(() => {
      isRunning = false;
      onClosed();
    });
    menuBar.showForce('LivesItem');
    expect(item.canActionNow()).toBe(false);
    pass(1000);
    expect(item.canActionNow()).toBe(true);
    item.action();
    expect(opened).toEqual([{ tab: 1, force: FORCE }]);
  });

  const times: [left: number, showsHours: boolean, hasWords: boolean][] = [
    [HOUR - 1000, false, false],
    [HOUR - 999, false, true],
    [24 * HOUR - 1001, true, false],
    [24 * HOUR - 1000, true, true],
  ];
  it.each(times)(
    'knows whether a time of %i ms needs letters (with hours: %s)',
    (left, showsHours, hasWords) => {
      startOnMap();
      const item = addItem({});
      item.timerShowHours = showsHours;
      item.setTimer(new CountDown(left));
      expect(item.timerTTF).toBe(hasWords);
    },
  );
});
