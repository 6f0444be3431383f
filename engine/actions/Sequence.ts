import type { Node } from '../scene/Node';
import type { Action } from './Action';
import { CompositeAction, listActions } from './CompositeAction';

/** Runs actions one after another. More than two become a tree of pairs: ((a, b), c), d. */
export class Sequence extends CompositeAction {
  _actions: Action[] = [];
  /** The first child's share of the duration. */
  _split = 0;
  /** The child that was updated last: -1 before any, 0 or 1. */
  _last = -1;

  constructor(...given: (Action | readonly Action[])[]) {
    super();
    const actions = listActions('Sequence', given);
    while (actions.length > 2) actions.splice(0, 2, Sequence.fromArray(actions.slice(0, 2)));
    this.setActions(actions);
  }

  /** From at most two actions, as they are. */
  static fromArray(actions: readonly Action[]): Sequence {
    const sequence = new Sequence();
    sequence.setActions(listActions('Sequence', [actions]));
    return sequence;
  }

  private setActions(actions: Action[]): void {
    this._actions = actions;
    this._duration = actions.reduce((sum, action) => sum + action._duration, 0);
  }

  override canFinalize(): boolean {
    return this._actions.every((action) => action.canFinalize());
  }

  override startWithTarget(target: Node): void {
    super.startWithTarget(target);
    const [first] = this._actions;
    this._split = first && this._duration ? first._duration / this._duration : 0;
    this._last = -1;
  }

  protected updateChildren(progress: number): void {
    const { _actions: actions, _split: split } = this;
    if (!actions.length) return;
    if (progress < split || actions.length === 1) {
      if (this._last === 1) {
        actions[1]!.update(0);
        actions[1]!.stop();
      }
      this.updateChild(0, split ? progress / split : 1);
      return;
    }
    if (this._last < 1) {
      const first = actions[0]!;
      if (this._last === -1) first.startWithTarget(this.target!);
      this._last = 0;
      first.update(1);
      first.stop();
      // The child may have started this sequence anew or brought it to its end.
      if (this._last !== 0) return;
    }
    this.updateChild(1, split < 1 ? (progress - split) / (1 - split) : 1);
  }

  private updateChild(index: number, progress: number): void {
    const child = this._actions[index]!;
    if (index !== this._last) child.startWithTarget(this.target!);
    else if (child.isDone()) return;
    // Before the update: a function that the child calls may end this sequence and must not be called again.
    this._last = index;
    child.update(progress > 1 ? progress % 1 : progress);
  }

  protected stopChildren(): void {
    const last = this._last;
    this._last = -1;
    this._actions[last]?.stop();
  }

  protected forwardChildren(): void {
    const { _actions: actions, _last: last } = this;
    this._last = -1;
    for (let i = Math.max(0, last); i < actions.length; i++) {
      const child = actions[i]!;
      if (i !== last) child.startWithTarget(this.target!);
      if (i !== last || !child.isDone()) child._autoFinalize();
      child.stop();
    }
  }
}
