import type { Node } from '../scene/Node';
import { Action } from './Action';
import { ActionInterval } from './ActionInterval';

/**
 * An action made of others, which are started, updated and stopped only through it.
 *
 * A child may end its own composite: a called function removes the node, stops its actions, or causes a resize
 * that fast-forwards them. The composite then finishes the running update first and stops its children after
 * it, since the rest of the update still needs them and their target.
 */
export abstract class CompositeAction extends ActionInterval {
  /** Set once a fast-forward has performed all children. */
  protected forwarded = false;
  protected stopLater = false;
  private updating = false;

  protected abstract updateChildren(progress: number): void;
  protected abstract forwardChildren(): void;
  /** Stops the children that run; called again, it does nothing. */
  protected abstract stopChildren(): void;

  override startWithTarget(target: Node): void {
    super.startWithTarget(target);
    this.forwarded = false;
    this.stopLater = false;
  }

  override update(progress: number): void {
    if (this.updating || this.forwarded) return;
    this.beginUpdate();
    try {
      this.updateChildren(this._computeEaseTime(progress));
    } finally {
      this.endUpdate();
    }
  }

  protected beginUpdate(): void {
    this.updating = true;
  }

  protected endUpdate(): void {
    this.updating = false;
    if (this.stopLater) this.stop();
  }

  override stop(): void {
    this.stopLater = this.updating;
    if (this.updating) return;
    this.stopChildren();
    super.stop();
  }

  /** The manager does not stop what it removes, but what the children changed for a while must be put back. */
  override finalize(fastForward = false): void {
    if (fastForward) this._autoFinalize();
    this.stop();
    this._finalize?.();
  }

  override _autoFinalize(): void {
    if (this.forwarded) return;
    this.forwarded = true;
    this._elapsed = this._duration;
    this.forwardChildren();
  }
}

/** The actions of a composite's constructor: given one by one or as one list. */
export function listActions(className: string, given: readonly (Action | readonly Action[])[]): Action[] {
  const actions = given.length === 1 && Array.isArray(given[0]) ? given[0] : given;
  for (const action of actions) {
    if (!(action instanceof Action)) throw new Error(`${className}: action is missing`);
  }
  return [...actions] as Action[];
}
