import { shorterWay } from '../scene/geometry';
import type { MeshAttachment } from './attachments';
import { Curves } from './curves';
import type { CurveRecord } from './SkeletonFile';
import type { SkeletonPose, Slot } from './SkeletonPose';

/** How one property of a skeleton changes with time. */
export interface Timeline {
  /** For each key its time and then its values. */
  readonly frames: ArrayLike<number>;
  /** Numbers for each key, the time among them. */
  readonly frameSize: number;
  /** Timelines of two animations that change the same thing share this name. */
  readonly property: string;
  /** Changes at once: there is nothing between two of its values. */
  readonly isDiscrete: boolean;
  /**
   * Brings the pose towards the value at a time; a weight of 1 sets it. `turns` keeps, for each timeline of a
   * running mix, by how much it last turned its bone.
   */
  apply(pose: SkeletonPose, time: number, weight: number, turns?: number[], index?: number): void;
}

export interface Key {
  time: number;
  curve?: CurveRecord;
  values: readonly number[];
}

/** The last key at or before a time; -1 before the first. */
function findKey(frames: ArrayLike<number>, frameSize: number, time: number): number {
  let low = 0;
  let high = frames.length / frameSize;
  while (low < high) {
    const middle = (low + high) >> 1;
    if (frames[middle * frameSize]! <= time) low = middle + 1;
    else high = middle;
  }
  return low - 1;
}

/** The values at the time that was sampled last. */
const sampled = new Float64Array(4);

abstract class ValueTimeline implements Timeline {
  readonly frames: Float64Array;
  readonly frameSize: number;
  readonly isDiscrete = false;
  private readonly curves: Curves;

  constructor(
    readonly property: string,
    keys: readonly Key[],
  ) {
    this.frameSize = 1 + (keys[0]?.values.length ?? 0);
    this.frames = Float64Array.from(keys.flatMap(({ time, values }) => [time, ...values]));
    this.curves = new Curves(keys);
  }

  abstract apply(pose: SkeletonPose, time: number, weight: number, turns?: number[], index?: number): void;

  /** Writes the values into `sampled`; false before the first key, where the setup pose holds. */
  protected sample(time: number): boolean {
    const { frames, frameSize } = this;
    const key = findKey(frames, frameSize, time);
    if (key < 0) return false;
    const at = key * frameSize;
    const next = at + frameSize;
    const isLast = next >= frames.length;
    const done = isLast ? 0 : this.curves.bend(key, (time - frames[at]!) / (frames[next]! - frames[at]!));
    for (let value = 1; value < frameSize; value++) {
      const from = frames[at + value]!;
      sampled[value - 1] = isLast ? from : from + this.way(from, frames[next + value]!) * done;
    }
    return true;
  }
  protected way(from: number, to: number): number {
    return to - from;
  }
}

export class RotateTimeline extends ValueTimeline {
  constructor(
    private readonly bone: number,
    keys: readonly Key[],
  ) {
    super(`rotate ${bone}`, keys);
  }

  apply(pose: SkeletonPose, time: number, weight: number, turns?: number[], index = 0): void {
    if (!this.sample(time)) return;
    const bone = pose.bones[this.bone]!;
    const target = bone.data.rotation + sampled[0]!;
    if (weight === 1) {
      bone.rotation = target;
      return;
    }
    let turn = shorterWay(target - bone.rotation);
    if (turns) {
      // Two animations that turn apart pass half a turn on the way: taking the other way round there would jump.
      const last = turns[index];
      if (last !== undefined) turn += 360 * Math.round((last - turn) / 360);
      turns[index] = turn;
    }
    bone.rotation += turn * weight;
  }
  protected override way(from: number, to: number): number {
    return shorterWay(to - from);
  }
}

export class TranslateTimeline extends ValueTimeline {
  constructor(
    private readonly bone: number,
    keys: readonly Key[],
  ) {
    super(`translate ${bone}`, keys);
  }

  apply(pose: SkeletonPose, time: number, weight: number): void {
    if (!this.sample(time)) return;
    const bone = pose.bones[this.bone]!;
    bone.x += (bone.data.x + sampled[0]! - bone.x) * weight;
    bone.y += (bone.data.y + sampled[1]! - bone.y) * weight;
  }
}

export class ScaleTimeline extends ValueTimeline {
  constructor(
    private readonly bone: number,
    keys: readonly Key[],
  ) {
    super(`scale ${bone}`, keys);
  }

  apply(pose: SkeletonPose, time: number, weight: number): void {
    if (!this.sample(time)) return;
    const bone = pose.bones[this.bone]!;
    bone.scaleX += (bone.data.scaleX * sampled[0]! - bone.scaleX) * weight;
    bone.scaleY += (bone.data.scaleY * sampled[1]! - bone.scaleY) * weight;
  }
}

export class ShearTimeline extends ValueTimeline {
  constructor(
    private readonly bone: number,
    keys: readonly Key[],
  ) {
    super(`shear ${bone}`, keys);
  }

  apply(pose: SkeletonPose, time: number, weight: number): void {
    if (!this.sample(time)) return;
    const bone = pose.bones[this.bone]!;
    bone.shearX += (bone.data.shearX + sampled[0]! - bone.shearX) * weight;
    bone.shearY += (bone.data.shearY + sampled[1]! - bone.shearY) * weight;
  }
}

export class ColorTimeline extends ValueTimeline {
  constructor(
    private readonly slot: number,
    keys: readonly Key[],
  ) {
    super(`color ${slot}`, keys);
  }

  apply(pose: SkeletonPose, time: number, weight: number): void {
    if (!this.sample(time)) return;
    const { color } = pose.slots[this.slot]!;
    color.r += (sampled[0]! - color.r) * weight;
    color.g += (sampled[1]! - color.g) * weight;
    color.b += (sampled[2]! - color.b) * weight;
    color.a += (sampled[3]! - color.a) * weight;
  }
}

export class DeformTimeline implements Timeline {
  readonly frames: Float64Array;
  readonly frameSize = 1;
  readonly isDiscrete = false;
  readonly property: string;
  private readonly curves: Curves;

  constructor(
    private readonly slot: number,
    private readonly mesh: MeshAttachment,
    keys: readonly Key[],
    /** For each key the offsets of all points; empty for a mesh at rest. */
    private readonly offsets: readonly Float32Array[],
  ) {
    this.property = `deform ${slot} ${mesh.name}`;
    this.frames = Float64Array.from(keys, ({ time }) => time);
    this.curves = new Curves(keys);
  }

  apply(pose: SkeletonPose, time: number, weight: number): void {
    const slot: Slot = pose.slots[this.slot]!;
    const shown = slot.attachment as MeshAttachment | null;
    if (shown?.shape !== this.mesh.shape) return;
    const { frames, offsets } = this;
    const key = findKey(frames, 1, time);
    if (key < 0) return;
    const from = offsets[key]!;
    const to = offsets[key + 1] ?? from;
    const done =
      to === from ? 0 : this.curves.bend(key, (time - frames[key]!) / (frames[key + 1]! - frames[key]!));
    const deform = slot.startDeform(shown);
    for (let i = 0; i < shown.deformLength; i++) {
      const start = from[i] ?? 0;
      const value = start + ((to[i] ?? 0) - start) * done;
      deform[i]! += (value - deform[i]!) * weight;
    }
  }
}

export class AttachmentTimeline implements Timeline {
  readonly frames: Float64Array;
  readonly frameSize = 1;
  readonly isDiscrete = true;
  readonly property: string;

  constructor(
    private readonly slot: number,
    times: readonly number[],
    private readonly names: readonly (string | null)[],
  ) {
    this.property = `attachment ${slot}`;
    this.frames = Float64Array.from(times);
  }

  apply(pose: SkeletonPose, time: number): void {
    const key = findKey(this.frames, 1, time);
    if (key >= 0) pose.slots[this.slot]!.setAttachment(this.names[key]!);
  }
}

export class DrawOrderTimeline implements Timeline {
  readonly frames: Float64Array;
  readonly frameSize = 1;
  readonly isDiscrete = true;
  readonly property = 'drawOrder';

  constructor(
    times: readonly number[],
    /** For each key the slots from back to front. */
    private readonly orders: readonly (readonly number[])[],
  ) {
    this.frames = Float64Array.from(times);
  }

  apply(pose: SkeletonPose, time: number): void {
    const order = this.orders[findKey(this.frames, 1, time)];
    if (order) for (let i = 0; i < order.length; i++) pose.drawOrder[i] = pose.slots[order[i]!]!;
  }
}
