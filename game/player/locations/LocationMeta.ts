import { convertToTimezone, parseInterval } from '../../core/intervals';
import { vandrelEvents } from '../../core/vandrelEvents';
import { vandrel } from '../../vandrel';
import { type LocationConfig, type LocationId, UNKNOWN } from './LocationConfig';

/** What is stored of a location that was started; times in ms, members without a value left out. */
export interface LocationInfo {
  version?: number;
  slot?: string;
  started?: number;
  finished?: number;
}

/** The life of one location: when it began, when it ends, and whether this app can still play it. */
export class LocationMeta {
  /** So long an ended location waits for the player to look at it. */
  static readonly AUTO_REMOVE_TIMEOUT = parseInterval('7 days');

  readonly locationId: LocationId;
  readonly locationType: string;
  readonly schedule?: { start: number; finish: number };
  version = 0;
  slotId: string = UNKNOWN;
  started: number | false = false;
  finished: number | false = false;
  /** What was stored by an app that knows more than this one. It is stored back as it came. */
  unknown?: LocationInfo;

  constructor(readonly locationConfig: LocationConfig) {
    const { locationId, locationType, schedule, version, slotId } = locationConfig;
    this.locationId = locationId;
    this.locationType = locationType;
    if (schedule) this.schedule = { start: toTime(schedule.start), finish: toTime(schedule.finish) };
    this.updateInfo({ version, slot: slotId });
  }

  updateInfo(info: LocationInfo = {}): void {
    const { version: configured, slotId, unknown } = this.locationConfig;
    const { version = 0, started, finished } = info;
    const isBlank = !this.isMain() && info.slot === '' && !version && !started && !finished;
    const isPast = Boolean(finished) && configured !== undefined && version < configured;
    this.slotId = isBlank || isPast ? slotId : (info.slot ?? UNKNOWN);
    this.version = version;
    this.started = started || false;
    this.finished = finished || false;

    const isNewer = configured !== undefined && version > configured;
    const isElsewhere = version === configured && this.slotId !== slotId;
    if (unknown || isNewer || isElsewhere) this.unknown = info;
    else if (this.isActive()) {
      vandrel.playSession.logEventOnce(vandrelEvents.LOCATION.ACTIVE, {
        location: this.locationId,
        key: vandrelEvents.LOCATION.ACTIVE + this.locationId,
      });
    }
  }

  getInfo(): LocationInfo | undefined {
    if (this.slotId === UNKNOWN) return undefined;
    if (this.unknown) return this.unknown;
    const { version, slotId, started, finished } = this;
    if (!started && !finished) return undefined;
    return {
      version: version || undefined,
      slot: slotId || undefined,
      started: started || undefined,
      finished: finished || undefined,
    };
  }

  reset(): void {
    const { version = 0, slotId } = this.locationConfig;
    Object.assign(this, { version, slotId, started: false, finished: false, unknown: undefined });
  }

  start(time: number): void {
    const { version, slotId } = this.locationConfig;
    this.updateInfo({ version, slot: slotId, started: time });
  }

  finish(time: number): void {
    this.updateInfo({ version: this.version, slot: this.slotId, finished: time });
  }

  isMain(): boolean {
    return this.locationConfig.isMain;
  }

  isUnknown(): boolean {
    return Boolean(this.locationConfig.unknown || this.unknown);
  }

  /** The app brings a newer version than the one that the player has begun. */
  isOld(): boolean {
    return !this.isUnknown() && (this.locationConfig.version ?? 0) > this.version;
  }

  isStarted(): boolean {
    return !this.isUnknown() && this.started !== false;
  }

  isFinished(): boolean {
    return !this.isUnknown() && this.finished !== false;
  }

  isActive(): boolean {
    return this.isStarted() && !this.isFinished() && !this.isOld();
  }

  isPermanent(): boolean {
    return !this.isUnknown() && Boolean(this.locationConfig.permanent);
  }

  isPassed(): boolean {
    return this.isFinished() && !this.isPermanent();
  }

  isExpired(): boolean {
    return !this.isUnknown() && !this.isMain() && !this.isPermanent() && !this.getTimeLeft();
  }

  getStartTime(): number {
    return this.started || 0;
  }

  getFinishTime(): number {
    if (this.isUnknown()) return 0;
    if (this.finished) return this.finished;
    const { duration, retire } = this.locationConfig;
    const finish = duration ? this.getStartTime() + parseInterval(duration) : (this.schedule?.finish ?? 0);
    return retire ? Math.min(finish, toTime(retire)) : finish;
  }

  getTimeLeft(): number {
    return Math.max(0, this.getFinishTime() - Date.now());
  }

  getTimeToNextStart(): number | undefined {
    const { schedule } = this;
    const now = Date.now();
    return schedule && schedule.finish > now ? Math.max(0, schedule.start - now) : undefined;
  }

  canStart(): boolean {
    const { disableForNewUsers, abTest, available } = this.locationConfig;
    if (this.isUnknown() || this.isPassed() || disableForNewUsers || !this.isInSeason()) return false;
    if (abTest && vandrel.abExperiments.getAB(abTest)?.getGroup() !== 'A') return false;
    return !available || vandrel.user.checkAvailable(available);
  }

  private isInSeason(): boolean {
    const { schedule } = this;
    const { retire, duration } = this.locationConfig;
    const now = Date.now();
    if (schedule && (schedule.start >= now || schedule.finish < now)) return false;
    if (!retire) return true;
    // One that could not be played to its end shall not begin.
    const needed = duration ? parseInterval(duration) + LocationMeta.AUTO_REMOVE_TIMEOUT : 0;
    return now + needed < toTime(retire);
  }

  canRemoveSilently(): boolean {
    if (!this.isStarted() || !this.isExpired()) return false;
    const { retire } = this.locationConfig;
    const now = Date.now();
    return (
      Boolean(retire && toTime(retire) < now) || this.getFinishTime() + LocationMeta.AUTO_REMOVE_TIMEOUT < now
    );
  }
}

export function toTime(date: string): number {
  return convertToTimezone(date).getTime();
}
