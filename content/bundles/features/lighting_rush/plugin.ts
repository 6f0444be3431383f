/*
 * Registers the start window's components under the names its prefab refers to, and unregisters
 * the same set.
 */
import { Prefab } from '#game';
import { LightningRushStartWindowController, LightningRushStartWindowPropertySource } from './startWindow';

const components = { LightningRushStartWindowController, LightningRushStartWindowPropertySource };

export const install = () => Prefab.register(components);
export const uninstall = () => Prefab.unregister(components);
