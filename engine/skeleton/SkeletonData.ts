import type { Animation } from './Animation';
import type { Attachment } from './attachments';
import type { BlendMode, BoneRecord, TransformMode } from './SkeletonFile';
import type { Tint } from './Tint';

export interface BoneData extends Required<Omit<BoneRecord, 'parent'>> {
  readonly index: number;
  readonly parent: BoneData | null;
  readonly transform: TransformMode;
}

export interface SlotData {
  readonly name: string;
  readonly index: number;
  readonly bone: BoneData;
  readonly color: Tint;
  readonly attachment: string | null;
  readonly blend: BlendMode;
}

export interface Skin {
  readonly name: string;
  /** By the slot's index, then by key. */
  readonly attachments: readonly (ReadonlyMap<string, Attachment> | undefined)[];
}

/** A parsed skeleton, shared by all nodes that show it. */
export class SkeletonData {
  readonly defaultSkin: Skin | undefined;

  constructor(
    readonly bones: readonly BoneData[],
    readonly slots: readonly SlotData[],
    readonly skins: readonly Skin[],
    readonly animations: readonly Animation[],
    readonly width: number,
    readonly height: number,
  ) {
    this.defaultSkin = this.findSkin('default');
  }

  findSkin(name: string): Skin | undefined {
    return this.skins.find((skin) => skin.name === name);
  }
  findAnimation(name: string): Animation | undefined {
    return this.animations.find((animation) => animation.name === name);
  }
}
