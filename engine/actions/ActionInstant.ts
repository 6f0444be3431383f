/*
 * Actions without duration, which do their work in `update`. A step and a fast-forward both lead
 * there, and since `isDone` stays true from the base class, the manager takes them out after one
 * step.
 */
import type { Node } from '../scene/Node';
import { Action } from './Action';

/** An action that happens at once: `update` performs it. */
export class ActionInstant extends Action {
  override step(_dt: number): void {
    this.update(1);
  }

  /**
   * A fast-forward must still perform the action, or a skipped callback or removal would never
   * happen.
   */
  override _autoFinalize(): void {
    this.update(1);
  }
}

/** Calls a function with the target node. */
export class CallFunc extends ActionInstant {
  _function: ((target: Node) => void) | undefined;

  constructor(callback?: (target: Node) => void) {
    super();
    this._function = callback;
  }

  override update(_progress: number): void {
    this._function?.(this.target!);
  }
}

export class Show extends ActionInstant {
  override update(_progress: number): void {
    this.target!.visible = true;
  }
}

export class Hide extends ActionInstant {
  override update(_progress: number): void {
    this.target!.visible = false;
  }
}

export class RemoveSelf extends ActionInstant {
  constructor(private readonly cleanup = true) {
    super();
  }

  override update(_progress: number): void {
    this.target!.removeFromParent(this.cleanup);
  }
}
