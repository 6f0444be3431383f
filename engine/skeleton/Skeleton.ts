import { BlendFactor, renderState } from '../render/graphics';
import type { BatchRenderer, BlendFunc } from '../render/RenderCommand';
import { changes } from '../scene/changes';
import { ShadedNode } from '../sprites/ShadedNode';
import type { Animation } from './Animation';
import { type AnimationListeners, AnimationState, type TrackEntry } from './AnimationState';
import { drawSkeleton, uploadSkeleton } from './drawSkeleton';
import { parseSkeleton } from './parseSkeleton';
import type { SkeletonAtlas } from './SkeletonAtlas';
import { SkeletonData } from './SkeletonData';
import type { SkeletonFile } from './SkeletonFile';
import { SkeletonOutlines } from './SkeletonOutlines';
import { SkeletonPose } from './SkeletonPose';

/**
 * Shows a skeleton and plays its animations. Its origin stands on the node's position. Time passes for hidden ones
 * too, but a pose is only computed to be drawn.
 */
export class Skeleton extends ShadedNode {
  readonly data: SkeletonData;
  readonly pose: SkeletonPose;
  readonly state = new AnimationState();
  /** Used for slots whose blending is none of the four that skeletons know. */
  readonly blendFunc: BlendFunc = { src: BlendFactor.ONE, dst: BlendFactor.ONE_MINUS_SRC_ALPHA };
  private premultipliedAlpha = true;
  private poseStale = false;
  private outlines: SkeletonOutlines | null = null;

  /** From a file and the atlas of its pictures, or from the data of another node. */
  constructor(source: SkeletonFile | SkeletonData, atlas?: SkeletonAtlas) {
    super();
    if (source instanceof SkeletonData) this.data = source;
    else if (atlas) this.data = parseSkeleton(source, atlas);
    else throw new Error('A skeleton file needs an atlas');
    this.pose = new SkeletonPose(this.data);
  }

  getSkeletonData(): SkeletonData {
    return this.data;
  }
  findAnimation(name: string): Animation | null {
    return this.data.findAnimation(name) ?? null;
  }

  /** Plays in place of what runs on the track and waits there. An unknown name changes nothing. */
  setAnimation(track: number, name: string, loop = false): TrackEntry | null {
    const animation = this.findAnimation(name);
    return animation && this.state.setAnimation(track, animation, loop);
  }
  /** Waits for the end of what was last put on the track, or for so many seconds from that one's start. */
  addAnimation(track: number, name: string, loop = false, delay = 0): TrackEntry | null {
    const animation = this.findAnimation(name);
    return animation && this.state.addAnimation(track, animation, loop, delay);
  }
  getCurrent(track = 0): TrackEntry | null {
    return this.state.getCurrent(track);
  }
  /** The pose stays until something else plays. */
  clearTrack(track: number): void {
    this.state.clearTrack(track);
  }
  setMix(from: string, to: string, seconds: number): void {
    this.state.setMix(from, to, seconds);
  }
  setTimeScale(factor: number): void {
    this.state.timeScale = factor;
  }
  getTimeScale(): number {
    return this.state.timeScale;
  }

  setStartListener(listener?: AnimationListeners['start'] | null): void {
    this.state.listeners.start = listener ?? undefined;
  }
  setCompleteListener(listener?: AnimationListeners['complete'] | null): void {
    this.state.listeners.complete = listener ?? undefined;
  }

  /** False for a skin that the skeleton lacks, which changes nothing. */
  setSkin(name: string | null): boolean {
    const skin = name === null ? null : this.data.findSkin(name);
    if (skin === undefined) return false;
    this.pose.setSkin(skin);
    this.markPose();
    return true;
  }
  getSkin(): string | null {
    return this.pose.skin?.name ?? null;
  }

  /** For a node that gets another owner. */
  reset(): void {
    this.state.reset();
    this.setSkin(null);
  }

  setPremultipliedAlpha(on: boolean): void {
    this.premultipliedAlpha = on;
    changes.picture = true;
  }
  /** Frames around what the slots show. */
  setDebugSlots(on: boolean): void {
    this.showOutlines().slots = on;
  }
  /** Lines from each bone to those that hang on it. */
  setDebugBones(on: boolean): void {
    this.showOutlines().bones = on;
  }
  private showOutlines(): SkeletonOutlines {
    if (!this.outlines) {
      this.outlines = new SkeletonOutlines();
      this.addProtectedChild(this.outlines);
    }
    this.markPose();
    return this.outlines;
  }

  /** Neighbours take their pictures from the same atlas where they can. */
  override visitTextureBundle(): boolean {
    const shown = this.pose.slots.find(({ attachment }) => attachment);
    const bundle = shown?.attachment?.region.texture.bundleName;
    if (bundle) renderState.rendererBundle = bundle;
    return false;
  }

  override onEnter(): void {
    super.onEnter();
    // Here, since a clean-up before has ended it.
    this.scheduleUpdate();
  }
  /** With 0 the pose shows at once what was changed on a track. */
  override update(dt: number): void {
    if (this.state.update(dt)) this.markPose();
  }

  private markPose(): void {
    this.poseStale = true;
    if (this.displayedOpacity > 0 && this.isDisplayed()) changes.picture = true;
  }
  /** The pose as it is to be seen now. */
  updatePose(): SkeletonPose {
    if (this.poseStale) {
      this.poseStale = false;
      this.state.apply(this.pose);
      this.pose.updateWorldTransforms();
      this.outlines?.draw(this.pose);
    }
    return this.pose;
  }

  uploadData(
    renderer: BatchRenderer,
    floats: Float32Array,
    words: Uint32Array,
    textureIndices: Float32Array,
  ): number {
    if (this.displayedOpacity > 0) {
      this.updatePose();
      uploadSkeleton(this, this.premultipliedAlpha, renderer, floats, words, textureIndices);
    }
    return 0;
  }
  rendering(context: CanvasRenderingContext2D, scaleX: number, scaleY: number): void {
    if (this.displayedOpacity === 0) return;
    this.updatePose();
    drawSkeleton(this, context, scaleX, scaleY);
  }
}
