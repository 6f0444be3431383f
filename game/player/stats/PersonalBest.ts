import { throwAsync } from '../../core/errors';
import { shape } from '../../core/shapes';
import { vandrel } from '../../vandrel';
import { changeOwnerOfRecord } from '../store/changeOwnerOfRecord';
import { TYPES } from '../store/storageKeys';

/** The points of one day. */
export interface DayBucket {
  /** Whole days since the epoch. */
  event: number;
  value: number;
  /** How often points were added; absent in records of older releases. */
  count?: number;
}

/** By metric, then by game type or "default". */
type Defaults = Record<string, Record<string, number>>;

const RECORD = shape.table(
  shape.list(shape.record({ event: shape.number(0), value: shape.unknown(), count: shape.count() })),
);
const ACTIVE_TIME = 'active_time';
/** An older release has added this to some values. */
const STRAY_AMOUNT = 49293408312494000;
const MINUTE_SPEED_BOUNDS = [0.2, 0.4, 0.6, 0.8, 1];

/** What the player has scored on each of the last days, and their pace: the bots of competitions keep to it. */
export class PersonalBest {
  /** Days that are kept. */
  static readonly PERIOD = 30;
  static readonly MS_IN_DAY = 86400000;
  static readonly DEFAULT_STEP: Defaults = {
    kingscup: { board: 1 },
    spacerace: { default: 1 },
    royal_league: { default: 5 },
  };
  static readonly DEFAULT_PER_DAY_SPEED: Defaults = {
    kingscup: { board: 60 },
    spacerace: { default: 100 },
    lightning: { default: 10 },
    royal_league: { default: 30 },
  };
  static readonly DEFAULT_PER_MINUTE_SPEED: Defaults = { lightning: { board: 2 }, spacerace: {} };

  private data: Record<string, DayBucket[]> = {};

  constructor() {
    this.load();
    connector.metrics.on('updateTimeIncrement', () => this.onActiveTimeIncrement());
    connector.metrics.on('startDay', () => this.onStartDay());
    vandrel.eventBus.on('userChanged', (ids) => {
      changeOwnerOfRecord(TYPES.PERSONAL_BEST, ids);
      this.load();
    });
  }

  load(): void {
    this.data = {};
    for (const [metric, buckets] of Object.entries(vandrel.dataLoader.read(TYPES.PERSONAL_BEST, RECORD))) {
      this.data[metric] = buckets.map((bucket) => {
        const value = Number.parseInt(String(bucket.value), 10) || 0;
        return { ...bucket, value: value > STRAY_AMOUNT ? value - STRAY_AMOUNT : value };
      });
    }
  }

  getData(): Record<string, DayBucket[]> {
    return this.data;
  }

  save(): void {
    vandrel.dataLoader.save(TYPES.PERSONAL_BEST, this.data);
  }

  addPoint(metric: string, given: number): void {
    let value = given;
    if (typeof given !== 'number' || Number.isNaN(given)) {
      throwAsync(`personal best value is not a number ${typeof given} ${given}`);
      value = Number.parseInt(String(given), 10);
      if (Number.isNaN(value)) return;
    }
    const today = getToday();
    this.data[metric] ??= [];
    const bucket = this.data[metric].find(({ event }) => event === today);
    if (bucket) {
      bucket.value += value;
      bucket.count = (bucket.count ?? 0) + 1;
    } else this.data[metric].push({ event: today, value, count: 1 });
    this.save();
  }

  onActiveTimeIncrement(): void {
    this.addPoint(ACTIVE_TIME, 1);
  }

  onStartDay(): void {
    const today = getToday();
    for (const [metric, buckets] of Object.entries(this.data)) {
      // A day that is still to come was written by a clock that was ahead, and would stretch the days between.
      const kept = buckets.filter(({ event }) => event <= today && today - event < PersonalBest.PERIOD);
      if (kept.length) this.data[metric] = kept;
      else delete this.data[metric];
    }
    this.save();
    for (const metric of Object.keys(this.data)) if (metric !== ACTIVE_TIME) this.report(metric);
  }

  report(metric: string): void {
    const { playSession } = vandrel;
    const perMinute = this.getPerMinutesSpeed(metric);
    playSession.logAvg(`${metric}_day`, { value: this.getPerDaySpeed(metric) });
    playSession.logAvg(`${metric}_minute`, { value: perMinute });
    playSession.logDistribution(`${metric}_minute`, perMinute, MINUTE_SPEED_BOUNDS);
    playSession.logAvg(`${metric}_avg_step`, { value: this.getAvgStep(metric) });
  }

  /** Days without play count too, if they lie between two with it. */
  getPerDaySpeed(metric: string): number {
    const days = (this.data[ACTIVE_TIME] ?? []).map(({ event }) => event);
    return days.length ? sum(this.data[metric], 'value') / (Math.max(...days) - Math.min(...days) + 1) : 0;
  }

  getPerMinutesSpeed(metric: string): number {
    const minutes = sum(this.data[ACTIVE_TIME], 'value');
    return minutes ? sum(this.data[metric], 'value') / minutes : 0;
  }

  getAvgStep(metric: string): number {
    const counted = this.data[metric]?.filter(({ count }) => count);
    return counted?.length ? Math.round(sum(counted, 'value') / sum(counted, 'count')) : 0;
  }

  getDefaultAvgStep(metric: string): number | undefined {
    const steps = PersonalBest.DEFAULT_STEP[metric];
    return steps?.[vandrel.config.type] ?? steps?.default;
  }

  getDefaultPerDaySpeed(metric: string): number | undefined {
    return findSpeed(PersonalBest.DEFAULT_PER_DAY_SPEED, 'day', metric);
  }

  getDefaultPerMinuteSpeed(metric: string): number | undefined {
    return findSpeed(PersonalBest.DEFAULT_PER_MINUTE_SPEED, 'minute', metric);
  }
}

function getToday(): number {
  return Math.floor(Date.now() / PersonalBest.MS_IN_DAY);
}

function sum(buckets: DayBucket[] | undefined, field: 'value' | 'count'): number {
  return buckets?.reduce((total, bucket) => total + (bucket[field] ?? 0), 0) ?? 0;
}

function findSpeed(table: Defaults, unit: string, metric: string): number | undefined {
  const { type } = vandrel.config;
  const speeds = table[metric];
  if (speeds?.[type] !== undefined) return speeds[type];
  throwAsync(`value not set for PersonalBest type ${type} by ${unit} ${metric}`);
  return speeds ? speeds.default : 0;
}
