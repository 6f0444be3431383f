import type { ConnectorTimer } from '../ConnectorTimeouts';
import { connector } from '../connector';

export const REQUEST_TIMEOUT = 2 * 60 * 1000;

/** A request on its way. It ends once: with an answer, a failure, its time-out, or by being cleared. */
export class PendingRequest<A> {
  private readonly guard: ConnectorTimer;
  private isOver = false;

  constructor(
    private readonly onSuccess: (answer: A) => void,
    private readonly onError: (failure: unknown) => void,
    /** Runs first, however the request ends. */
    private readonly onClear: () => void,
  ) {
    this.guard = connector.timeouts.setTimeout(() => this.error('timeout'), REQUEST_TIMEOUT);
  }

  readonly success = (answer: A): void => {
    if (this.clear()) this.onSuccess(answer);
  };

  readonly error = (failure: unknown): void => {
    if (this.clear()) this.onError(failure);
  };

  /** A late answer has no effect after this. */
  clear(): boolean {
    if (this.isOver) return false;
    this.isOver = true;
    connector.timeouts.clearTimeout(this.guard);
    this.onClear();
    return true;
  }
}
