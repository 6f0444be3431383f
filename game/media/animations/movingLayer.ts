import { director, type Node } from '#engine';
import { vandrel } from '../../vandrel';

/** Where things fly, above the windows: the one over the node, or the scene's. */
export function getMovingLayer(node?: Node): Node {
  return vandrel.Scenes.GetMovingNode(node) ?? director.getRunningScene()!;
}
