import { type Account, createMethods, type HostMethods, type PhoneSettings } from './methods';

const KEPT_CALLS = 1000;

export interface Answer {
  /** 0 for success, the default. */
  code?: number;
  data?: unknown;
}

/** How the phone answers one method from now on, in place of what it would do by itself. */
export interface Reaction extends Answer {
  delayMs?: number;
  /** The answer never comes. */
  isLost?: boolean;
  /** Sent as it is, for data that the page cannot read. */
  text?: string;
  /** As an old host, which doesn't say which call it answers. */
  withoutId?: boolean;
  /** How many calls are answered like this; all of them when absent. */
  times?: number;
}

export interface HostCall {
  method: string;
  options: Record<string, unknown>;
}

interface CallMarks {
  _callId: number;
  _hasOptions: boolean;
  _hasCallback: boolean;
}

/** Events that the app sends to the page, with their data. */
export interface HostEvents {
  'AndroidPlatformPlugin.onUpdateSafePadding': { safePadding: PhoneSettings['safePadding'] };
  'AndroidPlatformPlugin.onBackButtonPressed': undefined;
  'AndroidPlatformPlugin.onAttributionChanged': { attribution: Record<string, unknown> };
  'LocalPushes.clickEvent': { code: string };
}

/** The Android app around the page, as far as the page can tell. Tests and the console make it do things. */
export class PhoneHost {
  /** The page's last calls, oldest first. */
  readonly calls: HostCall[] = [];
  readonly settings: PhoneSettings;
  private readonly methods: HostMethods;
  private readonly reactions = new Map<string, Reaction[]>();

  constructor(settings: PhoneSettings, account?: Account) {
    this.settings = settings;
    this.methods = createMethods(this, account);
  }

  /** What the page sees as `AndroidNative.callNative`. */
  callNative(method: string, record: string): void {
    const { _callId, _hasOptions, _hasCallback, ...options } = JSON.parse(record) as CallMarks &
      Record<string, unknown>;
    this.calls.push({ method, options });
    if (this.calls.length > KEPT_CALLS) this.calls.shift();
    const reaction = this.takeReaction(method);
    const answer = reaction ??
      this.methods[method]?.(options) ?? { code: 1, data: { error: 'unknown method' } };
    if (!_hasCallback || reaction?.isLost) return;
    // Never within the call: the app runs on a thread of its own.
    setTimeout(() => this.answer(method, answer, _callId), reaction?.delayMs ?? 0);
  }

  /** Reactions to one method are used in the order in which they were given. */
  react(method: string, ...reactions: Reaction[]): void {
    this.reactions.set(method, [...reactions]);
  }

  send<E extends keyof HostEvents>(
    event: E,
    ...[data]: HostEvents[E] extends undefined ? [] : [HostEvents[E]]
  ): void {
    // Lost while the page is still loading, as on a phone.
    setTimeout(() => globalThis.connector?.onNativeEvent(event, encode(data)), 0);
  }

  pressBack(): void {
    this.send('AndroidPlatformPlugin.onBackButtonPressed');
  }

  setSafePadding(safePadding: PhoneSettings['safePadding']): void {
    this.settings.safePadding = safePadding;
    this.send('AndroidPlatformPlugin.onUpdateSafePadding', { safePadding });
  }

  setAttribution(attribution: Record<string, unknown>): void {
    this.settings.attribution = attribution;
    this.send('AndroidPlatformPlugin.onAttributionChanged', { attribution });
  }

  /** The player looks at another app, or comes back. */
  setForeground(isForeground: boolean): void {
    Object.defineProperty(document, 'hidden', { configurable: true, get: () => !isForeground });
    const visibilityState = isForeground ? 'visible' : 'hidden';
    Object.defineProperty(document, 'visibilityState', { configurable: true, get: () => visibilityState });
    document.dispatchEvent(new Event('visibilitychange', { bubbles: true }));
  }

  private answer(method: string, answer: Reaction, callId: number): void {
    const plugin = globalThis.connector._platformManager.getPlugin()!;
    const text = answer.text ?? encode(answer.data);
    plugin.callCallback(method, answer.code ?? 0, text, answer.withoutId ? undefined : callId);
  }

  private takeReaction(method: string): Reaction | undefined {
    const waiting = this.reactions.get(method);
    const reaction = waiting?.[0];
    if (!reaction?.times) return reaction;
    // A copy, since the caller may use its record again.
    if (reaction.times === 1) waiting!.shift();
    else waiting![0] = { ...reaction, times: reaction.times - 1 };
    return reaction;
  }
}

/** The page decodes every text before it parses it: a "%" in plain JSON would be damaged or refused. */
function encode(data: unknown): string {
  return data === undefined ? '' : encodeURIComponent(JSON.stringify(data));
}
