/*
 * Registers the controllers and behaviors of the side bar, its slots, icons and progress with
 * Prefab. Install and uninstall pass the same map, so both cover the same set.
 */
import {
  Prefab,
  SideBarController,
  SideBarIconBehavior,
  SideBarIconController,
  SideBarProgressBehavior,
  SideBarProgressController,
  SideBarSlotController,
} from '#game';

const components = {
  SideBarController,
  SideBarSlotController,
  SideBarIconController,
  SideBarIconBehavior,
  SideBarProgressController,
  SideBarProgressBehavior,
};

export const install = () => Prefab.register(components);
export const uninstall = () => Prefab.unregister(components);
