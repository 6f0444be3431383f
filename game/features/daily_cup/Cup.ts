import type { IdChange } from '#connector';
import { Messages } from '../../bundles/Messages';
import { ActionPlayer, type Fail, type Next } from '../../core/ActionPlayer';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import { EventEmitter } from '../../core/EventEmitter';
import { parseInterval } from '../../core/intervals';
import { isRecord } from '../../core/records';
import { readAs, shape } from '../../core/shapes';
import { clamp } from '../../core/texts';
import { vandrelEvents } from '../../core/vandrelEvents';
import { type Participant, readParticipants, ScrollTable } from '../../hud/tables';
import { LongTimeout } from '../../hud/timers/LongTimeout';
import { Level, LevelTypes } from '../../levels/model/Level';
import { RewardWindow } from '../../levels/rewards/RewardWindow';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { changeOwnerOfRecord } from '../../player/store/changeOwnerOfRecord';
import { isSettled, noteSettled } from '../../player/store/settledGifts';
import { TYPES } from '../../player/store/storageKeys';
import { windowStep } from '../../scenes/focus/windowStep';
import type { ForceConfig } from '../../tutorials';
import { vandrel } from '../../vandrel';
import { CupDataSource } from './CupDataSource';
import { type CupConfig, CupsConfig } from './CupsConfig';

const [RUNNING, FINISHED, RECEIVED, PENDING] = [0, 1, 2, 3] as const;

/** Of the synced values: where earlier releases keep the id of the last cup whose prize was taken. */
const LAST_PAID_CUP = 'paidCup_';
/** A prize that another copy of the progress lacks is due again for so long. Later its mark has made room for others. */
const CLAIM_MS = parseInterval('3 days');

/** Whoever has won every board that a cup draws from is given one again. */
const MOST_DRAWS = 100;

const ID = shape.where(
  (value): value is string | number => typeof value === 'string' || Number.isFinite(value),
);
const RECORD = shape.record({
  participantId: ID,
  id: ID,
  start: shape.amount(0),
  end: shape.amount(0),
  score: shape.count(),
  /** The score, in records of old releases. */
  stars: shape.count(0),
  delta: shape.count(0),
  unanswered: shape.count(0),
  state: shape.oneOf([RUNNING, FINISHED, RECEIVED, PENDING], PENDING),
  finalPlace: shape.count(),
  wonLevels: shape.list(shape.count()),
});
const JOINED = shape.record({ cupId: ID, start: shape.amount(0) });
const RESULT = shape.record({ score: shape.count(0) });
const STANDINGS = shape.record({
  time: shape.number(0),
  score: shape.count(0),
  participants: shape.unknown(),
});

/** A short race for points against other players. The server keeps the standings, the device pays the prize. */
export class Cup extends EventEmitter<{ update: []; prizeWindow: [isOpen: boolean] }> {
  static readonly STATE_RUNNING = RUNNING;
  /** Over, and the prize is still due. */
  static readonly STATE_FINISHED = FINISHED;
  static readonly STATE_RECEIVED = RECEIVED;
  /** No cup is joined. */
  static readonly STATE_PENDING = PENDING;
  static readonly RELOAD_INTERVAL = '30 seconds';
  /** The last answer about the leaders. It holds until a cup starts or ends. */
  static DailyCupLeadersCache: unknown;

  readonly name: string;
  readonly config: CupConfig;
  readonly cupDataSource!: CupDataSource;
  readonly table!: ScrollTable;
  participantId = '';
  id = '';
  /** Also the seed of the choice of levels. */
  start = 0;
  end = 0;
  /** With the points of `delta`. */
  score = 0;
  /** Points that the server has not confirmed yet. */
  delta = 0;
  state: number = PENDING;
  /** Numbers of the levels that were won in this cup. */
  wonLevels: number[] = [];
  /** Best first. */
  participants: (Participant & { score: number })[] = [];
  noConnection = false;
  onUpdateResults: () => void = EMPTY_FUNCTION;
  /** Stored, since the standings are not: a prize may be taken offline, or when the server has forgotten the cup. */
  private finalPlace?: number;
  /** Those of `delta` that were posted and got no answer: only the next standings tell whether they have arrived. */
  private unanswered = 0;
  private endTimeout?: LongTimeout;
  /** The one that is under way. */
  private exchange?: ActionPlayer;

  constructor(
    readonly type: string,
    readonly innerCup?: Cup,
  ) {
    super();
    const { config, timeouts, settings, user, eventBus } = vandrel;
    this.name = `${config.name}_${type}`;
    this.config = CupsConfig.TYPES[type]!;
    if (!CupsConfig.IsEnabled(type)) return;
    this.load();
    this.reload(true);
    timeouts.setInterval(() => this.reload(), parseInterval(Cup.RELOAD_INTERVAL));
    this.cupDataSource = new CupDataSource(this);
    this.table = new ScrollTable(this.cupDataSource);
    eventBus.on('userChanged', (ids) => this.changeOwner(ids));
    eventBus.on('progressReplaced', () => this.claimAgain());
    // Under the new id the player's own row is another one.
    connector.platform.on('userIdChanged', () => {
      Cup.DailyCupLeadersCache = undefined;
    });
    settings.on('changedAvatar', () => this.updateProfile());
    settings.on('changedNickname', () => this.updateProfile());
    user.on('recheckAvailable', () => {
      if (this.state === PENDING) this.reload(true);
    });
  }

  static createRewardWindow(reward: RewardRecord, type: string): RewardWindow {
    return new RewardWindow(reward, {
      name: 'cupsrewardwindow',
      title: Messages.get(`Cups.${type}.title`),
      text: Messages.get(`Cups.${type}.reward`),
      event: vandrelEvents.EARN.OTHER,
    });
  }

  load(): void {
    const record = vandrel.dataLoader.read(TYPES.CUP + this.type, RECORD);
    const { id = '', participantId = '', stars, score = stars, ...rest } = record;
    Object.assign(this, rest, {
      id: String(id),
      participantId: String(participantId),
      score,
      participants: [],
    });
    // Nobody could be asked about a cup without an id.
    if (!this.id || !this.participantId) this.state = this.state === FINISHED ? FINISHED : PENDING;
    this.watchEnd();
  }

  save(): void {
    const { participantId, id, start, end, score, delta, unanswered, state, finalPlace, wonLevels } = this;
    vandrel.dataLoader.save(TYPES.CUP + this.type, {
      participantId,
      id,
      start,
      end,
      score,
      delta,
      unanswered,
      state,
      finalPlace,
      wonLevels,
    });
  }

  /** Points and prize wait here for the account that has won them, also as a guest. */
  private changeOwner(ids: IdChange): void {
    changeOwnerOfRecord(TYPES.CUP + this.type, ids);
    this.finalPlace = undefined;
    this.load();
    this.trigger('update');
    this.exchange = undefined;
    this.reload(true);
  }

  isAvailable(options?: { ignoreProgress?: boolean }): boolean {
    return CupsConfig.IsEnabled(this.type) && vandrel.user.checkAvailable(this.config.available, options);
  }
  isActive(): boolean {
    return this.state !== PENDING;
  }
  isRunning(): boolean {
    return this.state === RUNNING && this.getTimeLeft() > 0;
  }
  isFinished(): boolean {
    return this.state !== RUNNING;
  }
  hasConnection(): boolean {
    return !this.noConnection;
  }
  getTimeLeft(): number {
    return Math.max(0, this.end - Date.now());
  }
  getForce(): ForceConfig {
    return this.config.force;
  }
  /** Whether its levels cost lives, in games that keep them. */
  withLives(): boolean {
    return Boolean(vandrel.lives) && vandrel.config.type !== 'board';
  }

  getParticipantInfo(): Partial<Participant> {
    const { id, name, avatar } = vandrel.user.getPlayerInfo();
    return { id, name, avatar };
  }

  // Playing

  /** The same cup and score always give the same level, which the player has not won in this cup. */
  wantsToPlay(done: Next): void {
    const seed = 1000 * this.start + this.score;
    let level = drawLevel(seed);
    for (let draw = 1; draw < MOST_DRAWS && this.hasWon(level); draw++) level = drawLevel(seed + draw);
    Level.WantsToPlay(done, { level });
  }

  private hasWon(level: Level): boolean {
    return this.wonLevels.includes(level.getHumanReadableNumber());
  }

  /** Before its points are added, which stores both. */
  noteWon(level: Level): void {
    this.wonLevels.push(level.getHumanReadableNumber());
  }

  addAmount(amount: number): void {
    if (!amount || !this.isRunning()) return;
    this.score += amount;
    this.delta += amount;
    this.save();
    this.trigger('update');
  }

  /** From 0. Nobody has a place without points. */
  calcPlace(): number | undefined {
    const { participants, participantId, score } = this;
    if (!score) return undefined;
    if (this.state === FINISHED) {
      if (this.finalPlace !== undefined) return this.finalPlace;
      // A record of an older release tells only that some prize is due.
      if (!participants.length) return this.listRewards().length - 1;
    }
    const index = participants.findIndex((other) => other.id === participantId || other.score < score);
    return index < 0 ? participants.length : index;
  }

  listRewards(): readonly RewardRecord[] {
    return this.config.rewards;
  }

  getReward(): RewardRecord | undefined {
    const place = this.state === FINISHED && !this.isPaid() ? this.calcPlace() : undefined;
    return place === undefined ? undefined : this.listRewards()[place];
  }

  /** Also on another phone of the player that was in the same cup: its prize has come with the progress. */
  private isPaid(): boolean {
    const { id, type } = this;
    const last = vandrel.syncedStorage.read(LAST_PAID_CUP + type, shape.text(''));
    return id !== '' && (id === last || isSettled(`paidCups_${type}`, id));
  }

  /** The prize may have been taken into a progress that another copy has replaced. */
  private claimAgain(): void {
    const { state, finalPlace, end } = this;
    if (state === RUNNING || finalPlace === undefined || Date.now() - end > CLAIM_MS) return;
    this.state = FINISHED;
    if (!this.getReward()) {
      this.state = state;
      return;
    }
    // It may be joining the next cup.
    this.exchange = undefined;
    this.save();
    this.trigger('update');
  }

  receiveReward(done: Next): void {
    const reward = this.getReward();
    if (!reward) {
      done();
      return;
    }
    vandrel.metrics.logEvent(
      `${vandrelEvents.CUP_REWARD}${this.type}_${this.start}_${this.calcPlace()! + 1}`,
    );
    // Before the window, which writes the prize and this record to the device together.
    this.state = RECEIVED;
    this.save();
    noteSettled(`paidCups_${this.type}`, this.id);
    windowStep(() => Cup.createRewardWindow(reward, this.type))(() => {
      this.trigger('prizeWindow', false);
      done();
    });
    this.trigger('prizeWindow', true);
    this.trigger('update');
  }

  next(): void {
    this.state = PENDING;
    this.save();
    this.trigger('update');
    this.reload();
    this.innerCup?.next();
  }

  // The server

  updateProfile(): void {
    if (!this.isRunning() || !this.id || vandrel.flags.nomulti) return;
    connector.multi.cups.updateProfile(this.id, this.participantId, this.getParticipantInfo());
  }

  reload(force = false): void {
    if (this.reloading || !this.isAvailable()) return;
    if (!force && !vandrel.environment.hasScene(this.config.scenes)) return;
    if (vandrel.flags.nomulti) {
      this.loseConnection();
      return;
    }
    this.exchange = new ActionPlayer([
      (next, fail) => this.join(next, fail),
      (next) => this.fetchStandings(next),
      (next) => this.postDelta(next),
    ]);
    this.exchange.onComplete(() => {
      this.exchange = undefined;
    });
    this.exchange.onFailure(() => this.loseConnection());
    this.exchange.play();
  }

  get reloading(): boolean {
    return this.exchange !== undefined;
  }

  /** Once another account has signed in, an answer is about the cup of the former one. */
  private forOwner<Answer extends unknown[]>(take: (...answer: Answer) => void): typeof take {
    const { exchange } = this;
    return (...answer) => {
      if (exchange === this.exchange) take(...answer);
    };
  }

  private loseConnection(): void {
    this.noConnection = true;
    this.trigger('update');
  }

  private join(next: Next, fail: Fail): void {
    if (this.state !== PENDING) {
      next();
      return;
    }
    const { name, avatar } = this.getParticipantInfo();
    // Whoever signs in before the answer comes is not the one who has joined.
    const userId = connector.platform.getUserID() ?? '';
    const body = { userId, name, avatar };
    const onJoined = this.forOwner((reply?: unknown) => {
      const { cupId, start } = readAs(JOINED, reply);
      // An older answer may name the cup whose prize has been paid.
      const isOver = String(cupId) === this.id && this.finalPlace !== undefined;
      if (cupId === undefined || isOver) return fail();
      this.startNewCup({ cupId, start, userId });
      next();
    });
    connector.multi.cups.join(this.name, vandrel.country.getCountry() || 'unknown', body, onJoined);
  }

  private fetchStandings(next: Next): void {
    const onAnswer = this.forOwner((isSucceeded: boolean, reply?: unknown) => {
      if (isSucceeded) {
        this.noConnection = false;
        this.updateCup(reply);
        this.trigger('update');
      }
      next();
    });
    connector.multi.cups.get(this.id, this.participantId, onAnswer);
  }

  /** The points stay stored until the server has them. More may be earned meanwhile. */
  private postDelta(next: Next): void {
    const delta = this.delta - this.unanswered;
    if (delta <= 0) {
      next();
      return;
    }
    this.unanswered += delta;
    this.saveAtOnce();
    const onAnswer = this.forOwner((isSucceeded: boolean) => {
      if (isSucceeded) {
        this.delta -= delta;
        this.unanswered -= delta;
        this.saveAtOnce();
      }
      next();
    });
    connector.multi.cups.postScore(this.id, this.participantId, delta, onAnswer);
  }

  private saveAtOnce(): void {
    this.save();
    vandrel.dataLoader.processSaveQueue();
  }

  /** What the server has gained since it last told its score needs no second post. */
  private settleUnanswered(serverScore: number): void {
    const gained = serverScore - (this.score - this.delta);
    this.delta -= clamp(gained, 0, Math.min(this.unanswered, this.delta));
    this.unanswered = 0;
  }

  startNewCup({ cupId, start, userId }: { cupId: string | number; start: number; userId: string }): void {
    this.id = String(cupId);
    this.start = start;
    this.score = this.delta = this.unanswered = 0;
    this.participantId = userId;
    this.participants = [];
    this.wonLevels = [];
    this.finalPlace = undefined;
    this.state = RUNNING;
    Cup.DailyCupLeadersCache = undefined;
    this.save();
  }

  /** An empty reply says that the server has forgotten the cup. */
  updateCup(reply: unknown): void {
    if (isRecord(reply) && Object.keys(reply).length) {
      const { time, score, participants } = readAs(STANDINGS, reply);
      // An older answer. A cup that has ended would run, end and pay again.
      if (time > 0 && this.state !== RUNNING) return;
      if (this.state === RUNNING) this.end = Date.now() + time;
      this.participants = readParticipants(participants, (entry) => readAs(RESULT, entry));
      this.settleUnanswered(score);
      // Points that reach the server after the end do not count there, but the prize was won with them.
      if (this.state !== FINISHED) this.score = score + this.delta;
      this.watchEnd();
      if (time <= 0 && this.state === RUNNING) this.finish();
    } else if (!this.getReward()) this.state = PENDING;
    this.save();
  }

  private finish(): void {
    this.finalPlace = this.calcPlace();
    this.state = FINISHED;
    if (!this.getReward()) this.state = RECEIVED;
    Cup.DailyCupLeadersCache = undefined;
  }

  private watchEnd(): void {
    const timeLeft = this.getTimeLeft();
    this.endTimeout?.remove();
    this.endTimeout = timeLeft ? new LongTimeout(() => this.reload(), timeLeft) : undefined;
  }
}

function drawLevel(seed: number): Level {
  const type = LevelTypes.DAILYCUP;
  let level = vandrel.user.getRandomLevel({ seed, type });
  while (level.isBonus() && level.getHumanReadableNumber() > 1) {
    level = Level.CreateByNumber(level.getHumanReadableNumber() - 2, { type });
  }
  return level;
}
