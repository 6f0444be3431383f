/*
 * Turns one value into metric events, a group for each window that is still open at the player's
 * age in days. A window can report a reached value once and feed a running total. The once-only
 * names are kept in a table that is saved at each new name, so later starts skip them too.
 * Everything goes out through one function that adds the registration and the channel.
 */
import { connector } from '../core/connector';
import { SimpleDataLoader } from '../core/storage/SimpleDataLoader';
import { isRecord } from '../core/utils/values';
import type { PredictionWindow } from './events';

/** Adds up what a player brings in their first days, from which their later worth is foretold. */
export class PredictionManager {
  /** The once-only events that have been logged. */
  readonly events: Record<string, unknown>;
  disabled = false;

  constructor() {
    const { dataLoader } = connector;
    const { MULTIPLE_PREDICTIONS_INFO, MULTIPLE_CONVERSIONS_INFO } = SimpleDataLoader.TYPES;
    const record =
      dataLoader.read(MULTIPLE_PREDICTIONS_INFO, isRecord) ??
      dataLoader.read(MULTIPLE_CONVERSIONS_INFO, isRecord);
    // The oldest records are the bare table.
    this.events = isRecord(record?.events) ? record.events : (record ?? {});
  }

  processPrediction(windows: PredictionWindow | readonly PredictionWindow[], value: number): void {
    if (this.disabled) return;
    const day = connector._metrics.getDaysSinceRegistration();
    for (const { name, conversion_window: days, reach, accumulate } of [windows].flat()) {
      // The length is exclusive: a window of 3 still takes day 2 and skips day 3.
      if (day >= days) continue;
      if (reach?.includes(value)) this.logOnce(`d${days}r_${name}_${value}`);
      if (!accumulate) continue;
      // Marks the first value in this window, while the name below goes out for every value.
      this.logOnce(`d${days}a_${name}#`);
      log(`d${days}a_${name}`, accumulate === 'count' ? 1 : value);
    }
  }

  logDay1Dau(): void {
    if (!this.disabled) log('d1_dau', 1);
  }

  disable(): void {
    this.disabled = true;
  }

  private logOnce(name: string): void {
    if (this.events[name]) return;
    this.events[name] = 1;
    connector.dataLoader.save(SimpleDataLoader.TYPES.MULTIPLE_PREDICTIONS_INFO, { events: this.events });
    log(name, 1);
  }
}

function log(name: string, value: number): void {
  const { registered, channel } = connector._metrics;
  connector.metrics.logEvent(name, { event: registered, channel, value, conversion: true });
}
