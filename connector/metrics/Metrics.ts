/*
 * Turns a player's activity into days, sessions and engaged minutes, and puts the matching events
 * into a queue for the server. `load` restores the stored record and releases the events held back
 * until then; `start` has to follow it, because `load` overwrites the fields that `start` changes.
 * After that a timer ticks every ten seconds, and each tick that completes a minute goes through
 * `noteActivity`, which compares `visited` with the present to find a new day or session.
 * Progress, settings and recent unsent batches are saved together as one record.
 */
import { ConnectorEventEmitter, type Subscription } from '../core/ConnectorEventEmitter';
import { ConnectorRestClient } from '../core/ConnectorRestClient';
import { connector } from '../core/connector';
import { SimpleDataLoader } from '../core/storage/SimpleDataLoader';
import { timeredThrottle } from '../core/utils/callbacks';
import { isRecord, isText, parseInterval, recordOf } from '../core/utils/values';
import { EngagedTime } from './EngagedTime';
import { type Batch, EventQueue, type MetricParameters } from './EventQueue';
import { EVENTS } from './events';

export type { MetricParameters };

export interface FlushRecord {
  sessionStart?: number;
  session?: number;
  dayStart?: number;
  activeTime?: number;
}

/**
 * When day and session change together, listeners hear `flush`, `finishDay`, `startDay`,
 * `finishSession`, `startSession` and `updateVisited`, in this order.
 */
export interface MetricsEvents {
  startSession: [record: { session: number }];
  finishSession: [record: { session: number }];
  startDay: [];
  finishDay: [record: { date: number }];
  updateVisited: [time: number];
  updateTimeIncrement: [];
  flush: [record?: FlushRecord];
}

interface MetricsRecord {
  registered?: number;
  visited?: number;
  session?: number;
  sessionStart?: number;
  activeTime?: number;
  activeMs?: number;
  channel?: string;
  baseParameters?: MetricParameters;
  lastReportMau?: number;
  lastReportDeviceId?: string;
  previousUserId?: string;
  batches?: unknown;
  /** Fields of older releases: `activeTime`, and unsent events by name. */
  timeSpent?: number;
  events?: Record<string, unknown>;
}

/**
 * One field of the wrong type fails the whole record. An absent or null field passes, and `take`
 * puts its default there.
 */
const isMetricsRecord = recordOf<MetricsRecord>({
  registered: Number.isFinite,
  visited: Number.isFinite,
  session: Number.isFinite,
  sessionStart: Number.isFinite,
  activeTime: Number.isFinite,
  activeMs: Number.isFinite,
  channel: isText,
  baseParameters: isRecord,
  lastReportMau: Number.isFinite,
  lastReportDeviceId: isText,
  previousUserId: isText,
  batches: Array.isArray,
  timeSpent: Number.isFinite,
  events: isRecord,
});

const { STATS, CONVERSIONS } = EVENTS;
export const DAY_MS = parseInterval('1 day');
const SESSION_TIMEOUT = parseInterval('1 hour');
const FLUSH_INTERVAL = parseInterval('5 minutes');
const FLUSH_THROTTLE = parseInterval('10 seconds');
const SEND_EVENTS_INTERVAL = parseInterval('1 minute');
const ACTIVE_TIME_TICK = parseInterval('10 seconds');
const MAU_PERIOD = parseInterval('30 days');
/** A new player who stays for so long was not just passing through. */
const TRANSIT_TIME = parseInterval('5 minutes');
const IMPORTANT_EVENTS = [STATS.PAYMENTS];
const RETENTION_EVENTS: Record<number, string> = {
  1: STATS.RETENTION_1,
  2: STATS.RETENTION_2,
  3: STATS.RETENTION_3,
  7: STATS.RETENTION_7,
  14: STATS.RETENTION_14,
  30: STATS.RETENTION_30,
};
/** What is assumed of a player whose past is not known. */
const VETERAN = { days: 31, sessions: 10, afterDays: 10 };
/** Ids are repeated on every tenth day, a replaced user id on each of the first 28 too. */
const ID_REPORTS = { everyDays: 10, firstDays: 28 };

/**
 * Decides when a day and a session of play begin, counts engaged minutes, and logs the connector's events. Days are
 * counted from the moment of registration, not from midnight.
 */
export class Metrics {
  registered = Date.now();
  /** The last activity. */
  visited = this.registered;
  /** Sessions before this one. */
  session = 0;
  sessionStart = this.registered;
  /** Engaged minutes since the last flush. */
  activeTime = 0;
  channel = '';
  baseParameters: MetricParameters = {};
  lastReportMau = 0;
  lastReportDeviceId?: string;
  previousUserId?: string;
  readonly bus = new ConnectorEventEmitter<MetricsEvents>();
  readonly engaged = new EngagedTime();
  /**
   * The callbacks read the fields when they are called, so a batch carries what is known of the
   * player as it closes, not as the event was logged.
   */
  readonly queue = new EventQueue({
    importantEvents: IMPORTANT_EVENTS,
    isFirstSession: () => this.session === 0,
    getBaseParameters: () => this.getBaseParameters(),
    reportLongName: (message) => console.error(`[connector] ${message}`),
    save: () => this.save(),
    saveBacklog: (batches) => connector.dataLoader.save(SimpleDataLoader.TYPES.METRICS_BACKLOG, batches),
    post,
  });
  /** Events that come before the store can be read; undefined from then on. */
  private early?: [name: string, parameters: MetricParameters][] = [];
  private isStarted = false;

  load(isNewUser: boolean): void {
    const now = Date.now();
    // A known player without a readable record gets an empty one, which `take` fills with the past
    // of a veteran.
    const record = isNewUser
      ? { registered: now, visited: now, session: 0 }
      : (connector.dataLoader.read(SimpleDataLoader.TYPES.METRICS, isMetricsRecord) ?? {});
    this.take(record, now);
    this.engaged.lastTick = now;
    this.engaged.lastInput = now;

    const early = this.early ?? [];
    // Cleared before the loop, or `logEvent` would put each event back into the list instead of
    // the queue.
    this.early = undefined;
    for (const [name, parameters] of [...Object.entries((record as MetricsRecord).events ?? {}), ...early]) {
      this.logEvent(name, isRecord(parameters) ? parameters : {});
    }
  }

  start(): void {
    if (this.isStarted) return;
    this.isStarted = true;
    // `load` gives a new player the same time for both, and the first noted activity moves
    // `visited` on.
    if (this.visited === this.registered) {
      // A first run that ended before this point may lie days back: its day must not begin twice.
      this.visited = Date.now();
      this.startDay();
      this.startSession();
    }
    // For a returning player this is where a new day or session begins, measured from the stored
    // `visited`.
    this.noteActivity();

    const { platform, timeouts } = connector;
    platform.on('userIdChanged', ({ oldId }) => this.onUserIdChanged(oldId));
    platform.on('pause', () => this.onPause());
    // Time between `load` and here is not counted. While paused there is no last tick, so the
    // first one after it measures nothing.
    this.engaged.lastTick = platform.isPaused ? undefined : Date.now();
    timeouts.setInterval(() => this.countActiveTime(), ACTIVE_TIME_TICK);
    const flush = timeredThrottle(FLUSH_THROTTLE, () => this.flush());
    timeouts.setInterval(flush, FLUSH_INTERVAL);
    flush();
    timeouts.setInterval(() => this.sendEvents(), SEND_EVENTS_INTERVAL);
    this.sendEvents();
  }

  on<Name extends keyof MetricsEvents>(
    event: Name,
    listener: (...args: MetricsEvents[Name]) => void,
  ): Subscription {
    return this.bus.on(event, listener);
  }

  // What the game knows better. It says so at every change of scene, so nothing is stored without a change.

  setRegistered(time: number): void {
    const { registered, session } = this;
    this.registered = time;
    // Day 10 changes nothing yet. From day 11 on, 3 earlier sessions become 10, while 25 stay 25.
    if (this.getDaysSinceRegistration() > VETERAN.afterDays)
      this.session = Math.max(session, VETERAN.sessions);
    if (time !== registered || this.session !== session) this.save();
  }

  /**
   * The next `noteActivity` measures from the given time, so an older one can begin a new day or
   * session.
   */
  setVisited(time: number): void {
    if (time === this.visited) return;
    this.sessionStart = Date.now();
    this.visited = time;
    this.save();
  }

  setChannel(channel: string): void {
    if (channel === this.channel) return;
    this.channel = channel;
    this.save();
  }

  setBaseParameters(parameters: MetricParameters): void {
    // Compared as text, so another order of fields counts as a change. The object is kept without
    // a copy: one altered in place and given again looks unchanged and is not saved here.
    if (JSON.stringify(parameters) === JSON.stringify(this.baseParameters)) return;
    this.baseParameters = parameters;
    this.save();
  }

  /**
   * Ticks count nothing once the last call is more than three minutes back.
   */
  registerInput(): void {
    this.engaged.lastInput = Date.now();
  }

  /**
   * 36 hours after registration gives 1; a time one hour before it gives -1.
   */
  getDaysSinceRegistration(time = Date.now()): number {
    return Math.floor((time - this.registered) / DAY_MS);
  }

  getDayStart(time = Date.now()): number {
    return this.registered + this.getDaysSinceRegistration(time) * DAY_MS;
  }

  // Events

  logEvent(name: string, parameters: MetricParameters = {}): void {
    // Once the store is loaded, an event logged while reporting is off is dropped, not kept for
    // later.
    if (this.early) this.early.push([name, parameters]);
    else if (isReporting()) this.queue.add(name, parameters);
  }

  addBatch(): void {
    this.queue.closeSoon();
  }

  sendEvents(): void {
    if (isReporting()) this.queue.sendSoon();
  }

  /** Logs the engaged minutes that have gathered. */
  flush(): void {
    const { sessionStart, session, activeTime } = this;
    // Taken from the last activity, not from now: `noteActivity` flushes before it moves
    // `visited`, so minutes of the finished day keep that day's start.
    const dayStart = this.getDayStart(this.visited);
    if (activeTime) {
      this.logEvent(STATS.ACTIVE_TIME, { value: activeTime, dayStart });
      this.logEvent(STATS.SESSION_TIME, { value: activeTime, sessionStart });
    }
    // Listeners are told even when no minute has gathered, and before the count returns to zero.
    this.bus.trigger('flush', { sessionStart, session, dayStart, activeTime });
    this.activeTime = 0;
    this.save();
  }

  /**
   * The connector's values replace the game's of the same name; `version` alone falls back to the
   * game's when the configuration has none.
   */
  getBaseParameters(): MetricParameters {
    const { config, info, platform } = connector;
    return {
      ...this.baseParameters,
      version: config.appVersion || this.baseParameters.version,
      id: platform.getUserID(),
      source: info.source,
      registered: this.registered,
      channel: this.channel,
      language: info.language,
    };
  }

  // Days and sessions

  private countActiveTime(): void {
    const minutes = this.engaged.tick();
    // `visited` moves only with a full engaged minute, so an app left open without input does not
    // prolong the session.
    if (!minutes) return;
    this.noteActivity();
    // Added after `noteActivity`, whose flush may just have emptied the count: the minute that
    // opens a new day or session belongs to the new one.
    this.activeTime += minutes;
    this.bus.trigger('updateTimeIncrement');
    this.save();
  }

  /**
   * The two limits are independent. With the last activity 50 minutes ago and the day's boundary
   * 10 minutes ago, a new day begins within the same session; after two quiet hours inside one
   * day, only a new session does.
   */
  private noteActivity(): void {
    const now = Date.now();
    const isSameDay = this.getDaysSinceRegistration(this.visited) === this.getDaysSinceRegistration(now);
    const isInSession = now - this.visited < SESSION_TIMEOUT;
    // Has to come first, while `visited`, `session` and `sessionStart` still describe the time in
    // which the minutes were played.
    if (!isSameDay || !isInSession) this.flush();
    if (!isSameDay) {
      this.bus.trigger('finishDay', { date: this.getDayStart(this.visited) });
      this.startDay();
    }
    if (!isInSession) {
      this.bus.trigger('finishSession', { session: this.session });
      // Raised between the two events, so `finishSession` names the old number and `startSession`
      // the next.
      this.session++;
      this.startSession();
    }
    this.visited = now;
    this.bus.trigger('updateVisited', now);
    this.save();
  }

  private startSession(): void {
    this.sessionStart = Date.now();
    this.logEvent(`${STATS.SESSION_TIME}_count`, { sessionStart: this.sessionStart });
    this.bus.trigger('startSession', { session: this.session });
  }

  private startDay(): void {
    const day = this.getDaysSinceRegistration();
    this.logEvent(STATS.DAU);
    this.logEvent(STATS.CONNECTOR_VERSION + connector.version);
    // Either way: a report on a clock that was ahead of time holds nothing back.
    if (Math.abs(Date.now() - this.lastReportMau) > MAU_PERIOD) {
      this.logEvent(STATS.MAU);
      this.lastReportMau = Date.now();
    }
    this.reportIds(day);
    this.save();
    this.logEvent(`${STATS.ACTIVE_TIME}_count`, { dayStart: this.getDayStart() });
    if (day === 0) this.reportRegistration();
    // Needs play on exactly that day: a player who comes on day 2 and then on day 4 gets no event
    // for day 3.
    const retention = RETENTION_EVENTS[day];
    if (retention) this.logEvent(retention, { event: this.registered, conversion: true });
    connector._conversions.trackEvent(CONVERSIONS.VISIT, { nickname: 'd180a_visit,d7a_visit' });
    this.bus.trigger('startDay');
  }

  private reportIds(day: number): void {
    const { deviceID } = connector.info;
    // True on days 0, 10, 20 and so on, if the player comes then. A device id that differs from
    // the last one reported does not wait for such a day.
    const isDue = day % ID_REPORTS.everyDays === 0;
    if (deviceID && (isDue || deviceID !== this.lastReportDeviceId)) {
      this.logEvent(STATS.UPDATE_DEVICE_ID, { itemId: deviceID });
      this.lastReportDeviceId = deviceID;
    }
    // Repeated on days 0 to 27, then on 30, 40 and further tens.
    if (this.previousUserId && (isDue || day < ID_REPORTS.firstDays)) {
      this.logEvent(STATS.UPDATE_USER_ID, { itemId: this.previousUserId });
    }
  }

  private reportRegistration(): void {
    this.logEvent(STATS.REGISTERED, { conversion: true });
    this.logEvent(STATS.TRANSIT, { conversion: true });
    // The negative value offsets the event above once the timer runs. For a player who leaves
    // before that, the first event stands alone.
    const undoTransit = () => this.logEvent(STATS.TRANSIT, { value: -1, conversion: true });
    connector.timeouts.setTimeout(undoTransit, TRANSIT_TIME);
    connector._predictionManager.logDay1Dau();
  }

  private onUserIdChanged(oldId?: string): void {
    if (!oldId) return;
    this.previousUserId = oldId;
    // Sent at once; `reportIds` repeats it on later days from the stored `previousUserId`.
    this.logEvent(STATS.UPDATE_USER_ID, { itemId: oldId });
    this.save();
  }

  /**
   * The order matters. The last stretch is counted while `lastTick` is still known, which is then
   * cleared so that time in the background does not count. The flush logs its events before
   * `handOver` closes the batch and sends it.
   */
  private onPause(): void {
    this.countActiveTime();
    this.engaged.lastTick = undefined;
    this.flush();
    if (isReporting()) this.queue.handOver(`${connector.config.metricsApiURL}/events/?pause=1`);
  }

  // What is stored

  private take(record: MetricsRecord, now: number): void {
    // With nothing stored, registration lies 31 days back and the last visit one day back. `start`
    // then finds day 30 followed by day 31 and begins a new day and session, but past the last
    // retention event.
    this.registered = record.registered ?? now - VETERAN.days * DAY_MS;
    this.visited = record.visited ?? now - DAY_MS;
    this.session = record.session ?? VETERAN.sessions;
    this.sessionStart = record.sessionStart ?? now;
    this.activeTime = record.activeTime ?? record.timeSpent ?? 0;
    this.engaged.activeMs = record.activeMs ?? 0;
    this.channel = record.channel ?? '';
    this.baseParameters = record.baseParameters ?? {};
    this.lastReportMau = record.lastReportMau ?? 0;
    this.lastReportDeviceId = record.lastReportDeviceId;
    this.previousUserId = record.previousUserId;
    const backlog = connector.dataLoader.read(SimpleDataLoader.TYPES.METRICS_BACKLOG, Array.isArray);
    this.queue.restore(record.batches, backlog);
  }

  private save(): void {
    // Holds closed batches only; an event in the open one is stored when the queue closes it and
    // calls this again. `timeSpent` and `events` are not written, so they are gone after the first
    // save.
    connector.dataLoader.save(SimpleDataLoader.TYPES.METRICS, {
      registered: this.registered,
      visited: this.visited,
      session: this.session,
      activeTime: this.activeTime,
      activeMs: this.engaged.activeMs,
      sessionStart: this.sessionStart,
      channel: this.channel,
      baseParameters: this.baseParameters,
      lastReportMau: this.lastReportMau,
      lastReportDeviceId: this.lastReportDeviceId,
      previousUserId: this.previousUserId,
      batches: this.queue.getStored(),
    } satisfies MetricsRecord);
  }
}

/**
 * Asked anew for each event and each sending, so a change of configuration takes effect at once.
 */
function isReporting(): boolean {
  const { config, info } = connector;
  return Boolean(config.metricsApiURL) && !config.norest && !info.isGoogleTestDevice;
}

/**
 * `done` has to be called on either outcome, because the queue starts no other request until it
 * hears of this one.
 */
function post(body: { batches: Batch[] }, done: (isTaken: boolean) => void): void {
  const onFailure = () => {
    console.log('[connector] Failed to send metrics', body.batches.length);
    done(false);
  };
  const address = `${connector.config.metricsApiURL}/events/`;
  ConnectorRestClient.post(address, body, () => done(true), onFailure, { fullPath: true, raw: true });
}
