import type { Node } from '../scene/Node';
import type { Action } from './Action';
import { ActionInterval } from './ActionInterval';
import { CompositeAction } from './CompositeAction';

abstract class RepeatingAction extends CompositeAction {
  protected innerRuns = false;

  constructor(readonly _innerAction: Action) {
    super();
    if (!_innerAction) throw new Error(`${this.constructor.name}: action is missing`);
  }

  override startWithTarget(target: Node): void {
    super.startWithTarget(target);
    this.startInner();
  }

  protected startInner(): void {
    this.innerRuns = true;
    this._innerAction.startWithTarget(this.target!);
  }

  protected stopChildren(): void {
    if (!this.innerRuns) return;
    this.innerRuns = false;
    this._innerAction.stop();
  }
}

/** Runs an action a number of times in a row. */
export class Repeat extends RepeatingAction {
  /** Rounds that are over. */
  _total = 0;

  constructor(
    action: Action,
    readonly _times: number,
  ) {
    super(action);
    this._duration = action._duration * _times;
  }

  override canFinalize(): boolean {
    return this._innerAction.canFinalize();
  }

  override startWithTarget(target: Node): void {
    this._total = 0;
    super.startWithTarget(target);
  }

  protected updateChildren(progress: number): void {
    // A zero duration has no share to wait for: all rounds are due.
    const rounds = this._duration ? progress * this._times : this._times;
    while (this._total < this._times && rounds >= this._total + 1) {
      this._total++;
      this._innerAction.update(1);
      if (this.forwarded) return;
      this.stopChildren();
      if (this._total < this._times) this.startInner();
    }
    if (this._total < this._times) this._innerAction.update(rounds - this._total);
  }

  protected forwardChildren(): void {
    if (this._total < this._times && this.innerRuns) {
      this._total++;
      this._innerAction._autoFinalize();
    }
    this.stopChildren();
    for (; this._total < this._times; this._total++) {
      this.startInner();
      this._innerAction._autoFinalize();
      this.stopChildren();
    }
  }
}

/** Runs an action again and again. It has no end, so a resize leaves it running. */
export class RepeatForever extends RepeatingAction {
  constructor(action: Action) {
    super(action);
    this._duration = action._duration;
  }

  override canFinalize(): boolean {
    return false;
  }

  override isDone(): boolean {
    return false;
  }

  override step(dt: number): void {
    this.beginUpdate();
    try {
      this.stepInner(dt);
    } finally {
      this.endUpdate();
    }
  }

  private stepInner(dt: number): void {
    const inner = this._innerAction;
    inner.step(dt);
    if (!inner.isDone() || this.stopLater) return;
    // What is left of the frame belongs to the next round, or a loop would fall behind its music.
    const rest = inner instanceof ActionInterval ? inner._elapsed - inner._duration : 0;
    this.stopChildren();
    this.startInner();
    if (rest > 0 && inner._duration > 0) inner.step(rest % inner._duration);
  }

  protected updateChildren(progress: number): void {
    this._innerAction.update(progress);
  }

  /** Ends the round that runs, so that a pulse that is stopped leaves its node at rest. */
  protected forwardChildren(): void {
    if (this.innerRuns) this._innerAction._autoFinalize();
    this.stopChildren();
  }
}
