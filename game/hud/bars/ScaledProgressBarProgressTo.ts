import { ActionInterval, type Node } from '#engine';

/** What the action needs of its target: the bar itself would make the two files need each other. */
export interface ProgressTarget extends Node {
  setProgress(value: number): void;
  from: number;
}

/** Moves the value of a `ScaledProgressBar`. */
export class ScaledProgressBarProgressTo extends ActionInterval {
  private start = 0;

  constructor(
    seconds: number,
    private readonly end: number,
  ) {
    super(seconds);
  }

  override startWithTarget(target: Node): void {
    if (typeof (target as Partial<ProgressTarget>).setProgress !== 'function') {
      throw new Error(
        'Usage exception: ScaledProgressBarProgressTo should be used with ScaledProgressBar only.',
      );
    }
    super.startWithTarget(target);
    this.start = (target as ProgressTarget).from;
  }

  override update(progress: number): void {
    const { start, end } = this;
    const value = start + (end - start) * this._computeEaseTime(progress);
    // Some curves swing beyond their ends; a bar must not.
    const low = Math.min(start, end);
    const high = Math.max(start, end);
    (this.target as ProgressTarget | null)?.setProgress(Math.max(low, Math.min(high, value)));
  }
}
