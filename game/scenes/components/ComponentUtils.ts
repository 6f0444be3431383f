import type { Node } from '#engine';
import { ComponentMap } from '../../media/ComponentMap';

/** Depth first, each node before its children. */
function findFirst<T>(node: Node, test: (node: Node) => T | undefined): T | undefined {
  const found = test(node);
  if (found !== undefined) return found;
  const { children } = node;
  // By index: until the browser has compiled this, an iterator for each node costs more than the test.
  for (let index = 0; index < children.length; index++) {
    const below = findFirst(children[index]!, test);
    if (below !== undefined) return below;
  }
  return undefined;
}

/** Looks through a subtree; the node that is asked counts too. */
export const ComponentUtils = {
  findChildByName(node: Node, name: string): Node | undefined {
    return findFirst(node, (candidate) => (candidate.name === name ? candidate : undefined));
  },

  findComponent<C>(node: Node, type: abstract new (...args: never[]) => C): C | undefined {
    return findFirst(node, (candidate) => ComponentMap.get(candidate, type));
  },

  findComponentByName(node: Node, className: string): object | undefined {
    return findFirst(node, (candidate) => ComponentMap.getByName(candidate, className));
  },

  findComponentInParent<C>(node: Node, type: abstract new (...args: never[]) => C): C | undefined {
    for (let owner: Node | null = node; owner; owner = owner.parent) {
      const found = ComponentMap.get(owner, type);
      if (found) return found;
    }
    return undefined;
  },

  findChildrenByTag(node: Node, tag: number | string): Node[] {
    const found: Node[] = [];
    findFirst(node, (candidate) => {
      if (candidate.tag === tag) found.push(candidate);
      return undefined;
    });
    return found;
  },
};
