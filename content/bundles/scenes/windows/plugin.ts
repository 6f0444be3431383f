/*
 * Hands the components of both kinds of window to Prefab under their class names on install, and
 * takes the same set out again on uninstall.
 */
import { Prefab } from '#game';
import { WindowWithBgController } from './WindowWithBgController';
import { WindowWithBgPropertySource } from './WindowWithBgPropertySource';
import { WindowWithoutBgController, WindowWithoutBgPropertySource } from './windowWithoutBg';

const components = {
  WindowWithBgPropertySource,
  WindowWithBgController,
  WindowWithoutBgPropertySource,
  WindowWithoutBgController,
};

export const install = () => Prefab.register(components);
export const uninstall = () => Prefab.unregister(components);
