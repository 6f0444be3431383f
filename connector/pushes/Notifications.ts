import { ConnectorEventEmitter } from '../core/ConnectorEventEmitter';
import { connector } from '../core/connector';
import { CODE_SUCCEED, SOURCES } from '../core/constants';
import type { StreamEvents } from '../core/plugins/events';
import { SimpleDataLoader } from '../core/storage/SimpleDataLoader';
import { isRecord, parseInterval } from '../core/utils/values';
import type { BaseSender, PermissionOptions, Push } from './BaseSender';
import { FakeSender } from './FakeSender';
import { WebViewSender } from './WebViewSender';

export type { Push };

interface SenderClass {
  new (): BaseSender;
  isApplicable(): boolean;
}

/** Where the device itself delivers a push. */
const CLIENT_SOURCES = [
  SOURCES.RUSTORE,
  SOURCES.AMAZON,
  SOURCES.ANDROID,
  SOURCES.DIGITAL,
  SOURCES.IOS,
  SOURCES.MACOS,
  SOURCES.MSSTART,
  SOURCES.MICROSOFT,
  SOURCES.PCSTORE,
  SOURCES.MSIX,
];

interface Plan {
  /** Epoch milliseconds at which it is due. */
  when: number;
  push: Push;
}

export interface NotificationsEvents extends Pick<StreamEvents, 'stream:logs' | 'stream:error'> {
  pushClicked: [code: string];
  /** Found out afterwards, when a push is cancelled whose time has passed. */
  pushSent: [push: Push];
}

/** Plans the messages that call the player back, once the player allows them, and remembers what it has planned. */
export class Notifications extends ConnectorEventEmitter<NotificationsEvents> {
  /** The first that is applicable serves. Other platforms put theirs in front. */
  static readonly SENDERS: SenderClass[] = [WebViewSender, FakeSender];
  /** A plan is not moved by less. */
  static readonly ONE_MINUTE = '1 minute';
  /** A push due sooner would find the player still in the game. */
  static TIMEOUT_THRESHOLD = '3 minutes';
  /** Between two questions to the player. */
  static readonly REQUEST_INTERVAL = '7 days';

  initialized = false;
  readonly onInitCallbacks: (() => void)[] = [];
  sender?: BaseSender;
  /** Milliseconds. */
  maxTimeout = 0;
  permitted = false;
  /** Epoch milliseconds of the last question to the player. */
  requestTime = 0;
  readonly plannedPushes = new Map<number, Plan>();
  /** Sends that wait for the permission; not stored. */
  readonly queue = new Map<number, { timeout: number; push: Push }>();

  initialize(): void {
    this.initialized = true;
    const Sender = Notifications.SENDERS.find((candidate) => candidate.isApplicable());
    this.sender = Sender && new Sender();
    if (this.sender) this.maxTimeout = parseInterval(`${this.sender.config.maxTimeout + 1} days`);
    if (connector.config.debugMode) Notifications.TIMEOUT_THRESHOLD = '10 seconds';
    this.load();
    connector.platform.subscribeNative('LocalPushes', (event, data) => {
      console.log(`LocalPushes.onNativeEvent - ${event}`);
      if (event === 'clickEvent') this.trigger('pushClicked', data?.code);
    });
    for (const run of this.onInitCallbacks.splice(0)) run();
  }

  askPermission(callback: () => void): void {
    if (!this.initialized) {
      this.onInitCallbacks.push(() => this.askPermission(callback));
      return;
    }
    if (!this.sender) {
      callback();
      return;
    }
    const options: PermissionOptions = {};
    // Either way: a request on a clock that was ahead of time holds nothing back.
    if (Math.abs(Date.now() - this.requestTime) > parseInterval(Notifications.REQUEST_INTERVAL)) {
      this.requestTime = Date.now();
      this.save();
      options.withRequest = true;
    }
    this.sender.askPermissions(options, (code, isPermitted) => {
      if (code === CODE_SUCCEED) this.setPermitted(isPermitted);
      if (this.permitted) this.processQueue();
      callback();
    });
  }

  isPermitted(): boolean {
    return this.permitted;
  }

  setPermitted(isPermitted: boolean): void {
    if (isPermitted === this.permitted) return;
    this.permitted = isPermitted;
    this.save();
  }

  processQueue(): void {
    const waiting = [...this.queue.values()];
    this.queue.clear();
    for (const { push, timeout } of waiting) this.send(push, timeout);
  }

  send(push: Push, delayMs = 0): void {
    if (!this.sender?.accepts(push)) return;
    if (!this.permitted) {
      this.queue.set(push.id, { timeout: delayMs, push });
      return;
    }
    const planned = this.plannedPushes.get(push.id)?.when ?? 0;
    const when = delayMs ? Date.now() + delayMs : 0;
    const isSame = Math.abs(planned - when) < parseInterval(Notifications.ONE_MINUTE);
    if (isSame || delayMs >= this.maxTimeout) return;

    if (delayMs < parseInterval(Notifications.TIMEOUT_THRESHOLD)) this.cancel(push.id);
    else if (this.sender.send(push, delayMs)) {
      this.plannedPushes.set(push.id, { when, push });
      this.save();
    }
  }

  cancel(id: number): void {
    this.queue.delete(id);
    const plan = this.plannedPushes.get(id);
    if (!plan || !this.sender) return;
    if (plan.when > Date.now()) this.sender.cancel(plan.push);
    else if (plan.when) this.trigger('pushSent', plan.push);
    this.plannedPushes.delete(id);
    this.save();
  }

  cancelAll(): void {
    for (const id of [...this.plannedPushes.keys()]) this.cancel(id);
  }

  isClientSender(): boolean {
    return connector.platform.oneOf(CLIENT_SOURCES);
  }

  private load(): void {
    const { permitted, requestTime, ...plans } =
      connector.dataLoader.read(SimpleDataLoader.TYPES.PUSHES, isRecord) ?? {};
    this.permitted = permitted === true;
    this.requestTime = Number(requestTime) || 0;
    for (const [id, plan] of Object.entries(plans)) {
      if (!isRecord(plan) || !isRecord(plan.push)) continue;
      const push = { ...plan.push, id: Number(id), code: String(plan.push.code) };
      this.plannedPushes.set(push.id, { when: Number(plan.when) || 0, push });
    }
  }

  private save(): void {
    const { permitted, requestTime, plannedPushes } = this;
    connector.dataLoader.save(SimpleDataLoader.TYPES.PUSHES, {
      ...Object.fromEntries(plannedPushes),
      permitted,
      requestTime,
    });
  }
}
