import { CallFunc, type Node } from '#engine';

/** Hands the running node to another parent. On the screen it stays as it is. */
export class ReplaceParent extends CallFunc {
  constructor(parent: Node) {
    super((target) => target.replaceParentSamePlace(parent, { keepScale: true }));
  }
}
