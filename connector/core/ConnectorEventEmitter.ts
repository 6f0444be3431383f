export interface Subscription {
  clear(): void;
}

/** The name of each event, with the arguments that it carries. */
export type EventMap<Events> = { [Name in keyof Events]: unknown[] };

/** Any emitter or facade that has at least these events: the type of a list of several services. */
export interface Subscribable<Events extends EventMap<Events>> {
  readonly eventTypes?: Events;
  on<Name extends keyof Events & string>(
    event: Name,
    listener: (...args: Events[Name]) => void,
  ): Subscription;
}

type Listener = (...args: unknown[]) => void;

/** Named events, the base of every manager, plugin and service here. Subscriptions have no owner: `clear` ends them. */
export class ConnectorEventEmitter<Events extends EventMap<Events> = Record<string, unknown[]>> {
  /** Never set: it tells the compiler which events a facade passes on, where it sees no more than `on`. */
  declare readonly eventTypes?: Events;
  bindings: Record<string, Listener[]> = {};

  on<Name extends keyof Events & string>(
    event: Name,
    listener: (...args: Events[Name]) => void,
  ): Subscription {
    this.bindings[event] ??= [];
    this.bindings[event].push(listener as Listener);
    return { clear: () => this.remove(event, listener as Listener) };
  }

  once<Name extends keyof Events & string>(
    event: Name,
    listener: (...args: Events[Name]) => void,
  ): Subscription {
    const subscription = this.on(event, (...args) => {
      subscription.clear();
      listener(...args);
    });
    return subscription;
  }

  off(event: keyof Events & string): void {
    delete this.bindings[event];
  }

  purge(): void {
    this.bindings = {};
  }

  trigger<Name extends keyof Events & string>(event: Name, ...args: Events[Name]): void {
    // A copy, since a listener may end its own subscription or start new ones.
    for (const listener of [...(this.bindings[event] ?? [])]) listener(...args);
  }

  proxyEvent<Name extends keyof Events & string, TargetName extends string = Name>(
    target: { readonly eventTypes?: Record<NoInfer<TargetName>, unknown[]> },
    event: Name,
    targetEvent = event as string as TargetName,
  ): Subscription {
    return this.on(event, (...args) => (target as ConnectorEventEmitter).trigger(targetEvent, ...args));
  }

  private remove(event: string, listener: Listener): void {
    const listeners = this.bindings[event];
    const index = listeners?.indexOf(listener) ?? -1;
    if (index >= 0) listeners!.splice(index, 1);
  }
}
