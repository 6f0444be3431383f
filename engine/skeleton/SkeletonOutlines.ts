/*
 * Turns a posed skeleton into line drawings: blue triangles for what the slots show and red lines
 * from bone to bone. Two switches choose between them and take effect at the next draw, which
 * starts from an empty drawing.
 */
import type { Color, Point } from '../scene/geometry';
import { DrawNode } from '../sprites/DrawNode';
import { type SkeletonPose, vertexBuffer } from './SkeletonPose';

const SLOT_COLOR: Color = { r: 0, g: 0, b: 255 };
const BONE_COLOR: Color = { r: 255, g: 0, b: 0 };

/** Shows how a skeleton is built, for those who make one. */
export class SkeletonOutlines extends DrawNode {
  slots = false;
  bones = false;

  draw(pose: SkeletonPose): void {
    this.clear();
    if (this.slots) {
      for (const slot of pose.drawOrder) {
        const { attachment } = slot;
        if (!attachment) continue;
        // The buffer is shared by all slots, so corner copies its numbers out before the next slot
        // overwrites them.
        const points = vertexBuffer(attachment);
        attachment.computeWorldVertices(slot, points);
        const corner = (index: number): Point => ({ x: points[index * 2]!, y: points[index * 2 + 1]! });
        // Without triangles of its own an attachment counts as four corners, split along the
        // diagonal from 0 to 2.
        const triangles = attachment.triangles ?? [0, 1, 2, 0, 2, 3];
        for (let i = 0; i < triangles.length; i += 3) {
          const part = [corner(triangles[i]!), corner(triangles[i + 1]!), corner(triangles[i + 2]!)];
          this.drawPoly(part, null, 1, SLOT_COLOR);
        }
      }
    }
    if (!this.bones) return;
    for (const { parent, world } of pose.bones) {
      if (!parent) continue;
      const from = { x: parent.world.tx, y: parent.world.ty };
      this.drawSegment(from, { x: world.tx, y: world.ty }, 2, BONE_COLOR);
    }
  }
}
