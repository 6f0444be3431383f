import { MenuBarComponent, MenuBarItemBehavior, MenuBarItemController, Prefab } from '#game';

const components = { MenuBarComponent, MenuBarItemBehavior, MenuBarItemController };

export const install = () => Prefab.register(components);
export const uninstall = () => Prefab.unregister(components);
