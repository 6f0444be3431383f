/*
 * Turns progress into an index in a list of frames and hands the sprite a new frame only when that
 * index changes.
 */
import type { Node } from '../scene/Node';
import type { FrameHandle, Sprite, SpriteFrame } from '../sprites/Sprite';
import { ActionInterval } from './ActionInterval';

/** Shows the frames in turn on a sprite. */
export class Animate extends ActionInterval {
  private shown = -1;

  constructor(
    private readonly frames: readonly (FrameHandle | SpriteFrame)[],
    delayPerFrame: number,
  ) {
    if (!frames || !delayPerFrame) throw new Error('Animate: frames must be non-NULL');
    super(frames.length * delayPerFrame);
  }

  override startWithTarget(target: Node): void {
    super.startWithTarget(target);
    // A second run must set its first frame again, even if the last run ended on the same index.
    this.shown = -1;
  }

  override update(progress: number): void {
    const { length } = this.frames;
    // Progress 1 would point past the end: with 4 frames, 0.5 gives 2, and 1 gives 4, cut to 3.
    const index = Math.max(0, Math.min(Math.floor(this._computeEaseTime(progress) * length), length - 1));
    const frame = this.frames[index];
    if (!frame || index === this.shown) return;
    this.shown = index;
    (this.target as Sprite).setSpriteFrame(frame);
  }
}
