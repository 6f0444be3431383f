import { Controls } from '../controls';
import type { Store } from '../Store';
import type { Handset } from './Handset';
import type { Answer, HostEvents, HostMethod, HostPlugin } from './HostPlugin';
import { HostStore, listHostKeys, RecordStore } from './HostStore';
import { createPlugins, type Plugins } from './plugins';
import { Sheets } from './Sheets';
import { type Account, createAccount, createSettings, FIRST_PHONE, type PhoneSettings } from './settings';

const KEPT_CALLS = 1000;
const APP_STORE = 'app';
const CHOICES_STORE = 'choices';
const USER_ID_KEY = 'pc_quillery_user_id';
const UNKNOWN_METHOD: Answer = { code: 1, data: { error: 'unknown method' } };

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

export interface PhoneOptions {
  name?: string;
  settings?: Partial<PhoneSettings>;
}

/** A phone of this machine on which the game has run. */
export interface KnownPhone {
  name: string;
  account: Account;
  /** What the servers call its player. */
  playerId?: string;
}

/** The Android app around the page, as far as the page can tell. Tests, the panel and the console make it do things. */
export class PhoneHost {
  readonly name: string;
  readonly account: Account;
  readonly settings: PhoneSettings;
  /** The page's last calls, oldest first. */
  readonly calls: HostCall[] = [];
  readonly sheets = new Sheets();
  /** What the page has stored through the bridge. */
  readonly appStore: Store<string>;
  readonly plugins: Plugins;
  readonly controls: Controls;
  isForeground = true;
  private isVisible = true;
  private readonly storesOfApp = new Set([APP_STORE]);
  private readonly methods = new Map<string, HostMethod>();
  private readonly reactions = new Map<string, Reaction[]>();

  constructor(
    readonly handset: Handset,
    { name = FIRST_PHONE, settings }: PhoneOptions = {},
  ) {
    this.name = name;
    this.account = createAccount(name);
    this.settings = { ...createSettings(name), ...settings };
    this.appStore = new HostStore(handset, APP_STORE, name);
    this.plugins = createPlugins(this);
    this.controls = new Controls(this.plugins, new HostStore(handset, CHOICES_STORE, name));
    for (const { methods = {} } of this.listPlugins()) this.addMethods(methods);
    this.sheets.onChange(() => this.updateVisibility());
  }

  start(): void {
    for (const plugin of this.listPlugins()) plugin.onStart?.();
  }

  noticeClock(): void {
    for (const plugin of this.listPlugins()) plugin.onClockMoved?.();
  }

  // The bridge

  addMethods(methods: Record<string, HostMethod>): void {
    for (const [method, run] of Object.entries(methods)) {
      if (this.methods.has(method)) throw new Error(`Two plugins answer ${method}.`);
      this.methods.set(method, run);
    }
  }

  /** What the page sees as `AndroidNative.callNative`. */
  callNative(method: string, record: string): void {
    const { _callId, _hasOptions, _hasCallback, ...options } = JSON.parse(record) as CallMarks &
      Record<string, unknown>;
    this.calls.push({ method, options });
    if (this.calls.length > KEPT_CALLS) this.calls.shift();
    const reply = ({ code = 0, data, text = encode(data), delayMs = 0, isLost, withoutId }: Reaction) => {
      if (!_hasCallback || isLost) return;
      // Never within the call: the app runs on a thread of its own.
      setTimeout(() => this.handset.answer(method, code, text, withoutId ? undefined : _callId), delayMs);
    };
    const answer = this.takeReaction(method) ?? this.methods.get(method)?.(options) ?? UNKNOWN_METHOD;
    if (typeof answer === 'function') answer(reply);
    else reply(answer);
  }

  /** Reactions to one method are used in the order in which they were given. */
  react(method: string, ...reactions: Reaction[]): void {
    this.reactions.set(method, [...reactions]);
  }

  /** Events and answers reach the page in the order in which they were sent. */
  send<E extends keyof HostEvents>(
    event: E,
    ...[data]: HostEvents[E] extends undefined ? [] : [HostEvents[E]]
  ): void {
    const text = encode(data);
    setTimeout(() => this.handset.sendEvent(event, text), 0);
  }

  // What the owner does

  pressBack(): void {
    if (!this.sheets.pressBack()) this.send('AndroidPlatformPlugin.onBackButtonPressed');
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
    this.isForeground = isForeground;
    this.updateVisibility();
  }

  // What is kept

  /** Belongs to the phone or its account and survives a reinstalled app, unless it `endsWithApp`. */
  openStore<T>(name: string, { endsWithApp = false } = {}): Store<T> {
    if (endsWithApp) this.storesOfApp.add(name);
    return new RecordStore(new HostStore(this.handset, name, this.name));
  }

  reinstallApp(): void {
    this.forget((store) => this.storesOfApp.has(store));
  }

  /** As from the factory. Only the choices stay: they are the developer's, not the player's. */
  wipe(): void {
    this.forget((store) => store !== CHOICES_STORE);
  }

  /** With this one, once it has stored something. */
  listPhones(): KnownPhone[] {
    const names = new Set(listHostKeys(this.handset.storage).map(({ phone }) => phone));
    return [...names].sort().map((name) => ({
      name,
      account: createAccount(name),
      playerId: new HostStore(this.handset, APP_STORE, name).get(USER_ID_KEY)?.replace(/"/g, ''),
    }));
  }

  private forget(isMeant: (store: string) => boolean): void {
    const { storage } = this.handset;
    for (const { key, store, phone } of listHostKeys(storage)) {
      if (phone === this.name && isMeant(store)) storage.removeItem(key);
    }
  }

  private listPlugins(): HostPlugin[] {
    return Object.values(this.plugins);
  }

  private updateVisibility(): void {
    const isVisible = this.isForeground && !this.sheets.isCovering;
    if (isVisible === this.isVisible) return;
    this.isVisible = isVisible;
    this.handset.setVisible(isVisible);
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
