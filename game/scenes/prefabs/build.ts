import { Node } from '#engine';
import { VirtualJson } from '../../bundles/VirtualJson';
import { isRecord } from '../../core/records';
import { type Component, ComponentMap } from '../../media/ComponentMap';
import type { Repeater } from '../components/Repeater';
import { BoundParam, type BuildContext, type NodeDescription, type PrefabFile } from './BuildContext';
import { bindParams, resolveProperty, resolveValue, unwrapParameter } from './references';
import { COMPONENTS, PRIMITIVES, PROPERTIES } from './registry';
import { readSized, resolveSrc } from './values';

type Params = Record<string, unknown>;

/** What the root of each instance carries. */
interface InstanceRoot extends Node {
  _prefabSource?: VirtualJson;
  _isPrefab?: boolean;
}

/** These types make their children themselves, or leave that for later. */
const BUILD_OWN_CHILDREN = new Set(['scene', 'layout', 'flexbox', 'scrollview', 'grid', 'wrapGridLayout']);

/** Makes a new tree of nodes from a data item of a loaded bundle, or from a description that code made. */
export function instantiate(prefab: VirtualJson | PrefabFile | NodeDescription, params: Params = {}): Node {
  const source = prefab instanceof VirtualJson ? prefab : undefined;
  const json = source ? readSized(source) : (prefab as NodeDescription);
  if (!json) throw new Error(`Prefab "${source}" has no JSON data. Load its bundle before instantiating.`);
  const isFile = 'content' in json && !('type' in json);
  const file: PrefabFile = isFile ? (json as unknown as PrefabFile) : { content: json };
  const context: BuildContext = { params: {}, propertySources: {}, source };
  prepareParams(file.params, params, context);

  const root: InstanceRoot | undefined = buildNode(file.content, context);
  if (!root) throw new Error(`Prefab "${source ?? 'of code'}" has built no root node`);
  root._prefabSource = source;
  root._isPrefab = true;
  return root;
}

/** Puts into the context what the prefab declares: the given values, or else its own. */
export function prepareParams(declared: Params = {}, given: Params, context: BuildContext): void {
  const defaults = bindParams(declared, context) as Params;
  const params: Params = {};
  for (const name of Object.keys(defaults)) {
    params[name] = given[name] === undefined ? defaults[name] : given[name];
  }
  context.params = params;
  context.themeDefault = defaults.theme;
  if (given.theme === undefined) return;
  const { value, context: origin } = unwrapParameter(given.theme, context);
  const theme = isRecord(value) && 'bundle' in value ? resolveSrc<unknown>(value, origin) : value;
  params.theme = new BoundParam(theme instanceof VirtualJson ? readSized(theme) : theme, origin);
}

export function buildNode(description: NodeDescription, parentContext: BuildContext): Node | undefined {
  const context: BuildContext = {
    ...parentContext,
    config: description,
    propertySources: { ...parentContext.propertySources },
    // These were meant for the children of the parent.
    repeater: undefined,
    mapFunc: undefined,
  };
  const components = createComponents(description, context);
  const { type, factory } = PRIMITIVES[description.type ?? 'node'] ?? PRIMITIVES.node!;
  const node = factory(description, context);
  if (!node) return undefined;
  applyProperties(node, type, description, context);
  if (!BUILD_OWN_CHILDREN.has(type) && !isFilledLater(description))
    createChildren(description, context, node);
  // Only now, so that a component finds its node complete.
  for (const component of components) ComponentMap.attach(node, component);
  return node;
}

function isFilledLater({ components }: NodeDescription): boolean {
  return Boolean((components?.Rebuildable as { later?: boolean } | undefined)?.later);
}

/** They exist before the node does: its own properties and all below it may refer to them. */
function createComponents(description: NodeDescription, context: BuildContext): Component[] {
  return Object.entries(description.components ?? {}).map(([name, options]) => {
    const ComponentClass = COMPONENTS[name];
    if (!ComponentClass) {
      throw new Error(`Prefab component "${name}" is not registered (node ${describeNode(context)})`);
    }
    const component = new ComponentClass(options as never, context as never);
    context.propertySources![name] = component;
    if (name === 'Repeater') context.repeater = component as Repeater;
    return component;
  });
}

/** Gives the built nodes, or what the context's `mapFunc` makes of them. */
export function createChildren<T = Node>(
  description: NodeDescription,
  context: BuildContext,
  parent?: Node | null,
): T[] {
  const { children } = description;
  if (!children?.length) return [];
  if (context.repeater) {
    const repeated = context.repeater.build(description, context);
    if (parent) for (const child of repeated) parent.addChild(child);
    return repeated as T[];
  }
  const built: unknown[] = [];
  for (const child of children) {
    const node = checkCondition(child, context) && buildNode(child, context);
    if (!node) continue;
    parent?.addChild(node);
    built.push(context.mapFunc ? context.mapFunc(node, child) : node);
  }
  return built as T[];
}

export function checkCondition(description: NodeDescription, context: BuildContext): boolean {
  return description.if === undefined || Boolean(resolveProperty(description.if, context));
}

export function applyProperties(
  node: Node,
  type: string,
  description: NodeDescription,
  context: BuildContext,
): void {
  const table = PROPERTIES[type]!;
  for (const name of Object.keys(table)) {
    const property = table[name]!;
    const value = description[name] === undefined ? property.default : description[name];
    if (value !== undefined) property.setter?.(node, value, context);
  }
}

/** A node as it is, or a description, which is built where it was written. */
export function resolveNode(
  value: unknown,
  context: BuildContext,
  extraParams: Params = {},
): Node | undefined {
  const { value: found, context: origin } = resolveValue(value, context);
  if (found instanceof Node || !isRecord(found)) return found as Node | undefined;
  if (!Object.keys(extraParams).length) return buildNode(found, origin);
  return buildNode({ ...found, params: { ...(found.params as Params), ...extraParams } }, origin);
}

/** For the texts of errors. */
export function describeNode({ config, source }: BuildContext): string {
  const name = `"${config?.name ?? config?.type ?? 'unnamed'}"`;
  return source ? `${name} of ${source}` : name;
}
