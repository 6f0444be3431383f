import { ConnectorEventEmitter, type Subscription } from '../core/ConnectorEventEmitter';

export type MetricParameters = Record<string, unknown>;

export interface FlushRecord {
  sessionStart?: number;
  session?: number;
  dayStart?: number;
  activeTime?: number;
}

export interface MetricsEvents {
  startSession: [];
  startDay: [];
  updateVisited: [time: number];
  updateTimeIncrement: [];
  flush: [record?: FlushRecord];
}

/** Stands in until metrics are built: no event leaves the page, and no day or session begins. */
export class Metrics {
  private readonly bus = new ConnectorEventEmitter<MetricsEvents>();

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

  on<Name extends keyof MetricsEvents>(
    event: Name,
    listener: (...args: MetricsEvents[Name]) => void,
  ): Subscription {
    return this.bus.on(event, listener);
  }
}
