/** What is told about the player. */

type Callback = () => void;
type Fields = Record<string, unknown>;

export class MetricsLogger {
  load(): void {}
  logEvent(_name: string, _fields?: Fields): void {}
  sendEvents(): void {}
  sendEventsNow(): void {}
  setPayer(_bracket: string): void {}
  getBaseParameters(): Fields {
    return {};
  }
}

export class KpiLogger {
  logPurchase(_dollars: number): void {}
  logAdRevenue(_dollars: number): void {}
  logEvent(_name: string, _fields?: Fields): void {}
}

export class Scoring {
  start(): void {}
}

export class ABExperiments {
  initialize(callback: Callback): void {
    callback();
  }
  updateGroups(): void {}
  whenGroupsUpdated(callback: Callback): void {
    callback();
  }
  getAB(_id: string): { getGroup(): string | undefined } | undefined {
    return undefined;
  }
  allLogEvent(_name: string, _fields?: Fields): void {}
}

export class PlayInTwoTabs {
  isSessionAlive(): boolean {
    return true;
  }
}

export class ConsoleStream {
  sendLoadingTime(_text: string): void {}
}

export class UserIdsHistory {
  add(_id?: string): void {}
}

export class PersonalBest {}

export class FraudDetector {}

export interface MetricsToCome {
  ConsoleStream?: {
    /** Nothing when a value is too big to be written down, such as a node. */
    serialize(values: readonly unknown[]): string | undefined;
    sendMessages(channel: string, text?: string): void;
  };
}
