import type { Node } from '#engine';
import { getMovingNode, getRunningScene } from '../runningScene';

/** Where things fly, above the windows: the one over the node, or the scene's. */
export function getMovingLayer(node?: Node): Node {
  return getMovingNode(node) ?? getRunningScene()!;
}
