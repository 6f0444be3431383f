import { director, type Node, type Scene } from '#engine';
import type { SceneNode } from '../scenes/components/sceneNode';

export function getRunningScene(): (Scene & SceneNode) | null {
  return director.getRunningScene() as (Scene & SceneNode) | null;
}

/** The layer for what flies, above the windows: the nearest one over the node, or the running scene's. */
export function getMovingNode(from?: Node | null): Node | undefined {
  for (let node: (Node & { movingNode?: Node }) | null = from ?? null; node; node = node.parent) {
    if (node.movingNode) return node.movingNode;
  }
  return getRunningScene()?.movingNode;
}
