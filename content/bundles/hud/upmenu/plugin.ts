/*
 * Registers the upper menu's controller with Prefab and unregisters it again.
 */
import { Prefab, UpMenuController } from '#game';

const components = { UpMenuController };

export const install = () => Prefab.register(components);
export const uninstall = () => Prefab.unregister(components);
