export interface Subscription {
  clear(): void;
}

type Listener = (...args: unknown[]) => void;

/** Named events, the base of every manager, plugin and service here. Subscriptions have no owner: `clear` ends them. */
export class ConnectorEventEmitter {
  bindings: Record<string, Listener[]> = {};

  on<A extends unknown[]>(event: string, listener: (...args: A) => void): Subscription {
    this.bindings[event] ??= [];
    this.bindings[event].push(listener as Listener);
    return { clear: () => this.remove(event, listener as Listener) };
  }

  once<A extends unknown[]>(event: string, listener: (...args: A) => void): Subscription {
    const subscription = this.on(event, (...args: A) => {
      subscription.clear();
      listener(...args);
    });
    return subscription;
  }

  off(event: string): void {
    delete this.bindings[event];
  }

  purge(): void {
    this.bindings = {};
  }

  trigger(event: string, ...args: unknown[]): void {
    // A copy, since a listener may end its own subscription or start new ones.
    for (const listener of [...(this.bindings[event] ?? [])]) listener(...args);
  }

  proxyEvent(target: ConnectorEventEmitter, event: string, targetEvent = event): Subscription {
    return this.on(event, (...args: unknown[]) => target.trigger(targetEvent, ...args));
  }

  private remove(event: string, listener: Listener): void {
    const listeners = this.bindings[event];
    const index = listeners?.indexOf(listener) ?? -1;
    if (index >= 0) listeners!.splice(index, 1);
  }
}
