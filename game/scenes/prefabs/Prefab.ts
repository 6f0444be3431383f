import { registerPlacement, TRIGGERS } from '../../core/placements';
import { vandrel } from '../../vandrel';
import '../components';
import './corePrimitives';
import './widgetPrimitives';
import { createWindow } from '../windows/createWindow';
import { instantiate } from './build';
import {
  COMPONENTS,
  type ComponentClass,
  isPluginComponent,
  NODE_PROPERTIES,
  PRIMITIVES,
  PROPERTIES,
  registerComponent,
  registerPrimitive,
  unregisterComponent,
} from './registry';

declare module '../../vandrel' {
  interface Optionals {
    /** Set by the tool that plays a single prefab. */
    prefabPlayer?: { played?: boolean; run(): void };
  }
}

/** Screens are descriptions in bundles. This makes node trees of them, and knows all that they may name. */
export class Prefab {
  static readonly COMPONENTS = COMPONENTS;
  static readonly PRIMITIVES = PRIMITIVES;
  static readonly PROPERTIES = PROPERTIES;
  static readonly NODE_PROPERTIES = NODE_PROPERTIES;

  static readonly instantiate = instantiate;
  static readonly createWindow = createWindow;
  static readonly registerComponent = registerComponent;
  static readonly unregisterComponent = unregisterComponent;
  static readonly isPluginComponent = isPluginComponent;
  static readonly registerPrimitive = registerPrimitive;

  constructor() {
    throw new Error('Prefab is not constructable, use Prefab.instantiate(config, params)');
  }

  /** `Prefab.register({ TableRow })`: identifiers are minified, the keys of a record are not. */
  static register(components: Record<string, ComponentClass>): void {
    for (const [name, componentClass] of Object.entries(components)) registerComponent(name, componentClass);
  }

  static unregister(components: Record<string, ComponentClass>): void {
    for (const name of Object.keys(components)) unregisterComponent(name);
  }
}

registerPlacement('prefabPlayerRun', {
  type: TRIGGERS.FREE_FOCUS,
  priority: -1000,
  filter: () => vandrel.prefabPlayer && !vandrel.prefabPlayer.played,
  action() {
    vandrel.prefabPlayer!.played = true;
    console.log('prefabPlayer run');
    vandrel.prefabPlayer!.run();
  },
});
