import type { Node } from '../scene/Node';

/** Any value that tells actions apart; compared for equality. */
export type ActionTag = number | string;

/**
 * The root of everything that animates: started on a node, stepped each frame until it is done, then ended.
 * What must happen however the animation ends goes into the finalize callback.
 */
export class Action {
  target: Node | null = null;
  /** Stays after `stop`: the manager finds the action's list by it. */
  originalTarget: Node | null = null;
  tag: ActionTag | undefined = undefined;
  /** Seconds; composites add their children's up. */
  _duration = 0;
  _finalize: (() => void) | undefined;

  /** Whether a resize may bring the action to its end at once. */
  canFinalize(): boolean {
    return true;
  }

  setFinalize(callback: (() => void) | undefined): this {
    this._finalize = callback;
    return this;
  }

  finalize(fastForward = false): void {
    if (fastForward) this._autoFinalize();
    this._finalize?.();
  }

  /** Brings the target to the action's end state. */
  _autoFinalize(): void {}

  isDone(): boolean {
    return true;
  }

  startWithTarget(target: Node): void {
    this.target = target;
    this.originalTarget = target;
  }

  stop(): void {
    this.target = null;
  }

  step(_dt: number): void {
    console.warn('[Action step]. override me', this.constructor);
  }

  /** Shows the action at a share of its duration, before easing. */
  update(_progress: number): void {
    console.warn('[Action update]. override me', this.constructor);
  }

  getDuration(): number {
    return this._duration;
  }

  getTarget(): Node | null {
    return this.target;
  }

  setTarget(target: Node | null): void {
    this.target = target;
  }

  getOriginalTarget(): Node | null {
    return this.originalTarget;
  }

  setOriginalTarget(target: Node | null): void {
    this.originalTarget = target;
  }

  getTag(): ActionTag | undefined {
    return this.tag;
  }

  setTag(tag: ActionTag): void {
    this.tag = tag;
  }
}
