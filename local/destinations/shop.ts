import type { Destination } from '../Setup';

function openShop(): void {
  const options = { focus: 'ShopWindow', control: 'MenuBarGoldItem' } as const;
  vandrel.focusManager.displayWhenFreeFocus({
    ...options,
    action: vandrel.windowStep(() => new vandrel.HardCurrencyShopWindow()),
  });
}

export const shop = {
  shop: { title: 'The shop', hint: 'Watch three videos', level: 25, arrive: openShop },
  subscription: {
    title: 'The subscription',
    hint: 'Buy it on the last tile, then move the clock a day on',
    level: 50,
    arrive: openShop,
  },
  'restore-progress': {
    title: 'Restoring progress',
    hint: 'Press the blue button',
    level: 1,
    isFirstStart: true,
  },
} satisfies Record<string, Destination>;
