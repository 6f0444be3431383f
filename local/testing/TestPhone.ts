import { createMemoryStorage } from '../../connector/core/storage/testing/createMemoryStorage';
import { ConnectedHandset, type Handset, type HandsetStorage, type Network } from '../host/Handset';
import type { Answer } from '../host/HostPlugin';
import { PhoneHost, type PhoneOptions } from '../host/PhoneHost';

/** Keeps what the phone tells the page, and hands it on where a real connector runs. */
class MemoryHandset extends ConnectedHandset implements Handset {
  readonly consoleLines: string[] = [];
  readonly events: [name: string, data?: unknown][] = [];
  readonly waiting = new Map<number | undefined, (answer: Answer) => void>();
  network: Network = 'online';

  constructor(readonly storage: HandsetStorage) {
    super();
  }

  override answer(method: string, code: number, text: string, callId?: number): void {
    const resolve = this.waiting.get(callId);
    if (resolve) resolve({ code, data: decode(text) });
    else super.answer(method, code, text, callId);
  }

  override sendEvent(event: string, text: string): void {
    this.events.push(text ? [event, decode(text)] : [event]);
    super.sendEvent(event, text);
  }

  setVisible(isVisible: boolean): void {
    const change = isVisible ? 'resume' : 'pause';
    this.events.push([change]);
    globalThis.connector?._platformManager?.getPlugin()?.[change]();
  }

  setNetwork(network: Network): void {
    this.network = network;
  }

  vibrate(): void {}

  findRunningVersion(): undefined {}
}

/** The phone with all its plugins, without a browser. It answers through `setTimeout`, so a fake clock must be run. */
export class TestPhone extends PhoneHost {
  declare readonly handset: MemoryHandset;

  /** Given the storage of another, it is the same phone after a kill or, by another name, its neighbour. */
  constructor({
    storage = createMemoryStorage(),
    ...options
  }: PhoneOptions & { storage?: HandsetStorage } = {}) {
    super(new MemoryHandset(storage), options);
    this.start();
  }

  /** What the page was sent, with "pause" and "resume", oldest first. */
  get events(): [name: string, data?: unknown][] {
    return this.handset.events;
  }

  /** Becomes the app that a real connector finds. */
  install(): this {
    globalThis.AndroidNative = { callNative: (method, record) => this.callNative(method, record) };
    return this;
  }

  /** Calls a method as the page would. */
  call(method: string, options: object = {}): Promise<Answer> {
    const { waiting } = this.handset;
    return new Promise((resolve) => {
      const _callId = waiting.size + 1;
      waiting.set(_callId, resolve);
      this.callNative(method, JSON.stringify({ ...options, _callId, _hasCallback: true }));
    });
  }
}

function decode(text: string): unknown {
  return text ? JSON.parse(decodeURIComponent(text)) : undefined;
}
