/*
 * Registers two control button components with Prefab and unregisters the same two.
 */
import { ControlButtonComponent, ControlButtonsComponent, Prefab } from '#game';

const components = { ControlButtonComponent, ControlButtonsComponent };

export const install = () => Prefab.register(components);
export const uninstall = () => Prefab.unregister(components);
