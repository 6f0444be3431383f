import type { Node } from '#engine';
import { throwAsync } from '../core/errors';
import type { ComponentHooks } from '../scenes/components/BaseComponent';

/** Any object will do; hooks are methods that are looked up by name. */
export interface Component {
  node?: Node;
  onAttach?(): void;
}

type ComponentType<C> = abstract new (...args: never[]) => C;
type Hook = (...args: unknown[]) => unknown;

/** In the order in which they were attached. */
const components = new WeakMap<Node, Component[]>();

/** Survives the end of a plugin: its last nodes are still there for a moment. */
export const componentNames = new WeakMap<object, string>();

/** Identifiers are minified, so a class is known by the name that it was registered under. */
export function nameOfComponent(component: Component): string {
  const type = component.constructor;
  return componentNames.get(type) ?? type.name;
}

/** Which components a node carries, and the way to all of them. */
export const ComponentMap = {
  attach<C extends Component>(node: Node, component: C): C {
    let list = components.get(node);
    if (!list) {
      list = [];
      components.set(node, list);
      node.addCleaner(() => ComponentMap.detachAll(node));
    }
    if (ComponentMap.get(node, component.constructor as ComponentType<C>)) {
      throwAsync(`Node already has component ${nameOfComponent(component)}`);
    }
    list.push(component);
    component.node = node;
    component.onAttach?.();
    return component;
  },

  /** Ends the link without a word to the component. */
  detach<C>(node: Node, type: ComponentType<C>): C | undefined {
    const list = components.get(node);
    const found = ComponentMap.get(node, type);
    if (list && found) list.splice(list.indexOf(found as Component), 1);
    return found;
  },

  detachAll(node: Node): void {
    ComponentMap.callHooks(node, 'onDestroy');
    components.delete(node);
  },

  /** The first of the class, or of one derived from it. */
  get<C>(node: Node, type: ComponentType<C>): C | undefined {
    return components.get(node)?.find((component) => component instanceof type) as C | undefined;
  },

  getByName(node: Node, className: string): Component | undefined {
    return components.get(node)?.find((component) => nameOfComponent(component) === className);
  },

  callHook<Name extends keyof ComponentHooks>(
    component: object,
    hookName: Name,
    ...args: Parameters<ComponentHooks[Name]>
  ): unknown {
    return (component as Record<string, Hook | undefined>)[hookName]?.(...args);
  },

  /** Reaches also what is attached meanwhile. */
  callHooks<Name extends keyof ComponentHooks>(
    node: Node,
    hookName: Name,
    ...args: Parameters<ComponentHooks[Name]>
  ): void {
    const list = components.get(node);
    if (!list) return;
    for (let index = 0; index < list.length; index++) ComponentMap.callHook(list[index]!, hookName, ...args);
  },

  /** Asks the last attached component first and stops at the one that answers with a true value. */
  callFirstHook<Name extends keyof ComponentHooks>(
    node: Node,
    hookName: Name,
    ...args: Parameters<ComponentHooks[Name]>
  ): unknown {
    const list = components.get(node) ?? [];
    for (let index = list.length - 1; index >= 0; index--) {
      const result = ComponentMap.callHook(list[index]!, hookName, ...args);
      if (result) return result;
    }
    return undefined;
  },
};
