import { connector } from '../core/connector';
import { SOURCES } from '../core/constants';
import { PAYMENTS } from '../core/plugins/registry';
import type { Payments } from './Payments';
import type { PluginProduct } from './types';

/**
 * The ways to pay that the player has left by a change of country. What was begun there may still be paid: only that
 * store can then offer it, prove it and close it.
 */
export class FormerStores {
  private readonly stores = new Map<string, Payments>();

  constructor(private readonly prepare: (store: Payments) => void) {}

  /** Undefined where this app has no such store. */
  open(method: string): Payments | undefined {
    // Elsewhere the country decides nothing.
    if (!connector.platform.oneOf(SOURCES.ANDROID)) return undefined;
    const known = this.stores.get(method);
    if (known) return known;
    const store = Object.values(PAYMENTS)
      .map((StoreClass) => new StoreClass())
      .find(({ pluginName }) => pluginName === method);
    if (!store) return undefined;
    this.stores.set(method, store);
    this.prepare(store);
    return store;
  }

  /** By the store's own id: whether an item is sold is for the running store to say. */
  findProduct(storeId: string): PluginProduct | undefined {
    const products = [...this.stores.values()].flatMap((store) => store.productsById.get(storeId) ?? []);
    return products.find(({ itemId }) => itemId !== storeId);
  }
}
