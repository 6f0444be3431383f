import type { FlushRecord } from '#connector';
import { whenAllInitialized } from '../../core/initialized';
import { readAs, shape } from '../../core/shapes';
import { vandrel } from '../../vandrel';
import { TYPES } from '../store/storageKeys';
import {
  AbtestDayReporter,
  AbtestFlushReporter,
  AbtestStartSessionReporter,
  LocalPushesReporter,
  SettingsReporter,
} from './playSessionReporters';

type Parameters = Record<string, unknown>;

const COUNTERS = shape.table(shape.unknown());

/** What has been counted and logged today. A new day of play begins with an empty record. */
export class PlaySession {
  static readonly FlushListeners = [AbtestFlushReporter];
  static readonly StartSessionListeners = [AbtestStartSessionReporter];
  static readonly StartDayListeners = [SettingsReporter, AbtestDayReporter, LocalPushesReporter];
  static readonly ActiveTimeListeners: (() => void)[] = [];

  data: Record<string, unknown> = {};

  constructor() {
    this.load();
    const { metrics } = connector;
    metrics.on('flush', (record?: FlushRecord) => this.onFlush(record));
    metrics.on('startSession', () => this.onStartSession());
    metrics.on('startDay', () => this.onStartDay());
    metrics.on('updateTimeIncrement', () => this.onActiveTimeIncrement());
  }

  load(): void {
    this.data = vandrel.dataLoader.read(TYPES.PLAY_SESSION, COUNTERS);
  }

  save(): void {
    vandrel.dataLoader.save(TYPES.PLAY_SESSION, this.data);
  }

  getInfo(): Record<string, unknown> {
    return this.data;
  }

  updateInfo(data?: unknown): void {
    this.data = readAs(COUNTERS, data);
    this.save();
  }

  get<T = unknown>(name: string): T | undefined {
    return this.data[name] as T | undefined;
  }

  /** With a sub-name, one value of several that stand under the name. */
  set(name: string, value: unknown, subName?: string): void {
    if (subName === undefined) this.data[name] = value;
    else this.data[name] = { ...this.get<object>(name), [subName]: value };
    this.save();
  }

  inc(name: string, amount = 1, subName?: string): void {
    const counter = subName === undefined ? this.data[name] : this.get<Parameters>(name)?.[subName];
    this.set(name, ((counter as number) || 0) + amount, subName);
  }

  logEvent(name: string, parameters?: Parameters): void {
    vandrel.metrics.logEvent(name, withDay(parameters));
  }

  logAbtestEvent(name: string, parameters?: Parameters): void {
    vandrel.abExperiments.allLogEvent(name, withDay(parameters));
  }

  /** Once a day. Events that exclude each other share a `key`. */
  logEventOnce(name: string, parameters?: Parameters): void {
    this.onceToday(name, parameters, () => this.logEvent(name, parameters));
  }

  logAbtestEventOnce(name: string, parameters?: Parameters): void {
    this.onceToday(name, parameters, () => this.logAbtestEvent(name, parameters));
  }

  /** For averages: the value, and the number of players that have one today. */
  logAvg(name: string, parameters?: Parameters): void {
    this.logEventOnce(`${name}_dau`, { ...parameters, value: 1 });
    this.logEvent(name, parameters);
  }

  /** Logs in which of the ranges the value lies; each bound belongs to the range below it. */
  logDistribution(name: string, value: number, bounds: readonly number[]): void {
    this.logEvent(`${name}-${bounds.filter((bound) => bound < value).length}`);
  }

  onFlush(record: FlushRecord = {}): void {
    for (const report of PlaySession.FlushListeners) report(record);
  }

  onStartSession(): void {
    for (const report of PlaySession.StartSessionListeners) report();
  }

  onStartDay(): void {
    this.updateInfo();
    for (const report of PlaySession.StartDayListeners) report();
  }

  onActiveTimeIncrement(): void {
    for (const report of PlaySession.ActiveTimeListeners) report();
  }

  private onceToday(name: string, parameters: Parameters | undefined, log: () => void): void {
    whenAllInitialized(() => {
      const mark = (parameters?.key as string) ?? name;
      if (this.data[mark]) return;
      log();
      this.set(mark, true);
    });
  }
}

function withDay(parameters?: Parameters): Parameters {
  return { ...parameters, event: parameters?.event ?? connector._metrics.getDayStart() };
}
