/** Measures at what scale a skeleton draws its pictures. Knows nothing of the screen. */
import {
  type Animation,
  type Attachment,
  type Matrix,
  type Point,
  RegionAttachment,
  type Skeleton,
  SkeletonPose,
  type Skin,
  type Slot,
  type SlotData,
} from '#engine';

/** 0 is a picture at its own size, 3 one that is drawn far too small. */
export type Severity = 0 | 1 | 2 | 3;

export interface ScaleRange {
  min: Point;
  max: Point;
}

interface ScaleRecord extends ScaleRange {
  usesPngSize: boolean;
  /** As it stood when the attachment was last measured. */
  bone: Matrix;
}

/** Null for an attachment that is out of the analysis for good. */
type SlotScales = { slot: Slot; scales: Map<Attachment, ScaleRecord | null> };

/** All that is wrong with one picture. */
export interface RegionGroup {
  /** The scales that do not change, x and y, by both of them. */
  pairs: Map<string, [x: string, y: string]>;
  /** The key of its pair; undefined when its scale changes. */
  attachments: Map<SlotData, Map<Attachment, string | undefined>>;
  severity: Severity;
  /** Range of the scales that change. */
  range?: ScaleRange;
}

export type RegionGroups = Map<string, RegionGroup>;

const SAMPLES_PER_SECOND = 60;
const BEFORE_KEY_SECONDS = 0.0001;

const scalesCache = new WeakMap<object, Map<string, RegionGroups>>();

export function getScaleSeverity(first: number, second: number): Severity {
  const smaller = Math.min(Math.abs(first), Math.abs(second));
  const larger = Math.max(Math.abs(first), Math.abs(second));
  if (smaller <= 0.75) return 3;
  if (smaller < 0.9 || larger > 1.25) return 2;
  return smaller === 1 && larger === 1 ? 0 : 1;
}

/** Every key is seen at its time and just before, where a value that jumps is still the old one. */
export function sampleAnimation({ duration, timelines }: Animation, sample: (time: number) => void): void {
  const keys = new Set([0, duration]);
  for (const { frames, frameSize } of timelines) {
    for (let at = 0; at < frames.length; at += frameSize) keys.add(frames[at]!);
  }
  const times = [...keys].sort((a, b) => a - b);
  sample(times[0]!);
  for (let key = 1; key < times.length; key++) {
    const [from, to] = [times[key - 1]!, times[key]!];
    const gap = to - from;
    const steps = Math.max(2, Math.ceil(SAMPLES_PER_SECOND * gap));
    for (let step = 1; step < steps; step++) sample(from + (gap * step) / steps);
    sample(to - Math.min(BEFORE_KEY_SECONDS, gap / 4));
    sample(to);
  }
}

/**
 * On a pose of its own, so that the node does not move. Without an animation the setup pose is the only one; `moment`
 * is a time of the animation that is looked at besides the samples.
 */
export function forEachPose(
  { data }: Skeleton,
  animation: Animation | undefined,
  skin: Skin | undefined,
  look: (pose: SkeletonPose) => void,
  moment = 0,
): void {
  const pose = new SkeletonPose(data);
  pose.setSkin(skin ?? null);
  const sample = (time: number) => {
    pose.setToSetupPose();
    animation?.apply(pose, time);
    pose.updateWorldTransforms();
    look(pose);
  };
  if (animation) sampleAnimation(animation, sample);
  else sample(0);
  if (animation && moment) sample(moment);
}

export const isSlotBox = (bone: string): boolean => bone.startsWith('slot_');

export function isSlotVisible({ color, attachment }: Slot): boolean {
  return color.a > 0 && (attachment?.color.a ?? 0) > 0;
}

/** Lower left, upper left, upper right, lower right, in the space of the skeleton's parent. */
export function getCorners(slot: Slot, { a, b, c, d, tx, ty }: Matrix): [Point, Point, Point, Point] {
  const vertices = new Float32Array(8);
  slot.attachment!.computeWorldVertices(slot, vertices);
  const corner = (index: number) => {
    const [x, y] = [vertices[2 * index]!, vertices[2 * index + 1]!];
    return { x: a * x + c * y + tx, y: b * x + d * y + ty };
  };
  return [corner(0), corner(1), corner(2), corner(3)];
}

export function getAnimationScales(
  skeleton: Skeleton,
  animation: Animation | undefined,
  skin: Skin | undefined,
): RegionGroups {
  const transform = skeleton.getNodeToParentTransform();
  const owner = animation ?? skeleton.data;
  const known = scalesCache.get(owner) ?? new Map<string, RegionGroups>();
  scalesCache.set(owner, known);
  const key = String([skin?.name, transform.a, transform.b, transform.c, transform.d]);
  if (known.has(key)) return known.get(key)!;

  let slots: SlotScales[] | undefined;
  forEachPose(skeleton, animation, skin, (pose) => {
    slots ??= pose.slots
      .filter(({ bone }) => !isSlotBox(bone.data.name))
      .map((slot) => ({ slot, scales: new Map() }));
    for (const slot of slots) measure(slot, transform);
  });
  const groups = groupScalesByRegion(slots!);
  known.set(key, groups);
  return groups;
}

function measure({ slot, scales }: SlotScales, transform: Matrix): void {
  const { attachment } = slot;
  if (!(attachment instanceof RegionAttachment) || !isSlotVisible(slot)) return;
  const known = scales.get(attachment);
  const { world } = slot.bone;
  if (known === null || (known && isSameShape(known.bone, world))) return;
  const [origin, top, , right] = getCorners(slot, transform);
  // Regions are counted in the units of the scene, however dense their texture is.
  const scaleOf = ({ x, y }: Point, length: number) =>
    Number((Math.hypot(x - origin.x, y - origin.y) / length).toFixed(3));
  const scale = { x: scaleOf(right, attachment.region.width), y: scaleOf(top, attachment.region.height) };
  const both = [scale.x, scale.y];
  if (!both.every((value) => Number.isFinite(value) && value > 0)) return;
  const range = join(known, { min: scale, max: scale });
  const usesPngSize = known?.usesPngSize || both.every((value) => value >= 0.9 && value <= 1.1);
  // A picture that grows or shrinks through its own size was drawn for that size.
  scales.set(
    attachment,
    usesPngSize && !isFixed(range) ? null : { ...range, usesPngSize, bone: { ...world } },
  );
}

const isSameShape = (m: Matrix, n: Matrix) => m.a === n.a && m.b === n.b && m.c === n.c && m.d === n.d;
const isFixed = ({ min, max }: ScaleRange) => min.x === max.x && min.y === max.y;

function join(known: ScaleRange | undefined, { min, max }: ScaleRange): ScaleRange {
  if (!known) return { min, max };
  return {
    min: { x: Math.min(known.min.x, min.x), y: Math.min(known.min.y, min.y) },
    max: { x: Math.max(known.max.x, max.x), y: Math.max(known.max.y, max.y) },
  };
}

export function groupScalesByRegion(slots: readonly SlotScales[]): RegionGroups {
  const groups: RegionGroups = new Map();
  for (const { slot, scales } of slots) {
    for (const [attachment, record] of scales) {
      if (!record) continue;
      const { min, max } = record;
      const severity = getScaleSeverity(Math.min(min.x, min.y), Math.max(max.x, max.y));
      if (!severity) continue;
      const group: RegionGroup = groups.get(attachment.path) ?? {
        pairs: new Map(),
        attachments: new Map(),
        severity,
      };
      groups.set(attachment.path, group);
      if (severity > group.severity) group.severity = severity;
      const pair: [string, string] = [min.x.toFixed(3), min.y.toFixed(3)];
      const key = isFixed(record) ? pair.join(' ') : undefined;
      if (key) group.pairs.set(key, pair);
      else group.range = join(group.range, record);
      group.attachments.set(slot.data, (group.attachments.get(slot.data) ?? new Map()).set(attachment, key));
    }
  }
  return groups;
}
