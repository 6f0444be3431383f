import { ComponentUtils } from '../../scenes/components/ComponentUtils';
import { createWindow } from '../../scenes/windows/createWindow';
import type { ForceConfig } from '../../tutorials';
import { vandrel } from '../../vandrel';
import type { VirtualProductRow } from '../products/ProductRow';
import { SHOP_TABS } from './shopTabs';

/** A force on the button of one tile. */
export interface ShopForce extends ForceConfig {
  productKey: string;
  /** Laid over that virtual product while the window lives: a price of 0, say. */
  productOptions?: VirtualProductRow;
}

export interface ShopOptions {
  tab?: number;
  /** Item ids: the window opens at the first tile that has one of them. */
  attention?: readonly string[];
  /** Points at the button of the tile at which it opens. */
  finger?: boolean;
  force?: ShopForce;
  onClose?(): void;
  /** False: no decoration under the tiles. */
  bgBottom?: boolean;
}

const TileShopWindow = createWindow<[options?: ShopOptions]>('tile_shop', 'shopwindow_prefab_json', {
  bundles: listFurtherBundles,
});

function listFurtherBundles(): string[] {
  return ['badge', ...(ShopWindow.HEADING_TABS_CONFIG ? ['tabs'] : [])];
}

/** The products of one tab, as tiles. Its controllers come with the bundle. */
export class ShopWindow extends TileShopWindow {
  static readonly TABS = SHOP_TABS;
  /** For games that switch between their shops in the heading. */
  static HEADING_TABS_CONFIG?: Record<number, { text: string }>;
  /** Key of the text under the prices, for portals that want one. */
  static PAYMENT_NOTICE?: string;
}

export class HardCurrencyShopWindow extends ShopWindow {
  constructor({ attention }: ShopOptions = {}) {
    super({ tab: SHOP_TABS.HARD_CURRENCY, attention });
  }
}

export class SoftCurrencyShopWindow extends ShopWindow {
  constructor({ force }: ShopOptions = {}) {
    super({ tab: SHOP_TABS.SOFT_CURRENCY, force });
  }
}

export class LivesShopWindow extends ShopWindow {
  constructor({ onClose, force }: ShopOptions = {}) {
    super({ tab: SHOP_TABS.LIVES, onClose, force });
  }
}

export class EnergyShopWindow extends ShopWindow {
  constructor({ onClose, force }: ShopOptions = {}) {
    super({ tab: SHOP_TABS.ENERGY, onClose, force });
  }
}

/** Key of the title of the first shop that is open. */
export function findOpenShopTitle(): string | undefined {
  const shop = vandrel.focusManager.listWindows().find((window) => window instanceof ShopWindow);
  const controller = shop && ComponentUtils.findComponentByName(shop, 'ShopWindowController');
  return (controller as { getTitle(): string } | undefined)?.getTitle();
}
