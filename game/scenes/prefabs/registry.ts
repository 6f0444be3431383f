import type { Node } from '#engine';
import { plugins } from '../../bundles/plugins';
// Classes are registered while scripts load, and the check below asks for the configuration.
import '../../core/config';
import { addEntry } from '../../core/addEntry';
import { type Component, componentNames } from '../../media/ComponentMap';
import { vandrel } from '../../vandrel';
import type { BuildContext, NodeDescription } from './BuildContext';

export type ComponentClass = new (options: never, context: never) => Component;

export type Factory = (description: NodeDescription, context: BuildContext) => Node | null | undefined;

export interface Property {
  /** Applied when the description does not give the property. */
  default?: unknown;
  /** Without one the member belongs to the factory alone. */
  setter?(node: Node, value: unknown, context: BuildContext): void;
}

export type PropertyTable = Record<string, Property>;

export interface Primitive {
  type: string;
  factory: Factory;
}

export const COMPONENTS: Record<string, ComponentClass> = {};
export const PRIMITIVES: Record<string, Primitive> = {};
/** By node type, in the order in which they are applied: the type's own properties, then those of all nodes. */
export const PROPERTIES: Record<string, PropertyTable> = {};
export const NODE_PROPERTIES: PropertyTable = {};

/** Components of this kind come and go with the plugin script of a bundle. */
export function isPluginComponent(name: string): boolean {
  return /(Controller|PropertySource|Behaviou?r)$/.test(name);
}

/** Unlike in the other registries, a later class of the same name is meant to replace the earlier one. */
export function registerComponent(name: string, componentClass: ComponentClass): void {
  checkPlugin(name, plugins.installing, 'registered from plugin install');
  if (!componentClass)
    throw new Error(`Component "${name}" has no class. Does its room's index.ts export it?`);
  COMPONENTS[name] = componentClass;
  componentNames.set(componentClass, name);
}

export function unregisterComponent(name: string): void {
  checkPlugin(name, plugins.uninstalling, 'unregistered from plugin uninstall');
  delete COMPONENTS[name];
}

export function registerPrimitive(type: string, properties: PropertyTable, factory: Factory): void {
  addEntry(PRIMITIVES, type, { type, factory });
  PROPERTIES[type] = { ...properties };
  for (const [name, property] of Object.entries(NODE_PROPERTIES)) PROPERTIES[type][name] ??= property;
}

/** A class that is registered at the wrong moment would outlive its bundle, or be missing at its second load. */
function checkPlugin(name: string, atWork: string | undefined, rule: string): void {
  if (!vandrel.config.debugMode || atWork !== undefined) return;
  if (plugins.defining !== undefined || isPluginComponent(name)) {
    throw new Error(`component ${name} must be ${rule}`);
  }
}
