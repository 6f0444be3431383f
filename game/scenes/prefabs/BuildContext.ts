import type { Node } from '#engine';
import type { VirtualJson } from '../../bundles/VirtualJson';
import type { Component } from '../../media/ComponentMap';
import type { Repeater } from '../components/Repeater';

/** One node of a prefab. Besides these members it has those that its type reads. */
export interface NodeDescription {
  /** A registered node type; a plain node when absent. */
  type?: string;
  name?: string;
  /** The node is built only when this resolves to a true value. */
  if?: unknown;
  /** Component names with their options, in the order in which the components are made. */
  components?: Record<string, unknown>;
  children?: readonly NodeDescription[];
  params?: unknown;
  [property: string]: unknown;
}

export interface PrefabFile {
  /** What may be passed in, with its default. */
  params?: Record<string, unknown>;
  content: NodeDescription;
}

/** A value with the context in which it was written, where alone its references can be resolved. */
export class BoundParam {
  constructor(
    readonly _value: unknown,
    readonly _context: BuildContext,
  ) {}
}

/** What travels down a prefab while it is built; each node has its own copy, and its components keep it. */
export interface BuildContext {
  params?: Record<string, unknown>;
  /** The components of this node and of its ancestors in the same prefab. */
  propertySources?: Record<string, Component>;
  source?: VirtualJson;
  themeDefault?: unknown;
  config?: NodeDescription;
  /** Builds the children of this very node. */
  repeater?: Repeater;
  item?: unknown;
  index?: number;
  /** The repeated list came from the game and was not written in the prefab. */
  isItemData?: boolean;
  /** What a parent that lays out its children itself makes of each of them. */
  mapFunc?: (node: Node, description: NodeDescription) => unknown;
}
