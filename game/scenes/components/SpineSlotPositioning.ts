import type { Node, PlaceRule } from '#engine';
import type { CountDownView } from '../../hud/timers/CountDownView';
import { Spine } from '../../media/Spine';
import { fitToBox } from '../../ui/layout/fitting';
import { LabelTTF } from '../../ui/widgets/LabelTTF';
import { vandrel } from '../../vandrel';
import { resolveProperty } from '../prefabs/references';
import { registerComponent } from '../prefabs/registry';
import { BaseComponent } from './BaseComponent';

export interface SlotOptions {
  slot?: unknown;
  slotZOrder?: unknown;
  noFit?: boolean;
  /** A text stays on one line. */
  noWrap?: boolean;
  /** The slot's centre when absent. */
  position?: PlaceRule;
}

/** Hangs its node into a slot of the skeleton above it, so that it moves with the animation. */
export class SpineSlotPositioning extends BaseComponent<SlotOptions> {
  override onParented(): void {
    const { node, options, context } = this;
    const name = resolveProperty<string | undefined>(options.slot, context);
    const spine = name ? this.findSpine() : undefined;
    if (!name || !spine?.hasSlot(name)) {
      // Better not there than at a wrong place.
      node.removeFromParent();
      return;
    }
    const slot = spine.getSlot(name) as Node;
    // It comes through here again when it is put into the slot.
    if (node.parent === slot) return;
    node.removeTemporarily(false);
    const zOrder = resolveProperty<number | undefined>(options.slotZOrder, context);
    if (zOrder !== undefined) slot.setLocalZOrder(zOrder);
    slot.addChild(node);
    const { width, height } = slot;
    if (width && height && !options.noFit) this.fit(width, height);
    node.setAlignment(options.position ?? { x: width / 2, y: height / 2 });
  }

  findSpine(): Spine | undefined {
    for (let node = this.node.parent; node; node = node.parent) {
      if (node instanceof Spine) return node;
    }
    return undefined;
  }

  private fit(width: number, height: number): void {
    const { node, options } = this;
    if (node instanceof LabelTTF) {
      if (options.noWrap) node.fitTo(width, height);
      else {
        node.setDimensions(width, 0);
        node.fitTo(0, height);
      }
    } else if (isBareCountDown(node)) node.fitTo(width, height);
    else fitToBox(node, { width, height });
  }
}

function isBareCountDown(node: Node): node is CountDownView {
  return node instanceof vandrel.CountDownView && !node.background;
}

registerComponent('SpineSlotPositioning', SpineSlotPositioning);
