import { accumulate } from '../core/utils/callbacks';
import { postOnPause } from '../core/utils/page';
import { isRecord, isText } from '../core/utils/values';

export type MetricParameters = Record<string, unknown>;

/** The events of one turn, with what was known of the player then. */
export interface Batch extends MetricParameters {
  /** Their names, joined by commas. */
  events: string;
  params: MetricParameters[];
  /** When the batch was closed. */
  event: number;
}

export interface QueueOwner {
  /** A batch with one of these events is sent at once, and is the last to be given up. */
  readonly importantEvents: readonly string[];
  /** A player who may never come back: every event is sent at once. */
  isFirstSession(): boolean;
  getBaseParameters(): MetricParameters;
  reportLongName(message: string): void;
  /** Stores `getStored()`. */
  save(): void;
  /** Stores the older batches apart from those. */
  saveBacklog(batches: Batch[]): void;
  post(body: { batches: Batch[] }, done: (isTaken: boolean) => void): void;
}

const MAX_NAME_LENGTH = 50;
const SEND_AT_EVENTS = 100;
/** A long time offline must not let the list grow without end. */
export const MAX_BATCHES = 200;
/**
 * So many are stored with every change. When there are more, all of them become the backlog, a record of its own: a
 * server that takes nothing for a day would otherwise cost hundreds of megabytes of writing.
 */
const MAX_RECENT = 20;
/** After a failure only the owner's own requests are tried for so long, not one for every new event. */
const REST_MS = 60000;

/**
 * Events on their way to the metrics server, for the connector's metrics and for the game's. A batch waits until the
 * server has taken it. One request runs at a time, which keeps the order and sends nothing twice at once.
 */
export class EventQueue {
  batch?: { names: string[]; params: MetricParameters[] };
  /** Closed and not yet taken, oldest first. */
  batches: Batch[] = [];
  /** Those that lie in the stored backlog. */
  private backlog = new Set<Batch>();
  private request?: { batches: Set<Batch>; outlivesPage: boolean };
  private wantsNextSend = false;
  private restsUntil = 0;

  /** On the next turn, once for all calls of this one. */
  readonly closeSoon = accumulate(0, () => this.close());
  readonly sendSoon = accumulate(0, () => this.send());

  constructor(private readonly owner: QueueOwner) {}

  /** Takes what an earlier run has stored. */
  restore(recent: unknown, backlog: unknown): void {
    const [older, newer] = [backlog, recent].map((list) => (Array.isArray(list) ? list.filter(isBatch) : []));
    this.backlog = new Set(older);
    // An app that was killed between the two writes has them in both.
    const known = new Set(older!.map((batch) => JSON.stringify(batch)));
    this.batches.unshift(...older!, ...newer!.filter((batch) => !known.has(JSON.stringify(batch))));
  }

  /** What is stored with every change: all but the backlog. */
  getStored(): Batch[] {
    return this.listKept().filter((batch) => !this.backlog.has(batch));
  }

  /** Without what a request carries that goes on when the page is gone: the next run would send it again. */
  private listKept(): Batch[] {
    const { request } = this;
    return this.batches.filter((batch) => !(request?.outlivesPage && request.batches.has(batch)));
  }

  private store(): void {
    const kept = this.listKept();
    const hasSent = [...this.backlog].some((batch) => !kept.includes(batch));
    const isLong = this.getStored().length > MAX_RECENT;
    if (hasSent || isLong) {
      // None goes back to the recent ones: an app that was killed between the two writes would have it in neither.
      this.backlog = new Set(kept.filter((batch) => isLong || this.backlog.has(batch)));
      this.owner.saveBacklog([...this.backlog]);
    }
    this.owner.save();
  }

  add(name: string, parameters: MetricParameters): void {
    if (name.length > MAX_NAME_LENGTH) {
      this.owner.reportLongName(`Event name length is more than ${MAX_NAME_LENGTH} characters: ${name}`);
    }
    this.batch ??= { names: [], params: [] };
    this.batch.names.push(name.slice(0, MAX_NAME_LENGTH));
    this.batch.params.push({ ...parameters });
    this.closeSoon();
    if (this.owner.importantEvents.includes(name)) this.sendSoon();
    else if (this.owner.isFirstSession()) this.hurry();
  }

  close(): void {
    if (!this.batch) return;
    const { names, params } = this.batch;
    this.batch = undefined;
    const events = names.join(',');
    console.log(`Sending events - ${events}`);
    this.batches.push({ ...this.owner.getBaseParameters(), events, params, event: Date.now() });
    while (this.batches.length > MAX_BATCHES) this.dropOldest();
    this.store();
    if (this.batches.reduce((sum, batch) => sum + batch.params.length, 0) >= SEND_AT_EVENTS) this.hurry();
  }

  send(): void {
    this.close();
    if (!this.batches.length) return;
    if (this.request) {
      this.wantsNextSend = true;
      return;
    }
    this.request = { batches: new Set(this.batches), outlivesPage: false };
    this.owner.post({ batches: [...this.batches] }, (isTaken) => this.finish(isTaken));
  }

  /** For a page that is about to be frozen or left. What it cannot hand over stays stored. */
  handOver(address: string): void {
    this.close();
    if (!this.batches.length || navigator.onLine === false) return;
    if (this.request) {
      this.wantsNextSend = true;
      return;
    }
    this.request = { batches: new Set(this.batches), outlivesPage: true };
    if (postOnPause(address, { batches: this.batches }, (isTaken) => this.finish(isTaken))) this.store();
    else this.request = undefined;
  }

  private finish(isTaken: boolean): void {
    const { request, wantsNextSend } = this;
    this.request = undefined;
    this.wantsNextSend = false;
    if (isTaken) this.batches = this.batches.filter((batch) => !request?.batches.has(batch));
    this.restsUntil = isTaken ? 0 : Date.now() + REST_MS;
    // What stays was stored already, unless it was thought to be on its way.
    if (isTaken || request?.outlivesPage) this.store();
    if (isTaken && wantsNextSend) this.sendSoon();
  }

  private hurry(): void {
    if (Date.now() >= this.restsUntil) this.sendSoon();
  }

  private dropOldest(): void {
    const { importantEvents } = this.owner;
    const isPlain = ({ events }: Batch) => !events.split(',').some((name) => importantEvents.includes(name));
    const [dropped] = this.batches.splice(Math.max(0, this.batches.findIndex(isPlain)), 1);
    // It may lie in the stored backlog for a while, which is no reason to write that anew.
    this.backlog.delete(dropped!);
  }
}

function isBatch(value: unknown): value is Batch {
  return isRecord(value) && isText(value.events) && Array.isArray(value.params);
}
