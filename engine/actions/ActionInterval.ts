import type { Node } from '../scene/Node';
import { Action } from './Action';
import type { Easing } from './easings';

/** Stands for a duration of zero, so that such an action is done after its first step and not before. */
export const FLT_EPSILON = 1.192092896e-7;

/** An action that takes time. Subclasses override `update` and pass the progress through `_computeEaseTime`. */
export class ActionInterval extends Action {
  _elapsed = 0;
  private easings: Easing[] | undefined;

  constructor(duration = 0) {
    super();
    this.initWithDuration(duration);
  }

  initWithDuration(duration: number): boolean {
    this._duration = duration || FLT_EPSILON;
    this._elapsed = 0;
    return true;
  }

  /** Bends the progress; several are applied one after another. */
  easing(...easings: Easing[]): this {
    this.easings = this.easings ? this.easings.concat(easings) : easings;
    return this;
  }

  _computeEaseTime(progress: number): number {
    const { easings } = this;
    // Every curve ends at 1, but for rounding errors, which would leave a node beside its goal.
    if (!easings || progress === 1) return progress;
    let eased = progress;
    for (let i = 0; i < easings.length; i++) eased = easings[i]!(eased);
    return eased;
  }

  override startWithTarget(target: Node): void {
    super.startWithTarget(target);
    this._elapsed = 0;
  }

  override step(dt: number): void {
    this._elapsed += dt;
    this.update(this._elapsed < this._duration ? Math.max(0, this._elapsed / this._duration) : 1);
  }

  override isDone(): boolean {
    return this._elapsed >= this._duration;
  }

  override _autoFinalize(): void {
    this._elapsed = this._duration;
    this.update(1);
  }
}

/** Does nothing for a while. */
export class DelayTime extends ActionInterval {
  override update(_progress: number): void {}
}
