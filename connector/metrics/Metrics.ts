import { ConnectorEventEmitter, type Subscription } from '../core/ConnectorEventEmitter';

export type MetricParameters = Record<string, unknown>;

/** Stands in until metrics are built: no event leaves the page, and no day or session begins. */
export class Metrics {
  private readonly bus = new ConnectorEventEmitter();

  load(_isNewUser: boolean): void {}

  start(): void {}

  setBaseParameters(_parameters: MetricParameters): void {}

  logEvent(_name: string, _parameters?: MetricParameters): void {}

  registerInput(): void {}

  getDaysSinceRegistration(_time?: number): number {
    return 0;
  }

  getDayStart(_time?: number): number {
    return 0;
  }

  setVisited(_time: number): void {}

  setRegistered(_time: number): void {}

  setChannel(_channel: string): void {}

  on<A extends unknown[]>(event: string, listener: (...args: A) => void): Subscription {
    return this.bus.on(event, listener);
  }
}
