import { Node } from '#engine';
import { attempt } from '../core/callbacks';
import { vandrel } from '../vandrel';
import { ComponentMap } from './ComponentMap';

/** What a node may carry to follow a change of the layout. */
interface Resizable extends Node {
  notResizable?: boolean;
  /** True for a scene or window whose content is still on its way. */
  notLoaded?: boolean;
  onResize?(): void;
  onAfterResize?(): void;
  onResizeWhileNotLoaded?(): void;
}

/**
 * Children before parents, so that a parent measures children that have their new size. A view that fails must not leave
 * all others in the old layout.
 */
function forEachNode(root: Node, visit: (node: Resizable) => void): void {
  const isResizable = (node: Resizable) => !node.notResizable;
  Node.PerformRecursiveFromLeaves(root, (node) => attempt(() => visit(node)), isResizable);
}

/** The scene's component, or the window itself, while its content is not there yet. */
function findUnloaded(node: Resizable): { onResizeWhileNotLoaded?(): void } | undefined {
  if (!node.notLoaded) return undefined;
  const component = ComponentMap.get(node, vandrel.SceneComponent);
  return component ?? (node instanceof vandrel.VandrelWindow ? node : undefined);
}

export function callResizeHooks(scene: Node): void {
  forEachNode(scene, (node) => {
    // A movement under way would end at a place of the old layout.
    for (const action of node.listRunningActions()) if (action.canFinalize()) node.stopAction(action, true);
    const unloaded = findUnloaded(node);
    if (unloaded) {
      unloaded.onResizeWhileNotLoaded?.();
      return;
    }
    ComponentMap.callHooks(node, 'onResize');
    node.onResize?.();
  });
}

export function callAfterResizeHooks(scene: Node): void {
  forEachNode(scene, (node) => {
    if (findUnloaded(node)) return;
    ComponentMap.callHooks(node, 'onAfterResize');
    node.onAfterResize?.();
  });
}
