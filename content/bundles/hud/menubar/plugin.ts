/*
 * Registers five menu bar components, behaviors and controllers with Prefab, and unregisters the
 * same set on uninstall.
 */
import {
  AvatarMenuBarBehavior,
  AvatarMenuBarController,
  MenuBarComponent,
  MenuBarItemBehavior,
  MenuBarItemController,
  Prefab,
} from '#game';

const components = {
  MenuBarComponent,
  MenuBarItemBehavior,
  MenuBarItemController,
  AvatarMenuBarBehavior,
  AvatarMenuBarController,
};

export const install = () => Prefab.register(components);
export const uninstall = () => Prefab.unregister(components);
