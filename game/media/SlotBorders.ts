import { DrawNode, type Node } from '#engine';
import { vandrel } from '../vandrel';
import type { Spine } from './Spine';

declare module '../player/Flags' {
  interface FlagValues {
    debugBoneSlots: boolean;
  }
}

const PURPLE = { r: 130, g: 0, b: 130, a: 255 };

/** Shows a developer where a skeleton has its boxes, for as long as nothing was put into them. */
export class SlotBorders {
  private readonly borders = new Map<Node, DrawNode>();

  constructor(private readonly spine: Spine) {
    for (const [name, slot] of Object.entries(spine.slots)) slot.name = name;
    vandrel.flags.on('change:debugBoneSlots', (on) => this.show(Boolean(on)), spine);
    this.show(vandrel.flags.get('debugBoneSlots'));
  }

  private show(on?: boolean): void {
    for (const slot of Object.values(this.spine.slots)) {
      this.remove(slot);
      if (on) this.add(slot);
    }
  }

  private add(slot: Node): void {
    const { width, height } = slot;
    const corners = [
      { x: 0, y: 0 },
      { x: width, y: 0 },
      { x: width, y: height },
      { x: 0, y: height },
    ];
    const border = new DrawNode();
    border.drawPoly(corners, null, 2, PURPLE);
    slot.addChild(border);
    this.borders.set(slot, border);
  }

  remove(slot: Node): void {
    this.borders.get(slot)?.removeFromParent();
    this.borders.delete(slot);
  }
}
