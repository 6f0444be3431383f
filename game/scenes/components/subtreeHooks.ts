import { Node } from '#engine';
import { ComponentMap } from '../../media/ComponentMap';

/** Children before parents, so that a parent measures children that are done; a node's components before the node. */
export function callHooksFromLeaves(
  root: Node,
  hookName: 'onReady' | 'onResize' | 'onAfterResize',
  onNodesToo = true,
): void {
  Node.PerformRecursiveFromLeaves(root, (node) => {
    ComponentMap.callHooks(node, hookName);
    if (onNodesToo) ComponentMap.callHook(node, hookName);
  });
}

/** What a new tree hears once it hangs in its place. */
export function announceTree(root: Node, isReady = true): void {
  if (isReady) callHooksFromLeaves(root, 'onReady', false);
  callHooksFromLeaves(root, 'onResize');
  callHooksFromLeaves(root, 'onAfterResize');
}
