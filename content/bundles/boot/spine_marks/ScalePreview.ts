/*
 * Makes a second skeleton from the source's data, picks a pose worth showing and sizes a clipped
 * box so that the copy fits in every skin and animation. The constructor does this in a fixed
 * order: copy the transform, choose the pose, measure, shift the copy into the box, then play.
 * Afterwards the copy itself holds the state: the getters read animation, skin, time and pause
 * from it, and the change methods write to it. The source is read and not altered.
 */
import {
  type Animation,
  ClippingNode,
  type Rect,
  RegionAttachment,
  Skeleton,
  type SkeletonPose,
  type Skin,
  type SpriteFrame,
  transformRect,
} from '#engine';
import type { Spine } from '#game';
import { getPreviewEntries, type Images, listOwnAnimations } from './analysis';
import { Box, COLORS } from './panelParts';
import { forEachPose } from './scales';

/** The item a step away, round the ends; from none, the first or the last. */
function cycle<T>(items: readonly T[], current: T | undefined, step: number): T | undefined {
  // With three items and no current one, index is -1: a step of 1 gives (-1 + 1 + 3) % 3 = 0, the
  // first, and a step of -1 starts from 0 and gives 2, the last. An empty list gives an index of
  // NaN and so undefined.
  const index = items.indexOf(current as T);
  return items[((index < 0 && step < 0 ? 0 : index) + step + items.length) % items.length];
}

function withFirst<T>(first: T | undefined, items: readonly T[]): T[] {
  return first ? [first, ...items.filter((item) => item !== first)] : [...items];
}

/** A living copy of a skeleton, in a box that holds all its poses. */
export class ScalePreview extends ClippingNode {
  readonly skeleton: Skeleton;
  readonly animations: readonly Animation[];
  readonly skins: readonly Skin[];

  constructor(
    private readonly source: Spine,
    private readonly images: Images,
  ) {
    super();
    const { spine } = source;
    this.animations = listOwnAnimations(source);
    this.skins = spine.data.skins;
    const skeleton = new Skeleton(spine.data);
    this.skeleton = skeleton;
    // The bounds are measured through this transform, so it has to be in place before
    // getPreviewBounds runs.
    for (const key of ['x', 'y', 'scaleX', 'scaleY', 'rotationX', 'rotationY', 'skewX', 'skewY'] as const) {
      skeleton[key] = spine[key];
    }
    skeleton.setAnchorPoint(spine.getAnchorPoint());
    skeleton.setColor(spine.getColor());
    skeleton.setOpacity(spine.getOpacity());

    const { animation, skin, time } = this.selectPreviewPose();
    const { x, y, width, height } = this.getPreviewBounds(animation, time);
    this.setClippingEnabled(true);
    this.setAnchorPoint(0.5, 0.5);
    this.setContentSize(width, height);
    const background = new Box(width, height, COLORS.COLOR_DARK_GRAY);
    background.setAnchorPoint(0, 0);
    this.addChild(background, -1);
    // The bounds were taken with the source's position still on the copy. Subtracting their lower
    // left corner moves that corner to the box's origin; a left edge at -30 shifts the skeleton 30
    // to the right.
    skeleton.setPosition(skeleton.x - x, skeleton.y - y);
    this.addChild(skeleton);

    skeleton.setSkin(skin?.name ?? null);
    this.playAnimation(animation, time);
  }

  get animation(): Animation | undefined {
    return this.skeleton.getCurrent()?.animation;
  }
  get skin(): Skin | undefined {
    return this.skeleton.pose.skin ?? undefined;
  }
  get time(): number {
    return this.skeleton.getCurrent()?.getAnimationTime() ?? 0;
  }
  get isPaused(): boolean {
    return this.skeleton.getTimeScale() === 0;
  }

  changeAnimation(step: number): void {
    this.playAnimation(cycle(this.animations, this.animation, step));
  }
  changeSkin(step: number): void {
    this.skeleton.setSkin(cycle(this.skins, this.skin, step)?.name ?? null);
  }

  playAnimation(animation: Animation | undefined, time = 0): void {
    const { skeleton } = this;
    skeleton.clearTrack(0);
    // Without this, bones that the next animation doesn't move would stay where the last one left
    // them.
    skeleton.pose.setToSetupPose();
    // A loop that stands at its end would show its beginning.
    const loop = Boolean(animation?.duration) && !this.isPaused;
    if (animation) skeleton.state.setAnimation(0, animation, loop).trackTime = time;
    // Zero seconds pass, so the new pose is applied without moving the time that was just set.
    skeleton.update(0);
  }

  /**
   * The animation is started again because its looping depends on the pause. The default time is
   * read before the body runs, while the old track still exists.
   */
  setPlayback(isPaused: boolean, time = this.time): void {
    this.skeleton.setTimeScale(isPaused ? 0 : 1);
    this.playAnimation(this.animation, time);
  }

  /** The pictures by themselves, by region. */
  getFrames(): Map<string, SpriteFrame> {
    const frames = new Map<string, SpriteFrame>();
    const all = this.skins.flatMap(({ attachments }) =>
      attachments.flatMap((slot) => [...(slot?.values() ?? [])]),
    );
    for (const { path, region } of all.filter((attachment) => attachment instanceof RegionAttachment)) {
      // Several skins or slots may draw the same picture; the first region found for a path is
      // kept.
      if (!this.images.has(path) || frames.has(path)) continue;
      // The offset goes from corner to centre: a picture 100 wide, trimmed to 80 with offsetX 10,
      // gives 10 + (80 - 100) / 2 = 0, which is centred.
      const { texture, x, y, width, height, originalWidth, originalHeight } = region;
      frames.set(path, {
        texture,
        rect: { x, y, width, height },
        rotated: region.rotate,
        originalSize: { width: originalWidth, height: originalHeight },
        offset: {
          x: region.offsetX + (width - originalWidth) / 2,
          y: region.offsetY + (height - originalHeight) / 2,
        },
      });
    }
    return frames;
  }

  /** What the source plays now, unless nothing is wrong there and something is elsewhere. */
  private selectPreviewPose(): { animation?: Animation; skin?: Skin; time: number } {
    const { source, images, animations, skins } = this;
    const { spine } = source;
    const entry = spine.getCurrent();
    // An external animation is not in the list, so it counts as not playing and the time falls
    // back to 0.
    const playing = animations.find((animation) => animation === entry?.animation);
    const time = playing ? entry!.getAnimationTime() : 0;
    const worn = spine.pose.skin ?? spine.data.defaultSkin ?? skins[0];
    // The worn skin and the playing animation are tried first, and the first pair with entries
    // wins. The time is kept just when the playing animation is chosen, as it means nothing in
    // another one.
    for (const skin of withFirst(worn, skins)) {
      const animation = withFirst(playing, animations).find(
        (one) => getPreviewEntries(source, images, one, skin).size,
      );
      if (animation) return { animation, skin, time: animation === playing ? time : 0 };
    }
    return { animation: playing ?? animations[0], skin: worn, time };
  }

  /** Holds every skin in all poses, also in the one that is shown first, which may lie between two samples. */
  private getPreviewBounds(shown: Animation | undefined, time: number): Rect {
    const { skeleton, animations, skins } = this;
    const transform = skeleton.getNodeToParentTransform();
    // Starting from the source's own size keeps the box from becoming smaller than that.
    let [left, bottom, right, top] = [0, 0, this.source.width, this.source.height];
    const include = (pose: SkeletonPose) => {
      const { x, y, width, height } = transformRect(transform, pose.getBounds());
      // One sum finds a NaN or an infinity in any of the four, as a pose without pictures may
      // give, before it can spoil the box.
      if (!Number.isFinite(x + y + width + height)) return;
      [left, bottom] = [Math.min(left, x), Math.min(bottom, y)];
      [right, top] = [Math.max(right, x + width), Math.max(top, y + height)];
    };
    // A list of one undefined still runs the loop once, so a skeleton without skins or animations
    // is measured too.
    for (const skin of skins.length ? skins : [undefined]) {
      for (const animation of animations.length ? animations : [undefined]) {
        forEachPose(skeleton, animation, skin, include, animation === shown ? time : 0);
      }
    }
    return { x: left, y: bottom, width: right - left, height: top - bottom };
  }
}
