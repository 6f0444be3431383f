import { addCleaner } from './cleaners';

export type Listener = (...args: never[]) => void;

/** The name of each event, with the arguments that it carries. */
export type EventMap<Events> = { [Name in keyof Events]: unknown[] };

export type NoEvents = Record<never, never>;

export interface Subscription {
  clear(): void;
}

/**
 * Named events. Whoever subscribes gives itself as the owner, so that the subscription ends with it:
 * `wallet.on('changeHard', () => this.showCoins(), this)`.
 *
 * Every emitter declares its events: `class Offer extends EventEmitter<{ stageChanged: [stage: number] }>`.
 */
export class EventEmitter<Events extends EventMap<Events> = Record<string, unknown[]>> {
  bindings: Record<string, Listener[]> = {};
  /** Hears every event first. */
  proxyBus?: EventEmitter;

  on<Name extends keyof Events & string>(
    event: Name,
    listener: (...args: Events[Name]) => void,
    owner?: object,
  ): Subscription {
    this.bindings[event] ??= [];
    this.bindings[event].push(listener as unknown as Listener);
    const subscription = { clear: () => this.unsubscribe(event, listener as unknown as Listener) };
    addCleaner(owner, subscription.clear);
    return subscription;
  }

  once<Name extends keyof Events & string>(
    event: Name,
    listener: (...args: Events[Name]) => void,
    owner?: object,
  ): Subscription {
    const subscription = this.on(
      event,
      (...args) => {
        subscription.clear();
        listener.apply(this, args);
      },
      owner,
    );
    return subscription;
  }

  off(event: keyof Events & string): void {
    delete this.bindings[event];
  }

  purge(): void {
    this.bindings = {};
  }

  trigger<Name extends keyof Events & string>(event: Name, ...args: Events[Name]): void {
    this.proxyBus?.trigger(event, ...args);
    const listeners = this.bindings[event];
    if (!listeners) return;
    // A copy, since a listener may end its own subscription or start new ones.
    for (const listener of listeners.slice()) (listener as (...args: unknown[]) => void)(...args);
  }

  setProxy(emitter: EventEmitter): void {
    this.proxyBus = emitter;
  }

  private unsubscribe(event: string, listener: Listener): void {
    const listeners = this.bindings[event];
    const index = listeners?.indexOf(listener) ?? -1;
    if (index < 0) return;
    listeners!.splice(index, 1);
    if (!listeners!.length) delete this.bindings[event];
  }
}
