import type { Node } from '#engine';
import {
  type BuildContext,
  Messages,
  Prefab,
  PrefabBuilder,
  ScriptComponent,
  type ShopOptions,
  type ShopProduct,
  ShopProductSource,
  ShopWindow,
  vandrel,
  WindowComponent,
  type WindowNode,
} from '#game';

export function readShopOptions(args: unknown, context: BuildContext): ShopOptions {
  return PrefabBuilder.resolveProperty<[ShopOptions?]>(args, context)[0] ?? {};
}

/** Answers what the shop shows, and builds its tiles. */
export class ShopWindowPropertySource extends ScriptComponent<{ view: unknown; args: unknown }> {
  declare view: WindowNode;
  declare shopOptions: ShopOptions;
  declare tab: number;
  products: ShopProduct[] = [];
  builtTiles: Node[] = [];

  override onCreate(): void {
    this.view = PrefabBuilder.resolveProperty(this.options.view, this.context);
    this.shopOptions = readShopOptions(this.options.args, this.context);
    this.tab = this.shopOptions.tab ?? ShopWindow.TABS.HARD_CURRENCY;
  }

  listTiles(): ShopProduct[] {
    this.products = ShopProductSource.listProductsToDisplay(this.tab);
    return this.products;
  }

  buildTile({ item }: BuildContext): Node {
    const product = item as ShopProduct;
    const prefab = vandrel.bundles.tile_shop!.jsons[product.prefab ?? 'coinsproducttile_prefab_json']!;
    const tile = Prefab.instantiate(prefab, { product, tab: this.tab, window: this.view });
    this.builtTiles.push(tile);
    return tile;
  }

  getTitleKey(): string {
    return 'ShopWindow.title';
  }

  getTitleText(): string {
    return Messages.get(this.getTitleKey());
  }

  needPaymentNotice(): boolean {
    return this.tab === ShopWindow.TABS.HARD_CURRENCY && ShopWindow.PAYMENT_NOTICE !== undefined;
  }

  getPaymentNotice(): string {
    return Messages.get(ShopWindow.PAYMENT_NOTICE!);
  }

  isVertical(): boolean {
    return vandrel.resolution.isVertical();
  }

  isWithHeadingTabs(): boolean {
    return Boolean(ShopWindow.HEADING_TABS_CONFIG?.[this.tab]);
  }

  getHeadingTabsInfo(): Record<string, { text: string }> {
    const items = Object.entries(ShopWindow.HEADING_TABS_CONFIG ?? {});
    return Object.fromEntries(items.map(([id, item]) => [id, { ...item, text: Messages.get(item.text) }]));
  }

  hasHeader(): boolean {
    return Boolean(vandrel.bundles.tile_shop!.jsons.shop_header_pattern_json);
  }

  needBgBottomSpine(): boolean {
    return (
      this.shopOptions.bgBottom !== false && Boolean(vandrel.bundles.tile_shop!.jsons.shop_bg_bottom_json)
    );
  }

  needBgBottomSprite(): boolean {
    return this.shopOptions.bgBottom !== false && !this.needBgBottomSpine();
  }

  closeButtonClicked(): void {
    WindowComponent.closeIfOpen(this.view);
  }
}
