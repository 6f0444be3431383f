/*
 * Applies the options of a force to the shop: it overrides the product's row while the shop lives,
 * and points the player to the matching tile. The row is changed at creation and put back at
 * destruction. The force starts at the first show, and a resize closes it until the new layout is
 * done.
 */
import {
  ComponentMap,
  clone,
  type ForceView,
  ScriptComponent,
  type ShopForce,
  type VirtualProductRow,
  VirtualProducts,
  vandrel,
} from '#game';
import { ProductTileController } from './ProductTileController';
import { readShopOptions, ShopWindowPropertySource } from './ShopWindowPropertySource';

/** Keeps the shop in the middle of the scene, and runs the force that it was opened for. */
export class ShopController extends ScriptComponent<{ args: unknown }> {
  declare config?: ShopForce;
  declare originalProduct?: VirtualProductRow;
  private force?: ForceView;
  private forceShown = false;
  private restoreForce = false;

  override onCreate(): void {
    this.config = readShopOptions(this.options.args, this.context).force;
    const row = this.config?.productOptions && VirtualProducts[this.config.productKey];
    if (!row) return;
    // Copied before the assignment below, which changes the shared row in place.
    this.originalProduct = clone(row, true);
    Object.assign(row, this.config!.productOptions);
  }

  override onShow(): void {
    if (!this.forceShown) this.startForce();
    this.forceShown = true;
  }

  override onResize(): void {
    const { width, height } = vandrel.resolution.getSceneSize();
    this.node.setPosition(width / 2, height / 2);
    // Remembered only if this shop's force was really running, so a finished one does not return
    // after a resize.
    if (this.closeForce()) this.restoreForce = true;
  }

  override onAfterResize(): void {
    if (this.restoreForce) this.startForce();
    this.restoreForce = false;
  }

  override onDestroy(): void {
    if (this.originalProduct) VirtualProducts[this.config!.productKey] = this.originalProduct;
    this.closeForce();
  }

  private startForce(): void {
    const { config } = this;
    const { products, builtTiles } = ComponentMap.get(this.node, ShopWindowPropertySource)!;
    // Products and built tiles share their order, so an index in one fits the other. An unknown
    // key gives -1, hence no tile and no force.
    const tile = builtTiles[products.findIndex(({ itemId }) => itemId === config?.productKey)];
    if (!config || !tile) return;
    const button = ComponentMap.get(tile, ProductTileController)!.findButton();
    this.force = vandrel.forces.create(button, config, { actives: [tile] });
  }

  /** Whether it was running. */
  private closeForce(): boolean {
    const { forces } = vandrel;
    // A force started elsewhere is left alone.
    if (!this.force || forces.getRunningForce() !== this.force) return false;
    forces.closeRunningForce();
    return true;
  }
}
