/*
 * Turns one animation of a skeleton file into timelines that address bones and slots by index.
 * Bones, slots and meshes are read in turn, then the draw order, and the animation takes the whole
 * list. Names of bones and slots are looked up here, and an unknown one throws, while a mesh that
 * is not found is passed over. A list of keys that is absent or empty yields no timeline.
 */
import { Animation } from './Animation';
import { MeshAttachment } from './attachments';
import type { BoneData, Skin, SlotData } from './SkeletonData';
import type { AnimationRecord, KeyRecord } from './SkeletonFile';
import { readTint } from './Tint';
import {
  AttachmentTimeline,
  ColorTimeline,
  DeformTimeline,
  DrawOrderTimeline,
  type Key,
  RotateTimeline,
  ScaleTimeline,
  ShearTimeline,
  type Timeline,
  TranslateTimeline,
} from './timelines';

interface Parts {
  bones: readonly BoneData[];
  slots: readonly SlotData[];
  skins: readonly Skin[];
}

export function parseAnimation(name: string, record: AnimationRecord, parts: Parts): Animation {
  const { drawOrder } = record;
  const timelines = [...readBones(record, parts), ...readSlots(record, parts), ...readDeforms(record, parts)];
  if (drawOrder?.length) {
    const orders = drawOrder.map(({ offsets = [] }) => reorder(parts.slots, offsets));
    timelines.push(new DrawOrderTimeline(timesOf(drawOrder), orders));
  }
  return new Animation(name, timelines);
}

function timesOf(keys: readonly KeyRecord[]): number[] {
  return keys.map(({ time = 0 }) => time);
}

/**
 * A key without a time counts as time 0. The curve is passed on unread, and what the values mean
 * is settled between the caller's function and the timeline.
 */
function readKeys<T extends KeyRecord>(keys: readonly T[], values: (key: T) => number[]): Key[] {
  return keys.map((key) => ({ time: key.time ?? 0, curve: key.curve, values: values(key) }));
}

function indexOf(parts: readonly { name: string }[], name: string): number {
  const index = parts.findIndex((part) => part.name === name);
  if (index < 0) throw new Error(`an animation moves "${name}", which the skeleton lacks`);
  return index;
}

function readBones({ bones = {} }: AnimationRecord, parts: Parts): Timeline[] {
  return Object.entries(bones).flatMap(([name, { rotate, translate, scale, shear }]) => {
    const bone = indexOf(parts.bones, name);
    const timelines: Timeline[] = [];
    if (rotate?.length) {
      timelines.push(
        new RotateTimeline(
          bone,
          readKeys(rotate, ({ angle = 0 }) => [angle]),
        ),
      );
    }
    if (translate?.length) {
      timelines.push(
        new TranslateTimeline(
          bone,
          readKeys(translate, ({ x = 0, y = 0 }) => [x, y]),
        ),
      );
    }
    // Scale rests at 1, unlike the other three: a key that gives just x = 2 must leave the height
    // alone, not flatten it to 0.
    if (scale?.length) {
      timelines.push(
        new ScaleTimeline(
          bone,
          readKeys(scale, ({ x = 1, y = 1 }) => [x, y]),
        ),
      );
    }
    if (shear?.length) {
      timelines.push(
        new ShearTimeline(
          bone,
          readKeys(shear, ({ x = 0, y = 0 }) => [x, y]),
        ),
      );
    }
    return timelines;
  });
}

function readSlots({ slots = {} }: AnimationRecord, parts: Parts): Timeline[] {
  return Object.entries(slots).flatMap(([name, { color, attachment }]) => {
    const slot = indexOf(parts.slots, name);
    const timelines: Timeline[] = [];
    if (color?.length) {
      // A key without a colour counts as opaque white, so its values are 1, 1, 1, 1.
      const keys = readKeys(color, (key) => {
        const { r, g, b, a } = readTint(key.color);
        return [r, g, b, a];
      });
      timelines.push(new ColorTimeline(slot, keys));
    }
    if (attachment?.length) {
      const names = attachment.map((key) => key.name);
      timelines.push(new AttachmentTimeline(slot, timesOf(attachment), names));
    }
    return timelines;
  });
}

function readDeforms({ deform = {} }: AnimationRecord, { skins, slots }: Parts): Timeline[] {
  return Object.entries(deform).flatMap(([skinName, bySlot]) => {
    const skin = skins.find(({ name }) => name === skinName);
    return Object.entries(bySlot).flatMap(([slotName, byMesh]) => {
      const slot = indexOf(slots, slotName);
      return Object.entries(byMesh).flatMap(([key, records]) => {
        const mesh = skin?.attachments[slot]?.get(key);
        // Its picture may be missing, which has been reported.
        if (!(mesh instanceof MeshAttachment) || !records.length) return [];
        // Keys may list just a stretch of the numbers: with offset 4, the vertices [1, 2] fill
        // places 4 and 5, and the rest stays 0. A key without vertices becomes an empty array.
        const offsets = records.map(({ offset = 0, vertices = [] }) => {
          const all = new Float32Array(vertices.length ? mesh.deformLength : 0);
          vertices.forEach((value, i) => {
            all[offset + i] = value;
          });
          return all;
        });
        // The bends travel beside the keys in their own list, so the keys' values stay empty.
        return [
          new DeformTimeline(
            slot,
            mesh,
            readKeys(records, () => []),
            offsets,
          ),
        ];
      });
    });
  });
}

/** Slots that are named move by so many places; the others fill the gaps in their usual order. */
function reorder(
  slots: readonly SlotData[],
  offsets: readonly { slot: string; offset: number }[],
): readonly number[] {
  // Minus one marks a gap, as 0 is already a slot's index. With four slots and the first moved by
  // 2, this becomes [-1, -1, 0, -1], and 1, 2 and 3 fill it up to [1, 2, 0, 3]. Moved slots must
  // land on different places within the list, so that gaps and remaining slots match in number.
  const order: number[] = new Array(slots.length).fill(-1);
  const moved = new Set<number>();
  for (const { slot, offset } of offsets) {
    const index = indexOf(slots, slot);
    order[index + offset] = index;
    moved.add(index);
  }
  const others = slots.map(({ index }) => index).filter((index) => !moved.has(index));
  return order.map((index) => (index < 0 ? others.shift()! : index));
}
