import { EVENTS } from '../../metrics/events';
import { connector } from '../connector';
import { CODE_FAILED, SOURCES } from '../constants';
import { BasePlugin, type PluginOptions } from '../plugins/BasePlugin';
import type { PluginEvents } from '../plugins/events';
import { throwAsync } from '../utils/throwAsync';
import type { PlatformEvents } from './PlatformEvents';
import { describeSafely } from './secrets';

// biome-ignore lint/suspicious/noExplicitAny: each host method has a record of its own, which its caller checks
export type NativeData = any;
export type NativeCallback = (code: number, data: NativeData) => void;
export type NativeListener = (event: string, data: NativeData) => void;

interface PendingCall {
  method: string;
  callback: NativeCallback;
}

/** Hosts that send their data as URI-encoded JSON. */
const NATIVE_SOURCES = [
  SOURCES.RUSTORE,
  SOURCES.ONESTORE,
  SOURCES.AMAZON,
  SOURCES.ANDROID,
  SOURCES.GPG,
  SOURCES.DIGITAL,
  SOURCES.EPICGAMES,
  SOURCES.IOS,
  SOURCES.MACOS,
  SOURCES.MICROSOFT,
  SOURCES.PCSTORE,
  SOURCES.MSIX,
];

/** Its answers and calls hold the player's complete save. */
const STORAGE_CHANNEL = 'LocalStoragePlugin.';
const MAX_LOGGED_CHARS = 500;

/** Talks to the app around the page: calls with answers, and events by channel. */
export class NativeBridge extends BasePlugin<PluginEvents & PlatformEvents> {
  /** The last call's id. It starts at the clock, so that an answer from before a reload meets no new call. */
  callSeq = Date.now();
  readonly callbacks = new Map<number, PendingCall>();
  readonly nativeEventListeners: Record<string, NativeListener> = {};
  /** Methods whose exception has been reported. The report of one asks the host again, which may throw once more. */
  private readonly broken = new Set<string>();
  /** Methods with an answer that no call waited for. */
  private readonly dropped = new Set<string>();

  constructor(pluginName: string, options?: PluginOptions) {
    super('platform', pluginName, options);
  }

  /** URI-decodes what a host sends; a text that was not encoded stays as it is. */
  static DecodeWebViewData<T extends string | undefined>(text: T): T {
    if (!text) return text;
    try {
      return decodeURIComponent(text) as T;
    } catch {
      return text;
    }
  }

  /**
   * Calls a method of the host. An answer also ends all older open calls of the same method without their call-backs,
   * so never have two open when you need both answers. False when the method has thrown: its call-back hears of a
   * failure, but no event follows.
   */
  callNative(method: string, callback?: NativeCallback): boolean;
  callNative(method: string, options: object | undefined, callback?: NativeCallback): boolean;
  callNative(method: string, options?: object | NativeCallback, callback?: NativeCallback): boolean {
    const isCallback = !callback && typeof options === 'function';
    const waiting = isCallback ? (options as NativeCallback) : callback;
    const given = isCallback ? undefined : options;
    const id = ++this.callSeq;
    if (waiting) this.callbacks.set(id, { method, callback: waiting });
    const record = {
      ...given,
      _callId: id,
      _hasOptions: Boolean(given),
      _hasCallback: Boolean(waiting),
    };
    try {
      this._callNative(method, record);
      return true;
    } catch (error) {
      // A write that the store refuses is its caller's business: the player is told "Can't save".
      if (!waiting && method.startsWith(STORAGE_CHANNEL)) throw error;
      this.reportBroken(method, error);
      if (waiting) setTimeout(() => this.callCallback(method, CODE_FAILED, '', id), 0);
      return false;
    }
  }

  /** Hook: hands the call to the host, if there is one. */
  _callNative(_method: string, _record: object): void {}

  /** The host's way to answer. */
  callCallback(method: string, code: number, data?: string, callId?: number | string): void {
    let result = code;
    let answer: NativeData = {};
    try {
      answer = this.parseData(data) ?? answer;
    } catch {
      // Start-up itself waits for answers: one that nobody can read has to end the call like a failure. It is no page
      // error, since the report of one asks the host again.
      result = CODE_FAILED;
      console.error(`Platform.callCallback ${method} unreadable answer (${data?.length} chars)`);
    }
    log(`Platform.callCallback ${method} - ${result}`, method, data, answer);

    const pending = this.listCalls(method);
    const id = Number(callId) || Math.max(...pending);
    const call = this.callbacks.get(id);
    if (call?.method !== method) {
      console.warn(`Platform.callCallback ${method}: no open call fits this answer, whose id is ${callId}`);
      if (this.dropped.has(method)) return;
      // Once: the event is stored by a call too, and an app that answers every call would answer that one for ever.
      this.dropped.add(method);
      connector.metrics.logEvent(EVENTS.STATS.NATIVE_CALLBACK_DROPPED, { itemId: method });
      return;
    }
    for (const older of pending) if (older <= id) this.callbacks.delete(older);
    call.callback(result, answer);
  }

  /** The host's way to tell of an event: a channel, a point and the event's name. */
  nativeEvent(name: string, data?: string): void {
    const content = this.parseData(data) ?? data;
    log(`Platform.nativeEvent ${name}`, name, data, content);
    const [channel, event] = name.split('.') as [string, string];
    this.nativeEventListeners[channel]?.(event, content);
  }

  /** The ids of the open calls of a method. */
  listCalls(method: string): number[] {
    return [...this.callbacks].filter(([, call]) => call.method === method).map(([id]) => id);
  }

  /** An exception of the app's own code reaches the page, though the page has done nothing wrong. */
  private reportBroken(method: string, error: unknown): void {
    if (this.broken.has(method)) return;
    this.broken.add(method);
    throwAsync(`Platform.callNative ${method} threw`, error);
  }

  /** Nothing for empty data. */
  private parseData(data: string | undefined): NativeData {
    if (!this.oneOf(NATIVE_SOURCES)) return data;
    const text = NativeBridge.DecodeWebViewData(data);
    return text ? JSON.parse(text) : undefined;
  }
}

/** These lines can reach the server log, so they hold no secret and no save. */
function log(line: string, method: string, data: string | undefined, content: unknown): void {
  const size = `${data?.length ?? 0} chars`;
  const isShown = !method.startsWith(STORAGE_CHANNEL);
  console.log(
    isShown
      ? `${line} - ${size} - ${describeSafely(content).slice(0, MAX_LOGGED_CHARS)}`
      : `${line} - ${size}`,
  );
}
