/*
 * Registers the toolbar's controller and that of its items with Prefab.
 */
import { Prefab, ToolbarController, ToolbarItemController } from '#game';

const components = { ToolbarController, ToolbarItemController };

export const install = () => Prefab.register(components);
export const uninstall = () => Prefab.unregister(components);
