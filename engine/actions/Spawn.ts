import type { Node } from '../scene/Node';
import type { Action } from './Action';
import { DelayTime } from './ActionInterval';
import { CompositeAction, listActions } from './CompositeAction';
import { Sequence } from './Sequence';

/** Runs actions together. More than two become a tree of pairs, of which the shorter one waits for the other. */
export class Spawn extends CompositeAction {
  _actions: Action[] = [];
  private childrenRun = false;

  constructor(...given: (Action | readonly Action[])[]) {
    super();
    const actions = listActions('Spawn', given);
    while (actions.length > 2) actions.splice(0, 2, Spawn.fromArray(actions.slice(0, 2)));
    this.setActions(actions);
  }

  /** From at most two actions, as they are. */
  static fromArray(actions: readonly Action[]): Spawn {
    const spawn = new Spawn();
    spawn.setActions(listActions('Spawn', [actions]));
    return spawn;
  }

  private setActions(actions: Action[]): void {
    this._duration = actions.reduce((longest, action) => Math.max(longest, action._duration), 0);
    this._actions = actions.map((action) => {
      const rest = this._duration - action._duration;
      return rest > 0 ? Sequence.fromArray([action, new DelayTime(rest)]) : action;
    });
  }

  override canFinalize(): boolean {
    return this._actions.every((action) => action.canFinalize());
  }

  override startWithTarget(target: Node): void {
    super.startWithTarget(target);
    this.childrenRun = true;
    for (const action of this._actions) action.startWithTarget(target);
  }

  protected updateChildren(progress: number): void {
    for (let i = 0; i < this._actions.length && !this.forwarded; i++) this._actions[i]!.update(progress);
  }

  protected stopChildren(): void {
    if (!this.childrenRun) return;
    this.childrenRun = false;
    for (const action of this._actions) action.stop();
  }

  protected forwardChildren(): void {
    for (const action of this._actions) action._autoFinalize();
    this.stopChildren();
  }
}
