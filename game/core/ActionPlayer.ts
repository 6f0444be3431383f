import { vandrel } from '../vandrel';
import { once, wait } from './callbacks';
import type { Timeout } from './Timeouts';

export type Next = () => void;
export type Fail = (...reasons: unknown[]) => void;
/** Calls exactly one of the two when it is done, at once or later. */
export type Step = (next: Next, fail: Fail) => void;
export type Steps = Step | null | undefined | readonly Steps[];

/** A step that is done as soon as the action has run. */
export function atOnce(action: () => void): (next: Next) => void {
  return (next) => {
    action();
    next();
  };
}

export interface ActionPlayerOptions {
  actions?: Steps;
  /** Game time that each step may take before the run fails. */
  actionTimeout?: number;
}

/** Runs asynchronous steps one after the other. */
export class ActionPlayer {
  options: ActionPlayerOptions;
  actions: Step[] = [];
  index = 0;
  actionTimeout?: Timeout;
  onSuccessListener?: () => void;
  onFailureListener?: (...reasons: unknown[]) => void;
  onCompleteListener?: () => void;
  private _stopped = false;

  constructor(options?: Steps | ActionPlayerOptions) {
    const isRecord = typeof options === 'object' && options !== null && !Array.isArray(options);
    this.options = isRecord ? (options as ActionPlayerOptions) : {};
    this.add(isRecord ? this.options.actions : (options as Steps));
  }

  add(steps: Steps): void {
    if (Array.isArray(steps)) for (const step of steps) this.add(step);
    else if (steps) this.actions.push(steps as Step);
  }

  onSuccess(listener: () => void): void {
    this.onSuccessListener = listener;
  }

  onFailure(listener: (...reasons: unknown[]) => void): void {
    this.onFailureListener = listener;
  }

  onComplete(listener: () => void): void {
    this.onCompleteListener = listener;
  }

  play(onSuccess?: () => void): void {
    this.index = 0;
    if (onSuccess) this.onSuccess(onSuccess);
    this.runNext();
  }

  /** Ends the run as a failure, also from outside; a step that is still open finds its call-backs dead. */
  stop(...reasons: unknown[]): void {
    if (this._stopped) return;
    this._stopped = true;
    this.onCompleteListener?.();
    this.onFailureListener?.(...reasons);
  }

  isStopped(): boolean {
    return this._stopped;
  }

  isRunning(): boolean {
    return !this._stopped;
  }

  private runNext(): void {
    if (this.actionTimeout) {
      vandrel.timeouts.clearTimeout(this.actionTimeout);
      this.actionTimeout = undefined;
    }
    if (this._stopped) return;
    const step = this.actions[this.index];
    if (!step) {
      this._stopped = true;
      this.onCompleteListener?.();
      this.onSuccessListener?.();
      return;
    }
    let isOpen = true;
    const settle = (end: () => void) => {
      if (!isOpen) return;
      isOpen = false;
      end();
    };
    const next = () => settle(() => this.runNext());
    const fail = (...reasons: unknown[]) => settle(() => this.stop(...reasons));
    const cap = this.options.actionTimeout;
    if (cap) this.actionTimeout = vandrel.timeouts.setTimeout(() => fail(), cap);
    this.index++;
    step(next, fail);
  }

  /** One step that runs all of these at once and goes on when the last has ended. */
  static parallel(steps: Steps): Step {
    const members = new ActionPlayer(steps).actions;
    return (next, fail) => {
      const done = wait(members.length, next);
      for (const member of members)
        member(
          once(() => done?.()),
          fail,
        );
    };
  }

  /** One step that runs these in order. */
  static serial(steps: Steps): Step {
    return (next, fail) => {
      const player = new ActionPlayer(steps);
      player.onFailure(fail);
      player.play(next);
    };
  }
}
