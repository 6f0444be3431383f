import { CODE_CANCELLED, CODE_FAILED, CODE_SUCCEED } from '../../core/constants';
import { once } from '../../core/utils/callbacks';
import { parseInterval } from '../../core/utils/values';
import type { PaymentCode } from '../types';

const FINAL_CODES: PaymentCode[] = [CODE_SUCCEED, CODE_FAILED, CODE_CANCELLED];
const ANSWER_TIMEOUT_MS = 10_000;

export type PingAnswer<Data> = (code: PaymentCode, data?: Data) => void;

export interface PingerLimits {
  /** Milliseconds: the first pause, and the time after which no attempt starts. */
  interval?: number;
  timeout?: number;
  /** Attempts after the first. */
  attempts?: number;
  backoff?: number;
  /** The result when time or attempts run out. */
  timeoutCode?: PaymentCode;
}

export interface PingerOptions<Data> extends PingerLimits {
  /** One attempt. Success, failure and cancellation end the poll; any other code, or silence, leads to the next. */
  action(answer: PingAnswer<Data>): void;
  callback: PingAnswer<Data>;
}

/** Asks again and again, ever more rarely. On the page's timers: a payment goes on while the app is paused. */
export class Pinger<Data = unknown> {
  static readonly BACKOFF = 1.4;
  static readonly INTERVAL = '2 seconds';
  static readonly MAX_INTERVAL = '1 minute';
  static readonly TIMEOUT = '30 minutes';

  readonly interval: number;
  readonly finishTime: number;
  readonly maxAttempts: number;
  readonly backoff: number;
  readonly timeoutCode: PaymentCode;
  readonly action: PingerOptions<Data>['action'];
  readonly callback: PingAnswer<Data>;
  attempt = 0;
  private isStopped = false;
  private timer?: ReturnType<typeof setTimeout>;

  constructor(options: PingerOptions<Data>) {
    this.interval = options.interval ?? parseInterval(Pinger.INTERVAL);
    this.finishTime = Date.now() + (options.timeout ?? parseInterval(Pinger.TIMEOUT));
    this.maxAttempts = options.attempts ?? 1_000_000;
    this.backoff = options.backoff ?? Pinger.BACKOFF;
    this.timeoutCode = options.timeoutCode ?? CODE_FAILED;
    this.action = options.action;
    this.callback = options.callback;
  }

  start(): void {
    this.ping();
  }

  /** The call-back is not called, whatever is still answered. */
  stop(): void {
    this.isStopped = true;
    clearTimeout(this.timer);
  }

  ping(): void {
    if (Date.now() > this.finishTime || this.attempt > this.maxAttempts) {
      this.finish(this.timeoutCode);
      return;
    }
    const askAgain = once(() => this.scheduleNext());
    this.timer = setTimeout(askAgain, ANSWER_TIMEOUT_MS);
    this.action((code, data) => (FINAL_CODES.includes(code) ? this.finish(code, data) : askAgain()));
  }

  private scheduleNext(): void {
    if (this.isStopped) return;
    const delayMs = Math.min(
      this.interval * this.backoff ** this.attempt,
      parseInterval(Pinger.MAX_INTERVAL),
    );
    clearTimeout(this.timer);
    this.timer = setTimeout(() => {
      this.attempt++;
      this.ping();
    }, Math.round(delayMs));
  }

  private finish(code: PaymentCode, data?: Data): void {
    if (this.isStopped) return;
    this.stop();
    this.callback(code, data);
  }
}
