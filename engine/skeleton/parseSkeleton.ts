/*
 * Builds the skeleton's data in an order that the steps rely on: bones, then slots that refer to
 * bones, then skins whose attachments are listed by slot index. Linked meshes follow in a second
 * pass over the skins. Animations are parsed when asked for by name, through a function that holds
 * on to the finished lists, so it sees the linked meshes too. Broken references between bones,
 * slots and meshes throw.
 */
import { hooks } from '../hooks';
import {
  type Attachment,
  MeshAttachment,
  type MeshShape,
  RegionAttachment,
  readMeshShape,
} from './attachments';
import { parseAnimation } from './parseAnimation';
import type { SkeletonAtlas } from './SkeletonAtlas';
import { type BoneData, SkeletonData, type Skin, type SlotData } from './SkeletonData';
import type { AttachmentRecord, BoneRecord, SkeletonFile, SlotRecord } from './SkeletonFile';
import { readTint } from './Tint';

type SkinRecords = Record<string, Record<string, AttachmentRecord>>;
type Attachments = (Map<string, Attachment> | undefined)[];

/** Makes the data that nodes share out of a skeleton file. A picture that the atlas lacks is reported and left out. */
export function parseSkeleton(file: SkeletonFile, atlas: SkeletonAtlas): SkeletonData {
  const bones: BoneData[] = [];
  // The growing list is passed along, since a bone finds its parent in it and takes its length as
  // its own index. Parents must therefore come before their children in the file.
  for (const record of file.bones) bones.push(readBone(record, bones));
  const slots = (file.slots ?? []).map((record, index) => readSlot(record, index, bones));
  const skins = Object.entries(file.skins ?? {}).map(
    ([name, records]): Skin & { attachments: Attachments } => ({
      name,
      attachments: readAttachments(records, slots, atlas),
    }),
  );
  // Only now, since a mesh may borrow the points of one in another skin.
  for (const skin of skins) linkMeshes(skin, file.skins!, slots, atlas);
  const { animations = {} } = file;
  const readAnimation = (name: string) => parseAnimation(name, animations[name]!, { bones, slots, skins });
  const { width = 0, height = 0 } = file.skeleton ?? {};
  return new SkeletonData(bones, slots, skins, Object.keys(animations), readAnimation, width, height);
}

function readBone(record: BoneRecord, bones: readonly BoneData[]): BoneData {
  const parent = bones.find(({ name }) => name === record.parent);
  if (record.parent !== undefined && !parent) {
    throw new Error(`bone "${record.name}" has no parent "${record.parent}" before it`);
  }
  // The defaults stand before the record so that it can override them; index and parent stand
  // after it, so that the parent's name gives way to the bone itself.
  return {
    x: 0,
    y: 0,
    rotation: 0,
    scaleX: 1,
    scaleY: 1,
    shearX: 0,
    shearY: 0,
    transform: 'normal',
    ...record,
    index: bones.length,
    parent: parent ?? null,
  };
}

function readSlot(record: SlotRecord, index: number, bones: readonly BoneData[]): SlotData {
  const bone = bones.find(({ name }) => name === record.bone);
  if (!bone) throw new Error(`slot "${record.name}" has no bone "${record.bone}"`);
  const { name, attachment = null, blend = 'normal' } = record;
  return { name, index, bone, color: readTint(record.color), attachment, blend };
}

function readAttachments(
  records: SkinRecords,
  slots: readonly SlotData[],
  atlas: SkeletonAtlas,
): Attachments {
  return slots.map(({ name: slot }) => {
    const own = records[slot];
    if (!own) return undefined;
    // Kept even when it stays empty, since linked meshes are added to it later.
    const found = new Map<string, Attachment>();
    for (const [key, record] of Object.entries(own)) {
      const attachment = readAttachment(key, record, atlas);
      if (attachment) found.set(key, attachment);
    }
    return found;
  });
}

/**
 * One record yields one shape object, so linked meshes can get the very same one as their source.
 * Weak keys let the shapes go when the file's records do.
 */
const shapes = new WeakMap<AttachmentRecord, MeshShape>();

function shapeOf(record: AttachmentRecord): MeshShape {
  let shape = shapes.get(record);
  if (!shape) {
    shape = readMeshShape(record);
    shapes.set(record, shape);
  }
  return shape;
}

function readAttachment(key: string, record: AttachmentRecord, atlas: SkeletonAtlas): Attachment | undefined {
  const { type = 'region' } = record;
  // Linked meshes wait for their own pass; other kinds are left out without a report.
  if (type !== 'region' && type !== 'mesh') return undefined;
  const path = pathOf(key, record);
  const region = findRegion(path, atlas);
  if (!region) return undefined;
  if (type === 'region') return new RegionAttachment(key, path, region, record);
  return new MeshAttachment(key, path, region, record, shapeOf(record));
}

function linkMeshes(
  skin: Skin & { attachments: Attachments },
  records: Record<string, SkinRecords>,
  slots: readonly SlotData[],
  atlas: SkeletonAtlas,
): void {
  for (const { name: slot, index } of slots) {
    for (const [key, record] of Object.entries(records[skin.name]![slot] ?? {})) {
      if (record.type !== 'linkedmesh') continue;
      // A parent may be linked itself: the points are those of the first that has some.
      let source = record;
      let isBentAlone = false;
      // Climbs through the file's records, not the finished attachments, so a parent whose picture
      // is missing still lends its points. If a third mesh links to a second and that to a first,
      // the third gets the first one's points, and deform set to false on either link is enough to
      // part them.
      while (source.type === 'linkedmesh') {
        const { parent = '', skin: parentSkin = 'default' } = source;
        const next: AttachmentRecord | undefined = records[parentSkin]?.[slot]?.[parent];
        if (!next || next === source) throw new Error(`mesh "${key}" has no parent "${parent}"`);
        isBentAlone ||= source.deform === false;
        source = next;
      }
      const path = pathOf(key, record);
      const region = findRegion(path, atlas);
      if (!region) continue;
      // The copy is a new object over the same arrays: a shape of its own without repeating the
      // points.
      const shape = isBentAlone ? { ...shapeOf(source) } : shapeOf(source);
      skin.attachments[index]!.set(key, new MeshAttachment(key, path, region, record, shape));
    }
  }
}

/**
 * With the key "head" and the name "hero/head", the atlas is asked for "hero/head"; a path would
 * win over both.
 */
function pathOf(key: string, { path, name }: AttachmentRecord): string {
  return path ?? name ?? key;
}

function findRegion(path: string, atlas: SkeletonAtlas) {
  const region = atlas.findRegion(path);
  if (!region) hooks.reportError(new Error(`The skeleton's picture "${path}" is not in its atlas`));
  return region;
}
