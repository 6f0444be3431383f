/*
 * Registers whatever the window and row modules export, under the exported names, so a helper
 * exported from either would be registered too.
 */
import { Prefab } from '#game';
import * as row from './row';
import * as window from './window';

const components = { ...window, ...row };

export const install = () => Prefab.register(components);
export const uninstall = () => Prefab.unregister(components);
