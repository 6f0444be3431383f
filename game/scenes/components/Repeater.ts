import type { Node } from '#engine';
import type { BuildContext, NodeDescription } from '../prefabs/BuildContext';
import { createChildren } from '../prefabs/build';
import { resolveValue } from '../prefabs/references';
import { registerComponent } from '../prefabs/registry';
import { BaseComponent } from './BaseComponent';

/** Builds the children of its node once for each item of a list, or a number of times. */
export class Repeater extends BaseComponent<{ repeat?: unknown }> {
  /** Called in place of the usual building of children. */
  build(description: NodeDescription, context: BuildContext): Node[] {
    const { value, isData: isItemData } = resolveValue(this.options.repeat, context);
    const repeat = (value ?? []) as number | readonly unknown[];
    const items = typeof repeat === 'number' ? Array.from({ length: repeat }, () => undefined) : repeat;
    return items.flatMap((item, index) =>
      createChildren(description, { ...context, item, index, isItemData, repeater: undefined }),
    );
  }
}

registerComponent('Repeater', Repeater);
