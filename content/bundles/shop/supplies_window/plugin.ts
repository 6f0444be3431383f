/*
 * Registers the components under the names by which the prefabs refer to them, and withdraws the
 * same set on uninstall.
 */
import { Prefab } from '#game';
import { SupplyDayController, SupplyDayPropertySource } from './day';
import { SuppliesPaperBehavior } from './SuppliesPaperBehavior';
import { SuppliesWindowController, SuppliesWindowPropertySource } from './window';

const components = {
  SupplyDayPropertySource,
  SupplyDayController,
  SuppliesPaperBehavior,
  SuppliesWindowPropertySource,
  SuppliesWindowController,
};

export const install = () => Prefab.register(components);
export const uninstall = () => Prefab.unregister(components);
