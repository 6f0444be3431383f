import { timeredThrottle } from '../../core/callbacks';
import { parseInterval } from '../../core/intervals';
import { isRecord } from '../../core/records';
import { readAs, shape } from '../../core/shapes';
import type { Timeout } from '../../core/Timeouts';
import { RestClient } from '../../network/RestClient';
import { vandrel } from '../../vandrel';
import { TYPES } from '../store/storageKeys';

interface Score {
  /** From 0 to 1: the share of players who are less likely to pay. */
  payerPercentile: number;
}

const SCORES = shape.table(
  shape.where((score): score is Score => isRecord(score) && Number.isFinite(score.payerPercentile)),
);
const RECORD = shape.record({ scores: SCORES, tracked: shape.table(shape.flag()) });

const SCORED_PROJECTS = ['tazzlet', 'pelmora', 'wendlish'];
const CHECK_THROTTLE_MS = 10000;
const FIRST_CHECK_MS = 20000;
const REQUEST_TIMEOUT_MS = 60000;
/** The server must have the player's events before it is asked: they are sent when a question is near, and just before. */
const SEND_AHEAD = { nearMs: parseInterval('10 minutes'), lastMs: 15000 };

/** Asks how likely a new player is to pay, and tells the ad networks. Only some of the maker's games are scored. */
export class Scoring {
  static readonly CHECK_INTERVAL = '1 minute';
  /** Times after the registration, by key. */
  static readonly WINDOWS = { '10m': '10 minutes', '1d': '1 day' };
  static readonly TRACKING_TOPS = [10, 25, 50, 75, 100];
  static readonly METRICS_LAG = '1 minute';
  static readonly MAX_AGE = '14 days';

  scores: Record<string, Score> = {};
  tracked: Record<string, boolean> = {};
  loading = false;
  sendEventsTimeout?: Timeout;
  readonly checkThrottled = timeredThrottle(CHECK_THROTTLE_MS, () => this.check());

  constructor() {
    this.load();
  }

  load(): void {
    Object.assign(this, vandrel.dataLoader.read(TYPES.SCORING, RECORD));
  }

  save(): void {
    vandrel.dataLoader.save(TYPES.SCORING, { scores: this.scores, tracked: this.tracked });
  }

  getAge(): number {
    return Date.now() - vandrel.user.registered;
  }

  isAvailable(): boolean {
    const { name, scoringURL } = vandrel.config;
    const isScored = connector.platform.oneOf(connector.INSTANT) && SCORED_PROJECTS.includes(name);
    return isScored && Boolean(scoringURL) && this.getAge() < parseInterval(Scoring.MAX_AGE);
  }

  start(): void {
    if (!this.isAvailable()) return;
    const { timeouts } = vandrel;
    timeouts.setInterval(this.checkThrottled, parseInterval(Scoring.CHECK_INTERVAL));
    connector.platform.on('resume', () => this.scheduleSendEvents());
    this.scheduleSendEvents();
    timeouts.setTimeout(this.checkThrottled, FIRST_CHECK_MS);
  }

  check(): void {
    if (this.loading || !this.isAvailable()) return;
    for (const [key, score] of Object.entries(this.scores)) this.trackScore(key, score);
    this.scheduleSendEvents();
    const due = this.listOpenWindows().filter(({ leftMs }) => leftMs <= 0);
    if (due.length) this.ask(due.map(({ key }) => key));
  }

  setScore(key: string, score: Score): void {
    this.scores[key] = score;
    this.save();
  }

  trackScore(key: string, { payerPercentile }: Score): void {
    if (this.tracked[key]) return;
    for (const top of Scoring.TRACKING_TOPS) {
      if (top === 100 || payerPercentile > (100 - top) / 100) {
        connector.conversions.trackEvent(`scoring${key}top${top}`);
      }
    }
    this.tracked[key] = true;
    this.save();
  }

  scheduleSendEvents(): void {
    const { timeouts } = vandrel;
    timeouts.clearTimeout(this.sendEventsTimeout);
    const waits = this.listOpenWindows().map(({ leftMs }) => leftMs);
    const nextMs = Math.min(...waits.filter((ms) => ms > 0));
    if (nextMs >= SEND_AHEAD.nearMs) return;
    sendAllEvents();
    const delayMs = nextMs - SEND_AHEAD.lastMs;
    if (delayMs > 0) this.sendEventsTimeout = timeouts.setTimeout(sendAllEvents, delayMs);
  }

  /** Those without an answer, and the time until each may be asked about. */
  private listOpenWindows(): { key: string; leftMs: number }[] {
    const knownMs = this.getAge() - parseInterval(Scoring.METRICS_LAG);
    return Object.entries(Scoring.WINDOWS)
      .filter(([key]) => !this.scores[key])
      .map(([key, length]) => ({ key, leftMs: parseInterval(length) - knownMs }));
  }

  private ask(keys: string[]): void {
    const { config, user } = vandrel;
    const { info, platform } = connector;
    const onAnswer = (answer: unknown) => {
      console.log('scoring response', answer);
      this.loading = false;
      for (const [key, score] of Object.entries(readAs(SCORES, answer))) {
        if (!keys.includes(key)) continue;
        this.setScore(key, score);
        this.trackScore(key, score);
      }
    };
    const onFailure = () => {
      console.error('scoring loading error');
      this.loading = false;
    };
    const { registered } = user;
    const body = { projectId: config.name, source: info.source, userId: platform.getUserID(), registered };
    this.loading = true;
    RestClient.post(config.scoringURL, body, onAnswer, onFailure, {
      fullPath: true,
      timeout: REQUEST_TIMEOUT_MS,
    });
  }
}

function sendAllEvents(): void {
  connector._metrics.flush();
  connector._metrics.sendEvents();
  vandrel.metrics.sendEvents();
}
