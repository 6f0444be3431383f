/*
 * Runs a list of call-back steps in order, each started only when the one before has called its
 * `next`. A failure, a time-out or a call of `stop` ends the run early; running out of steps ends
 * it with success. Both ways pass through `end`, which sets the `stopped` flag for good, so a
 * player gets through its steps once. Listeners should be set before `play`, as steps may finish
 * at once.
 */
import { once } from './utils/callbacks';

type Arguments = unknown[];
/** Calls one of its two functions when it is done. */
export type Step = (next: (...ignored: Arguments) => void, fail: (...reason: Arguments) => void) => void;
export type Steps = Step | undefined | null | readonly Steps[];

export interface ActionPlayerOptions {
  actions: Steps;
  /** Milliseconds that each step may take. */
  actionTimeout?: number;
}

/** Runs asynchronous steps one after another. */
export class ConnectorActionPlayer {
  readonly options: Steps | ActionPlayerOptions;
  actions: Step[] = [];
  index = 0;
  private stopped = false;
  private timer?: ReturnType<typeof setTimeout>;
  private readonly actionTimeout?: number;
  private successListener?: () => void;
  private failureListener?: (...reason: Arguments) => void;
  private completeListener?: () => void;

  constructor(options: Steps | ActionPlayerOptions) {
    this.options = options;
    if (isOptions(options)) {
      this.actionTimeout = options.actionTimeout;
      this.add(options.actions);
    } else {
      this.add(options);
    }
  }

  add(steps: Steps): void {
    // Nested lists are flattened in order and gaps skipped: [a, [b, null], c] gives a, b, c.
    if (typeof steps === 'function') this.actions.push(steps);
    else for (const step of steps ?? []) this.add(step);
  }

  play(onSuccess?: () => void): void {
    if (onSuccess) this.successListener = onSuccess;
    this.index = 0;
    this.runStep();
  }

  /**
   * After any end, success included, this does nothing. The complete listener hears before the
   * failure listener.
   */
  stop(...reason: Arguments): void {
    if (this.stopped) return;
    this.end();
    this.failureListener?.(...reason);
  }

  onSuccess(listener: () => void): void {
    this.successListener = listener;
  }

  onFailure(listener: (...reason: Arguments) => void): void {
    this.failureListener = listener;
  }

  onComplete(listener: () => void): void {
    this.completeListener = listener;
  }

  isStopped(): boolean {
    return this.stopped;
  }

  /**
   * True from the start, before `play` as well, until the end.
   */
  isRunning(): boolean {
    return !this.stopped;
  }

  private runStep(): void {
    clearTimeout(this.timer);
    // A step that finishes after a stop must not start the next one.
    if (this.stopped) return;
    const step = this.actions[this.index];
    if (!step) {
      this.end();
      this.successListener?.();
      return;
    }
    // One mark for both: whichever is called first counts.
    const finish = once((run: () => void) => run());
    const fail = (...reason: Arguments) => finish(() => this.stop(...reason));
    // A step that runs out of time fails without a reason; 0 or no time-out lets it take as long
    // as it likes.
    if (this.actionTimeout) this.timer = setTimeout(() => fail(), this.actionTimeout);
    // Moved on before the step runs: one that calls `next` at once would otherwise be started
    // again, without end.
    this.index++;
    step(() => finish(() => this.runStep()), fail);
  }

  private end(): void {
    clearTimeout(this.timer);
    // Set before the listener runs, so a `stop` from inside it has no effect.
    this.stopped = true;
    this.completeListener?.();
  }
}

/**
 * A list has no `actions`, and null, whose type is also "object", is ruled out first.
 */
function isOptions(options: Steps | ActionPlayerOptions): options is ActionPlayerOptions {
  return typeof options === 'object' && options !== null && 'actions' in options;
}
