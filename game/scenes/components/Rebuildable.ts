import type { Node } from '#engine';
import type { ScrolledItem } from '../../ui/scroll/VisibilityHandler';
import type { NodeDescription } from '../prefabs/BuildContext';
import { buildNode, checkCondition, createChildren } from '../prefabs/build';
import { registerComponent } from '../prefabs/registry';
import { BaseComponent } from './BaseComponent';
import { ComponentUtils } from './ComponentUtils';
import { announceTree } from './subtreeHooks';

/** Layouts take their items as a whole. */
interface ItemHolder extends ScrolledItem {
  setItems?(items: readonly Node[]): void;
}

/**
 * Builds the children of its node anew, so that they show what the components say now. With `later` there are none until
 * the scroll view around the node is about to show it.
 */
export class Rebuildable extends BaseComponent<{ later?: boolean }, ItemHolder> {
  override onAttach(): void {
    if (this.options.later) this.node.fill = () => this.rebuild();
  }

  rebuild(): void {
    const { node, context } = this;
    node.fill = undefined;
    node.removeAllChildren();
    if (node.setItems) node.setItems(createChildren(context.config!, context));
    else createChildren(context.config!, context, node);
    announceTree(node);
  }

  /** For one descendant, which comes back as the last of its siblings and hears no hooks. */
  rebuildChild(name: string): Node | undefined {
    const { node, context } = this;
    ComponentUtils.findChildByName(node, name)?.removeFromParent();
    const owner = findOwner(context.config!, name);
    const description = owner?.children?.find((child) => child.name === name);
    if (!owner || !description || !checkCondition(description, context)) return undefined;
    const child = buildNode(description, context);
    const parent = owner === context.config ? node : ComponentUtils.findChildByName(node, owner.name!);
    if (child) parent?.addChild(child);
    return child;
  }
}

function findOwner(description: NodeDescription, name: string): NodeDescription | undefined {
  const { children = [] } = description;
  if (children.some((child) => child.name === name)) return description;
  for (const child of children) {
    const owner = findOwner(child, name);
    if (owner) return owner;
  }
  return undefined;
}

registerComponent('Rebuildable', Rebuildable);
