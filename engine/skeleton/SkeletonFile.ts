/** The public JSON form of skeletons, as far as it is played. Angles are degrees counter-clockwise, y goes up. */
export interface SkeletonFile {
  skeleton?: { width?: number; height?: number; fps?: number; spine?: string };
  bones: readonly BoneRecord[];
  /** In drawing order, from the back. */
  slots?: readonly SlotRecord[];
  /** Skin, slot, and the key under which the slot asks for its picture. */
  skins?: Record<string, Record<string, Record<string, AttachmentRecord>>>;
  animations?: Record<string, AnimationRecord>;
}

export type TransformMode =
  'normal' | 'onlyTranslation' | 'noRotationOrReflection' | 'noScale' | 'noScaleOrReflection';

export interface BoneRecord {
  name: string;
  parent?: string;
  x?: number;
  y?: number;
  rotation?: number;
  scaleX?: number;
  scaleY?: number;
  shearX?: number;
  shearY?: number;
  transform?: TransformMode;
}

export type BlendMode = 'normal' | 'additive' | 'multiply' | 'screen';

export interface SlotRecord {
  name: string;
  bone: string;
  /** rrggbbaa */
  color?: string;
  attachment?: string | null;
  blend?: BlendMode;
}

export interface AttachmentRecord {
  /** "region" if absent. Types without a picture are left out. */
  type?: string;
  name?: string;
  path?: string;
  color?: string;
  width?: number;
  height?: number;
  // Of regions: where the picture's middle lies on the bone.
  x?: number;
  y?: number;
  rotation?: number;
  scaleX?: number;
  scaleY?: number;
  // Of meshes.
  uvs?: readonly number[];
  triangles?: readonly number[];
  /** Pairs; or for each vertex the number of its bones and then bone, x, y and weight of each. */
  vertices?: readonly number[];
  // Of linked meshes, which have another picture on the vertices of their parent.
  parent?: string;
  skin?: string;
  deform?: boolean;
}

/** How the way to the next key bends: nothing for a straight one, "stepped", or the control points of a curve. */
export type CurveRecord = 'stepped' | readonly number[] | undefined;

export interface KeyRecord {
  time?: number;
  curve?: CurveRecord;
}
type Keys<T> = readonly (KeyRecord & T)[];
interface PairKey {
  x?: number;
  y?: number;
}

export interface AnimationRecord {
  bones?: Record<
    string,
    {
      rotate?: Keys<{ angle?: number }>;
      translate?: Keys<PairKey>;
      scale?: Keys<PairKey>;
      shear?: Keys<PairKey>;
    }
  >;
  slots?: Record<string, { color?: Keys<{ color: string }>; attachment?: Keys<{ name: string | null }> }>;
  /** Skin, slot, mesh: the vertices' offsets, of which only those from `offset` on are written. */
  deform?: Record<
    string,
    Record<string, Record<string, Keys<{ offset?: number; vertices?: readonly number[] }>>>
  >;
  drawOrder?: Keys<{ offsets?: readonly { slot: string; offset: number }[] }>;
}
