/*
 * A move and a fade on one clock: the rise takes the first part of the duration, and the fade-out
 * follows while the node rests at its goal. At the start the node changes its parent if the hook
 * names a layer.
 */
import { hooks } from '../hooks';
import type { Node } from '../scene/Node';
import { easeIn } from './easings';
import { MoveBy } from './moves';

/** Lets a small text rise and fade above a counter, in the layer of what flies across the scene. */
export class AnimateDelta extends MoveBy {
  constructor(
    private readonly _moveDuration: number,
    private readonly _fadeInDuration: number,
    private readonly _fadeOutDuration: number,
    rise: number,
  ) {
    super(_moveDuration + _fadeOutDuration, { x: 0, y: rise });
    this.easing(easeIn(0.7));
  }

  override startWithTarget(target: Node): void {
    super.startWithTarget(target);
    const layer = hooks.movingNode(target);
    if (layer) target.replaceParentSamePlace(layer);
    target.setLocalZOrder(1);
    target.setVisible(true);
  }

  override update(progress: number): void {
    const elapsed = progress * this._duration;
    // Progress covers both parts, so it is rescaled for the move. With a move of 1 s and a
    // fade-out of 0.5 s, progress 0.5 is 0.75 s, three quarters of the move.
    super.update(elapsed < this._moveDuration ? elapsed / this._moveDuration : 1);
    if (this.target) this.target.opacity = 255 * this.opacityAt(elapsed);
  }

  private opacityAt(elapsed: number): number {
    if (elapsed < this._fadeInDuration) return elapsed / this._fadeInDuration;
    if (elapsed <= this._moveDuration) return 1;
    return Math.max(0, 1 - (elapsed - this._moveDuration) / this._fadeOutDuration);
  }
}
