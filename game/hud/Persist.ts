import type { Node } from '#engine';
import { getMovingNode } from '../media/runningScene';

/** Hands a live node from one view to the next. Meanwhile it waits on the moving layer, where it stood. */
export class Persist {
  readonly persistNodes = new Map<string | Node, Node>();

  sendNode(node: Node, key: string | Node = node): void {
    this.persistNodes.set(key, node);
    node.replaceParentSamePlace(getMovingNode(node)!, { keepScale: true });
    // One that nobody has fetched ends with its scene.
    node.addCleaner(() => {
      if (this.persistNodes.get(key) === node) this.persistNodes.delete(key);
    });
  }

  /** Without a key: the one that has waited longest. */
  acceptNode(key = this.persistNodes.keys().next().value, parent?: Node): Node | undefined {
    const node = key === undefined ? undefined : this.persistNodes.get(key);
    if (!node) return undefined;
    this.persistNodes.delete(key!);
    if (parent) node.replaceParentSamePlace(parent, { keepScale: true });
    return node;
  }
}
