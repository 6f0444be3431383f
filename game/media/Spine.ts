/*
 * Wraps a skeleton of the animation runtime in a node that can be sized, filled with content,
 * played and pooled. The constructor resolves the source, looks up its file and derives size,
 * anchor and slot boxes from it; later questions about animations and skins are mostly answered
 * from that same file. Playing goes through `setAnimation`, which either hands the name to the
 * skeleton or runs a standard animation in its place, and which first makes the node visible.
 * Completion listeners also drive a flag that tells whether the node may be removed. For the pool,
 * `unuse` strips what an owner has changed and `reuse` hides the node again.
 */
import {
  Action,
  type Matrix,
  Node,
  pool,
  type Rect,
  RemoveSelf,
  renderState,
  type Skeleton,
  type SkeletonAtlas,
  type SkeletonFile,
  type TrackEntry,
  transformRect,
} from '#engine';
import { VirtualJson } from '../bundles/VirtualJson';
import { EMPTY_FUNCTION } from '../core/callbacks';
import { throwAsync } from '../core/errors';
import { vandrel } from '../vandrel';
import { SpineAction } from './actions/SpineAction';
import { SlotBorders } from './SlotBorders';
import {
  type CachedSkeleton,
  chooseBySkin,
  createSkeleton,
  findCached,
  findSkeletonFile,
  getSourcePath,
  hasAnimation,
  hasSkin,
  removeSlot,
  resolveSkeleton,
  type SkeletonSource,
} from './skeletonFiles';

type Listener = () => void;
type BoneRecord = SkeletonFile['bones'][number];

/**
 * The prefix stays in the keys of `slots`, so callers ask for the full bone name.
 */
const SLOT = 'slot_';
const DEFAULT_FPS = 30;

/**
 * Shows one skeleton of a bundle. The node has the size of the skeleton's box, and is hidden until its first animation.
 * Bones named "slot_..." are boxes for other content, which stay in their place while the skeleton moves.
 */
export class Spine extends Node {
  static debugSlots = false;
  static debugBones = false;
  /** Looks at every new node. It comes with the bundle "spine_marks", which only debug builds load. */
  static _checkProps?: (node: Spine) => void;

  readonly jsonName: SkeletonSource;
  readonly spine: Skeleton & { jsonName?: SkeletonSource };
  /**
   * Looked up once, in the constructor; size, anchor, slots and the checks for names all read it.
   */
  readonly data: SkeletonFile;
  slots: Record<string, Node> = {};
  /**
   * Name of the loop that `setIdle` has started. Any `setAnimation` clears it, so it is set only
   * while that loop is the latest choice.
   */
  idle?: string;
  /** What a standard animation that stands in for one of the file's has added, or the action that it runs. */
  externalAnimation?: Node | Action;
  /**
   * Called when `setAnimation` turns the node from hidden to visible, not at each animation.
   */
  startVisibleListener?: Listener;
  /** Somebody waits for the end of an animation. */
  _cantBeRemoved = false;
  /** A developer's switch: keep the place that set the listener. */
  saveStack = false;
  actionStack?: string;
  /** In debug builds: the mark of a skeleton with many vertices, and the frame around one whose pictures are scaled. */
  vertexMarks?: Node;
  scaleHighlight?: Node;
  /**
   * The tick of the latest `playReverse`, kept so that the next one can unschedule it before it
   * starts its own.
   */
  _reverseTick?: (dt: number) => void;
  private slotBorders?: SlotBorders;

  constructor(json: SkeletonSource, atlas?: SkeletonAtlas | string) {
    super();
    this.jsonName = resolveSkeleton(json);
    this.spine = createSkeleton(this.jsonName, atlas);
    this.spine.jsonName = this.jsonName;
    this.data = findSkeletonFile(this.jsonName)!;
    const { width = 0, height = 0 } = this.data.skeleton ?? {};
    // The size must be set before the skeleton and the slots are placed, since both are positioned
    // from the node's width and height.
    this.setContentSize(width * vandrel.resolutionScale, height * vandrel.resolutionScale);
    this.spine.setPosition(Math.floor(this.width / 2), Math.floor(this.height / 2));
    this.addChild(this.spine);
    this.placeAnchor();
    this.initialize();
    this.createSlots();
    // Comes after the skeleton and the slots are added, so that these settings reach them too.
    this.setCascadeOpacityEnabledRecursively();
    this.setRecCascadeColorEnabled();
    Spine._checkProps?.(this);
    if (Spine.debugSlots) this.setDebugSlots(true);
    if (Spine.debugBones) this.setDebugBones(true);
  }

  /**
   * What a standard animation has added or runs does not outlive the node's time on the stage.
   */
  override onExit(): void {
    super.onExit();
    this.endExternalAnimation();
  }

  initialize(): void {
    this.setVisible(false);
    this.startVisibleListener = undefined;
  }

  private placeAnchor(): void {
    const { width = 0, height = 0 } = this.data.skeleton ?? {};
    const { x = 0, y = 0 } = this.getAnchorBone() ?? {};
    // The bone's place is counted from the middle of the box: with a width of 200 and x = 50 the
    // anchor is 0.5 + 50 / 200 = 0.75. A box without width or height keeps 0.5, which also avoids
    // a division by zero.
    this.setAnchorPoint(width ? 0.5 + x / width : 0.5, height ? 0.5 + y / height : 0.5);
  }

  // Bones and slots

  getBone(name: string): BoneRecord | undefined {
    return this.data.bones.find((bone) => bone.name === name);
  }
  getAnchorBone(): BoneRecord | undefined {
    return this.getBone('anchor');
  }

  createSlots(): void {
    const { resolutionScale, config } = vandrel;
    for (const { name, x = 0, y = 0, scaleX = 0, scaleY = 0, rotation = 0 } of this.data.bones) {
      if (!name.startsWith(SLOT)) continue;
      const slot = new Node();
      slot.setAnchorPoint(0.5, 0.5);
      // A slot bone's scale is read as the size of its box: scaleX 80 at a resolution scale of 2
      // gives a width of 160. A bone without scale gives an empty box.
      slot.setContentSize(scaleX * resolutionScale, scaleY * resolutionScale);
      // Bones count from the middle of the skeleton, children of this node from its corner, hence
      // the added half.
      slot.setPosition(
        Math.floor(this.width / 2 + x * resolutionScale),
        Math.floor(this.height / 2 + y * resolutionScale),
      );
      slot.setRotation(-rotation);
      this.addChild(slot);
      this.slots[name] = slot;
    }
    if (config.debugMode) this.slotBorders = new SlotBorders(this);
  }

  hasSlot(name: string): boolean {
    return name in this.slots;
  }
  /**
   * Asking for a slot takes its debug border away. A missing one gives undefined, and in debug
   * mode also an error with the source's path.
   */
  getSlot(name: string): Node | undefined {
    const slot = this.slots[name];
    if (slot) this.slotBorders?.remove(slot);
    else if (vandrel.config.debugMode) {
      const path = getSourcePath(this.jsonName);
      throwAsync(`No slot ${name} in spine ${this.jsonName}${path && ` \n link: ${path}`}`);
    }
    return slot;
  }

  // What the file has

  getSkeletonData(): SkeletonFile | undefined {
    return findSkeletonFile(this.jsonName);
  }
  hasAnimation(name: string): boolean {
    return name in (this.data.animations ?? {});
  }
  getAnimationData(name: string): ReturnType<Skeleton['findAnimation']> {
    return this.spine.findAnimation(name);
  }
  getAnimationDuration(name: string): number | undefined {
    return this.getAnimationData(name)?.duration;
  }
  listAnimations(): string[] {
    return Object.keys(this.data.animations ?? {});
  }
  /** Played by the standard animation of the same name. */
  isExternal(name: string): boolean {
    // The file marks such an animation by a bone timeline: `jump` is external when its bones
    // include `external_jump`.
    return `external_${name}` in (this.data.animations?.[name]?.bones ?? {});
  }
  hasSkin(name: string): boolean {
    return name in (this.data.skins ?? {});
  }
  listSkins(): string[] {
    return Object.keys(this.data.skins ?? {}).filter((name) => name !== 'default');
  }

  // Playing

  setStartVisibleListener(listener?: Listener): void {
    this.startVisibleListener = listener;
  }

  setAnimation(track: number, name: string, loop = false): void {
    this.endExternalAnimation();
    // Cleared for every animation, so `setIdle` has to store its name after this call.
    this.idle = undefined;
    if (this.isExternal(name)) this.startExternalAnimation(name);
    else {
      this.spine.setAnimation(track, name, loop);
      this.checkAnimation(name);
    }
    // The rest is for a hidden node only. It is made visible before the listener runs, so the
    // listener already finds it shown.
    if (this.visible) return;
    this.setVisible(true);
    this.startVisibleListener?.();
  }
  /**
   * Queues behind what the track plays. Unlike `setAnimation` it neither shows a hidden node nor
   * clears `idle`.
   */
  addAnimation(track: number, name: string, loop = false, delay = 0): void {
    this.endExternalAnimation();
    this.spine.addAnimation(track, name, loop, delay);
    this.checkAnimation(name);
  }
  setAnimationAndIdleAfter(animation: string, idle: string): void {
    this.setAnimation(0, animation, false);
    this.addAnimation(0, idle, true);
  }
  private checkAnimation(name: string): void {
    if (!this.hasAnimation(name)) throwAsync(`Not found animation ${name} in json ${this.jsonName}`);
  }

  private startExternalAnimation(name: string): void {
    const factories = vandrel.StandartAnimations as unknown as Record<string, (node: Node) => unknown>;
    if (!(name in factories)) {
      throwAsync(`Not found animation ${name} in standart animations`);
      return;
    }
    // A factory may give an action, which is run here, or a node it has added itself. Either is
    // kept so that it can be ended; any other result is not tracked.
    const made = factories[name]!(this);
    if (made instanceof Action) this.externalAnimation = this.runAction(made);
    else if (made instanceof Node) this.externalAnimation = made;
  }
  private endExternalAnimation(): void {
    const running = this.externalAnimation;
    // Forgotten before it is ended, so that a nested call during the removal finds nothing left to
    // end.
    this.externalAnimation = undefined;
    if (running instanceof Node) running.removeFromParent();
    else if (running) this.stopAction(running, true);
  }

  setIdle(name: string): void {
    // Asking for the loop that already plays must not restart it from its first frame.
    if (name === this.idle) return;
    this.setAnimation(0, name, true);
    this.idle = name;
  }
  /** Plays one after another, each as often as its weight says. */
  setIdleSet(weights: Record<string, number>): void {
    const total = Object.values(weights).reduce((sum, weight) => sum + weight, 0);
    const playNext = () => {
      // With weights a: 1 and b: 3, a random 0.5 gives rest = 2; a lowers it to 1, b to -2, so b
      // is played. Over time b comes three times as often as a.
      let rest = Math.random() * total;
      const names = Object.keys(weights);
      const isDue = (key: string) => {
        rest -= weights[key]!;
        return rest <= 0;
      };
      // Rounding may leave a hair after the last one.
      const name = names.find(isDue) ?? names[names.length - 1];
      // No weights, nothing to play.
      if (name === undefined) return;
      this.setAnimation(0, name, false);
      this.setCompleteListener(playNext);
      // The listener just set only keeps the chain going and nobody waits for it, so the flag it
      // raised is lowered again. Setting another complete listener breaks the chain.
      this.setSafeToRemove();
    };
    playNext();
  }

  clearTrack(track: number): void {
    // While a standard animation runs, it is what gets ended, and the skeleton's track is left
    // alone.
    if (this.externalAnimation) this.endExternalAnimation();
    else this.spine.clearTrack(track);
  }
  createAction(name: string, duration?: number, callback?: Listener): SpineAction {
    return new SpineAction(this, name, duration, callback);
  }

  /** From the last frame to the first, on which it rests. */
  playReverse(track: number, name: string, speed = 1): void {
    if (this._reverseTick) this.unschedule(this._reverseTick);
    this._reverseTick = undefined;
    this.setAnimation(track, name, false);
    const entry = this.getCurrentState(track);
    // The entry may be missing or belong to another animation, for example when the name is
    // external; then there is nothing to rewind. The sign of the speed does not matter.
    if (entry?.animation.name === name) this._reverseTick = rewind(this, track, entry, Math.abs(speed));
  }

  // Time

  getCurrentState(track = 0): TrackEntry | null {
    return this.spine.getCurrent(track);
  }
  getCurrentAnimationName(track = 0): string | undefined {
    return this.getCurrentState(track)?.animation.name;
  }
  getTimeLeft(track = 0): number {
    const { animationEnd = 0, trackTime = 0 } = this.getCurrentState(track) ?? {};
    // In real seconds: an end of 2, a track time of 0.5 and a time scale of 0.5 leave 3. Once the
    // track time has passed the end, the answer is 0.
    return animationEnd > trackTime ? (animationEnd - trackTime) / this.getTimeScale() : 0;
  }
  setTimeScale(factor: number): void {
    this.spine.setTimeScale(factor);
  }
  getTimeScale(): number {
    return this.spine.getTimeScale();
  }
  setAnimationFrame(track: number, frame: number): void {
    const entry = this.getCurrentState(track);
    if (!entry) return;
    // Frame 15 at 30 frames a second is 0.5 seconds. A rate of 0 in the file falls back to the
    // default as well.
    entry.trackTime = frame / (this.data.skeleton?.fps || DEFAULT_FPS);
    this.spine.update(0);
  }
  setTrackProgress(progress: number): void {
    const entry = this.getCurrentState();
    // Progress runs from 0 to 1: 0.25 of an animation that ends at 2 seconds puts the track at
    // 0.5.
    if (entry) entry.trackTime = progress * entry.animationEnd;
  }
  setMix(from: string, to: string, seconds: number): void {
    this.spine.setMix(from, to, seconds);
  }

  // Looks

  setSkin(name: string): void {
    this.spine.setSkin(name);
  }
  getSkin(): string | undefined {
    const skin = this.getCurSkin();
    return skin === 'default' ? undefined : skin;
  }
  getCurSkin(): string {
    return this.spine.getSkin() ?? 'default';
  }
  setDebugSlots(on: boolean): void {
    this.spine.setDebugSlots(on);
  }
  setDebugBones(on: boolean): void {
    this.spine.setDebugBones(on);
  }
  override visitTextureBundle(): boolean {
    if (this.jsonName instanceof VirtualJson) renderState.rendererBundle = this.jsonName.bundleName;
    return false;
  }

  // The end of an animation

  setStartListener(listener?: Listener | null): void {
    this.spine.setStartListener(listener && (() => listener()));
  }
  setCompleteListener(listener?: Listener | null): void {
    // A listener blocks removal until `setSafeToRemove` is called or the listener is taken away.
    this._cantBeRemoved = Boolean(listener);
    this.actionStack = listener && this.saveStack ? new Error().stack : undefined;
    const call = listener ?? EMPTY_FUNCTION;
    this.spine.setCompleteListener(() => call());
  }
  setCompleteListenerRemove(listener?: Listener): void {
    this.setCompleteListener(() => {
      listener?.();
      this.runAction(new RemoveSelf());
    });
    // The node removes itself at the end, so the listener must not keep it marked as waited for.
    this.setSafeToRemove();
  }
  setCompleteListenerOnce(listener: Listener): void {
    this.setCompleteListener(() => {
      listener();
      this.setCompleteListener();
    });
  }
  setSafeToRemove(): void {
    this._cantBeRemoved = false;
    this.actionStack = undefined;
  }
  isSaveToRemove(): boolean {
    return !this._cantBeRemoved;
  }

  // Boxes

  getBoundingBoxToWorld(): Rect {
    return this.getGlobalBoundingBox();
  }
  _getBoundingBoxToCurrentNode(parentTransform?: Matrix): Rect {
    const { width, height } = this;
    const box = transformRect(this.getNodeToParentTransform(), { x: 0, y: 0, width, height });
    return parentTransform ? transformRect(parentTransform, box) : box;
  }

  // Out of use and back

  /** The next owner finds nothing of this one's: neither listeners and actions nor looks and content. */
  unuse(): void {
    // Goes first, while the added node or running action is still known, and before the children
    // are sorted out.
    this.endExternalAnimation();
    this.removeFromParent(false);
    // A copy, because removing children changes the list. The slot boxes stay and are only
    // emptied, as they belong to the skeleton.
    for (const child of [...this.children]) {
      if (child === this.spine) continue;
      if (Object.values(this.slots).includes(child)) child.removeAllChildren();
      else child.removeFromParent();
    }
    Node.PerformRecursiveFromLeaves(this, (node) => node.cleanup());
    this._reverseTick = undefined;
    this.idle = undefined;
    this.setSafeToRemove();
    this.spine.reset();
    this.setScale(1);
    this.setRotation(0);
    this.setOpacity(255);
    this.setColor({ r: 255, g: 255, b: 255 });
    this.setLocalZOrder(0);
    this._setGlobalZOrder(false);
    this.baseScale = this.baseScaleX = this.baseScaleY = undefined;
    // The anchor comes from the file again, in case the owner has moved it.
    this.placeAnchor();
  }
  reuse(): void {
    this.initialize();
  }
  static GetPoolId(key: Spine | SkeletonSource): string {
    return `spine_${key instanceof Spine ? key.jsonName : key}`;
  }
  static GetFromPool(json: SkeletonSource): Spine {
    // Pooled nodes are filed under their resolved source, so the source is resolved before the
    // pool is asked.
    const source = resolveSkeleton(json);
    return pool.getFromPool(Spine, source) ?? new Spine(source);
  }

  // Questions about files, before there is a node

  static readonly getCachedData = findCached;
  static setCachedData(entry: CachedSkeleton, json: SkeletonSource): void {
    if (json instanceof VirtualJson) json.setCachedData(entry);
  }
  /** The handle drops its entry by itself. */
  static unloadCachedData(_json: SkeletonSource): void {}
  static readonly getSkeletonData = findSkeletonFile;
  static readonly hasAnimation = hasAnimation;
  static readonly hasSkin = hasSkin;

  static processJson(json: VirtualJson): VirtualJson {
    return resolveSkeleton(chooseBySkin(json));
  }
  static isAnimationLoaded(json: SkeletonSource): boolean {
    // Anything but a `VirtualJson` counts as not loaded.
    return json instanceof VirtualJson && chooseBySkin(json).isLoaded();
  }
  static removeSlot(json: VirtualJson, name: string): void {
    const file = findSkeletonFile(Spine.processJson(json));
    if (file) removeSlot(file, name);
  }
}

/** Takes the entry back to its start, for as long as it is the one that plays. Gives what each frame calls. */
function rewind(spine: Spine, track: number, entry: TrackEntry, speed: number): (dt: number) => void {
  // The runtime must not move the entry forward; from here on only the tick changes its time.
  entry.timeScale = 0;
  // Nobody shall hear that the animation is complete when it has not begun.
  entry.trackTime = entry.toldTime = entry.animationEnd;
  const tick = (dt: number) => {
    if (spine.getCurrentState(track) === entry) {
      // An end of 1 second at speed 2 with frames of 0.1 goes 1, 0.8, 0.6 and so on, held at 0. On
      // reaching 0, or once another entry plays, the tick unschedules itself.
      entry.trackTime = Math.max(0, entry.trackTime - speed * dt);
      if (entry.trackTime > 0) return;
    }
    spine.unschedule(tick);
  };
  spine.schedule(tick);
  return tick;
}
