import { hooks } from '../hooks';
import type { Node } from './Node';

/** Holds pictures for developers only; nothing is drawn from it by preference. */
const DEVELOPERS_BUNDLE = 'dev_resources';

/** The node's own bundles, those that hold packed bundles' pictures in their place, else its parent's. */
export function getPreferredBundles(node: Node): readonly string[] | false {
  if (node.preferredBundles !== undefined) return node.preferredBundles;
  node.preferredBundles = false;
  if (node.bundles) {
    node.preferredBundles = node.bundles
      .filter((name) => name !== DEVELOPERS_BUNDLE)
      .flatMap((name) => hooks.findBundle(name)?.injectTo ?? name);
  } else if (node.parent) node.preferredBundles = node.parent.getPreferredBundles();
  return node.preferredBundles;
}
