import type { Node } from '#engine';
import { getRunningScene } from '../../media/runningScene';

/** Every node of a class, level by level from the root. */
export function findNodes<T extends Node>(
  type: abstract new (...args: never[]) => T,
  root: Node | null | undefined = getRunningScene(),
): T[] {
  const nodes = root ? [root] : [];
  for (let index = 0; index < nodes.length; index++) nodes.push(...nodes[index]!.children);
  return nodes.filter((node): node is T => node instanceof type);
}
