/*
 * Changes the target's content size over time, from the size found when the action starts to the
 * one given to the constructor.
 */
import { ActionInterval, type Node, type Size } from '#engine';

/** Stretches a nine-slice sprite, whose corners keep their size. */
export class Scale9SpriteResizeTo extends ActionInterval {
  _from: Size = { width: 0, height: 0 };
  readonly _to: Size;

  constructor(duration: number, width: number, height: number) {
    super(duration);
    this._to = { width, height };
  }

  override startWithTarget(target: Node): void {
    super.startWithTarget(target);
    this._from = target.getContentSize();
  }

  override update(progress: number): void {
    const { _from: from, _to: to } = this;
    const share = this._computeEaseTime(progress);
    // From 100 to 200 wide, an eased share of 0.25 gives 125.
    const width = from.width + (to.width - from.width) * share;
    this.target?.setContentSize(width, from.height + (to.height - from.height) * share);
  }
}
