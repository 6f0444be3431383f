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
  private readonly playedAnimations = new Map<string, Animation>();

  constructor(
    readonly bones: readonly BoneData[],
    readonly slots: readonly SlotData[],
    readonly skins: readonly Skin[],
    private readonly animationNames: readonly string[],
    /** Most nodes play one animation of a dozen, so each is read from the file when it is first played. */
    private readonly readAnimation: (name: string) => Animation,
    readonly width: number,
    readonly height: number,
  ) {
    this.defaultSkin = this.findSkin('default');
  }

  findSkin(name: string): Skin | undefined {
    return this.skins.find((skin) => skin.name === name);
  }
  /** All of them, which reads those that were never played. */
  get animations(): readonly Animation[] {
    return this.animationNames.map((name) => this.findAnimation(name)!);
  }
  findAnimation(name: string): Animation | undefined {
    const played = this.playedAnimations.get(name);
    if (played || !this.animationNames.includes(name)) return played;
    const animation = this.readAnimation(name);
    this.playedAnimations.set(name, animation);
    return animation;
  }
}
