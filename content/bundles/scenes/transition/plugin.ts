/*
 * Registers the curtain's controller together with the behaviour it looks up, and unregisters both
 * again.
 */
import { Prefab } from '#game';
import { TransitionBehavior } from './TransitionBehavior';
import { TransitionController } from './TransitionController';

const components = { TransitionController, TransitionBehavior };

export const install = () => Prefab.register(components);
export const uninstall = () => Prefab.unregister(components);
