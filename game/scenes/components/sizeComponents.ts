import type { PaddingLike } from '../../core/geometry';
import { wrap, wrapWithPadding } from '../../ui/layout/fitting';
import { resolveProperty } from '../prefabs/references';
import { registerComponent } from '../prefabs/registry';
import { BaseComponent } from './BaseComponent';
import { ComponentUtils } from './ComponentUtils';

/** Makes its node as big as its children, or as one named descendant. */
export class WrapComponent extends BaseComponent<{ child?: string }> {
  override onAttach(): void {
    const { node, options } = this;
    const child = options.child && ComponentUtils.findChildByName(node, options.child);
    if (child) node.setContentSize(child.getContentSize());
    else wrap(node);
  }
}

/** Puts space around the children of its node. The options are the padding itself. */
export class PaddingComponent extends BaseComponent {
  override onAttach(): void {
    wrapWithPadding(this.node, resolveProperty<PaddingLike>(this.options, this.context), true);
  }
}

registerComponent('WrapComponent', WrapComponent);
registerComponent('PaddingComponent', PaddingComponent);
