import type { Node } from '#engine';
import { BaseComponent } from './BaseComponent';

/**
 * The base of what plugin scripts bring: controllers that drive a prefab, property sources that answer its references,
 * behaviours of single nodes.
 */
export class ScriptComponent<
  Options extends object = object,
  Owner extends Node = Node,
> extends BaseComponent<Options, Owner> {}
