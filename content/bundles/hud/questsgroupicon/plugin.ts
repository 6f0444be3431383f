/*
 * Registers the view controller and property source of the extra bar icon with Prefab, and takes
 * the same two out again.
 */
import { KingsCupExtraBarIconViewController, KingsCupExtraBarIconViewPropertySource, Prefab } from '#game';

const components = { KingsCupExtraBarIconViewPropertySource, KingsCupExtraBarIconViewController };

export const install = () => Prefab.register(components);
export const uninstall = () => Prefab.unregister(components);
