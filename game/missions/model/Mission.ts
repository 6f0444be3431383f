import type { FrameHandle } from '#engine';
import type { Next } from '../../core/ActionPlayer';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import { EventEmitter, type Subscription } from '../../core/EventEmitter';
import { parseInterval, withoutFuture } from '../../core/intervals';
import { MISSION_TYPES } from '../../core/missionTypes';
import { CountDown } from '../../hud/timers/CountDown';
import type { GameBase } from '../../levels/game/GameBase';
import type { Level } from '../../levels/model/Level';
import type { Rewards } from '../../levels/rewards/RewardWindow';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { vandrel } from '../../vandrel';
import { Competition } from '../competition/Competition';
import type { MissionDetails, MissionTraits, MissionType, MissionViewSource } from './MissionConfig';
import type { AnyLogic } from './MissionLogic';
import {
  logDailyReward,
  logMissionEvent,
  MISSION_EVENTS,
  type MissionEvent,
  type MissionEventOptions,
} from './missionMetrics';
import { calcEventFinish, calcFinish, calcStart, limitStart } from './missionTimes';
import { createRewardWindow, displayCompleted, displayLastChance, showMainView } from './missionWindows';
import * as registry from './registry';
import { type MissionRecord, OBSOLETE_TYPES, type StoredMission } from './storedMissions';

declare module '../../hud/skins/SkinManager' {
  interface SkinSlots {
    missionIcon: FrameHandle;
  }
}

/** The first one is 0; a mission without a race has none. */
export type Place = number | '?';

// biome-ignore lint/correctness/noUnusedVariables: merged declarations must have the same parameters
export interface Mission<Logic extends AnyLogic = AnyLogic> extends MissionTraits {}

/** One run of a timed activity: it starts, gathers points, ends, pays its prize and is removed. */
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: the constructor copies the registration onto the mission
export class Mission<Logic extends AnyLogic = AnyLogic> extends EventEmitter<{ changed: [] }> {
  static readonly STATE_RUNNING = 0;
  static readonly STATE_COMPLETED = 1;

  static readonly TYPE_TREASURE_SEARCH = MISSION_TYPES.TYPE_TREASURE_SEARCH;
  static readonly TYPE_OLD_PIGGY_BANK = MISSION_TYPES.TYPE_OLD_PIGGY_BANK;
  static readonly TYPE_KINGSCUP = MISSION_TYPES.TYPE_KINGSCUP;
  static readonly TYPE_LIGHTNING_RUSH = MISSION_TYPES.TYPE_LIGHTNING_RUSH;
  static readonly TYPE_PIGGY_BANK = MISSION_TYPES.TYPE_PIGGY_BANK;
  // Of other games.
  static readonly TYPE_SLOT2_PASS = 28;
  static readonly TYPE_SLOT1_FEAST = 30;
  static readonly TYPE_SLOT2_FEAST = 33;
  static readonly TYPE_SLOT1_PASS = 34;
  static readonly OBSOLETE_TYPES = OBSOLETE_TYPES;

  static readonly SEMAPHORE_ALWAYS = registry.SEMAPHORES.ALWAYS;
  static readonly SEMAPHORE_PRIMARY = registry.SEMAPHORES.PRIMARY;
  static readonly SEMAPHORE_SECONDARY = registry.SEMAPHORES.SECONDARY;
  static readonly SEMAPHORE_CUSTOM_LANTERN = registry.SEMAPHORES.CUSTOM_LANTERN;
  static readonly SEMAPHORE_CUSTOM_PIGGY_BANK = registry.SEMAPHORES.CUSTOM_PIGGY_BANK;
  static readonly SEMAPHORE_CUSTOM_SALE = registry.SEMAPHORES.CUSTOM_SALE;
  static readonly SEMAPHORE_CUSTOM_PRIZE_CALENDAR = registry.SEMAPHORES.CUSTOM_PRIZE_CALENDAR;
  static readonly SEMAPHORE_COOLDOWNS = registry.SEMAPHORE_COOLDOWNS;

  static readonly EVENTS = MISSION_EVENTS;
  static readonly REGISTRATIONS = registry.REGISTRATIONS;
  static readonly MISSION_TYPE_BY_LOCATION_ID = registry.MISSION_TYPE_BY_LOCATION_ID;
  static readonly initialize = registry.initialize;
  static readonly GetMissionType = registry.GetMissionType;
  static readonly CompoundType = registry.CompoundType;
  static readonly createRewardWindow = createRewardWindow;

  static getCollectIcon(type: MissionType): FrameHandle | undefined {
    return vandrel.skins.getSlot('missionIcon', { type });
  }

  static isTutorialRunning(): boolean {
    return vandrel.tutorial.isActive();
  }

  /** Not stored: a mission whose time is over completes again when it is restored. */
  state: typeof Mission.STATE_RUNNING | typeof Mission.STATE_COMPLETED = Mission.STATE_RUNNING;
  started = 0;
  /** Only with `fixedFinish`. */
  finish?: number;
  /** Only with `oncePerEvent`. */
  eventFinishTime?: number;
  result = 0;
  /** Only of a minigame. */
  currency?: number;
  details: MissionDetails = {};
  rewardsReceived?: boolean;
  /** False when it was shown in this run, absent when in an earlier one. */
  needShowStartWindow?: boolean;
  wasDisplayedCompleted = false;
  lastChanceUsed = false;
  /** The logic wants the icon's attention mark. */
  needReview = false;
  /** As of the latest `getPrize`. */
  place?: Place;
  runningCompetition?: Competition;
  countdown?: CountDown;
  playerInfoListener?: Subscription;
  readonly logic: Logic;

  // Set by views.
  onChangeResults: () => void = EMPTY_FUNCTION;
  onCurrencyChanged: () => void = EMPTY_FUNCTION;

  /** `isFreshCopy`: the record is the server's, to which the race that this device has stored does not belong. */
  constructor(
    readonly type: MissionType,
    record?: MissionRecord,
    isFreshCopy = false,
  ) {
    super();
    const { logic: OwnLogic, ...traits } = registry.Missions[type]!;
    Object.assign(this, traits);
    if (this.minigame) this.currency = this.getStartCurrency();
    if (record) this.load(record);
    else this.begin();
    if (this.oncePerEvent) this.eventFinishTime = calcEventFinish(this, !record);
    if (!record) this.logEvent(MISSION_EVENTS.MISSION_START);
    this.logic = (OwnLogic && new OwnLogic(this as never, !record)) as Logic;
    this.updateCompetition(!record || isFreshCopy);
    this.onUpdateState();
  }

  private begin(): void {
    this.started = calcStart(this);
    if (this.fixedFinish && this.duration) this.finish = this.started + parseInterval(this.duration);
    this.needShowStartWindow = true;
  }

  load({
    started,
    finish,
    result,
    details,
    currency = this.currency,
    claimed,
    needStart,
  }: MissionRecord): void {
    Object.assign(this, { started: limitStart(this, started), finish, result, currency });
    if (finish) this.finish = finish - (started - withoutFuture(started));
    // A copy, since the logic writes into it.
    this.details = { ...details };
    this.rewardsReceived = claimed;
    this.needShowStartWindow = needStart || undefined;
  }

  save(): MissionRecord & StoredMission {
    this.logic?.save?.(this.details);
    const { started, finish, type, result, currency, details, semaphore } = this;
    const [claimed, needStart] = [this.rewardsReceived, this.needShowStartWindow];
    return { started, finish, type, result, currency, details, semaphore, claimed, needStart };
  }

  /** The manager saves on it. */
  onChanged(): void {
    this.trigger('changed');
  }

  // What it is

  getName(): string {
    return this.name;
  }
  getType(): MissionType {
    return this.type;
  }
  getIcon(): FrameHandle | undefined {
    return Mission.getCollectIcon(this.type);
  }
  getViewClass(): MissionViewSource<never> | undefined {
    return this.logic?.getView?.() ?? this.view;
  }
  getWindowBundleName(): string | undefined {
    return typeof this.bundle === 'function' ? this.bundle() : this.bundle;
  }
  getCollectRewardEffect(): string | undefined {
    return this.logic?.getCollectRewardEffect?.();
  }
  skipNext(): boolean | undefined {
    return this.logic?.skipNext?.();
  }
  isUnlocked(): boolean {
    return this.logic?.isUnlocked?.() ?? true;
  }
  isAvailable(): boolean {
    return this.logic?.isAvailable?.() ?? true;
  }
  isCompetitionMission(): boolean {
    return Boolean(this.competition);
  }
  isMinigameMission(): boolean {
    return Boolean(this.minigame);
  }
  isTreasureSearchMission(): boolean {
    return this.type === MISSION_TYPES.TYPE_TREASURE_SEARCH;
  }

  // Time

  finishTime(raw = false): number {
    return calcFinish(this, raw);
  }
  getTimeLeft(): number {
    return Math.max(0, this.finishTime() - Date.now());
  }
  isRunning(): boolean {
    return !this.isCompleted() && (Boolean(this.manualFinish) || this.getTimeLeft() > 0);
  }
  isCompleted(): boolean {
    return this.state === Mission.STATE_COMPLETED;
  }
  /** Completed early, and its result waits for the end of its time. */
  isWaitingForEnd(): boolean {
    return Boolean(this.tillTheTimeEnds) && this.getTimeLeft() > 0;
  }

  onUpdateState(): void {
    this.logic?.onUpdateState?.();
    this.countdown?.remove();
    this.countdown = undefined;
    if (!this.isRunning()) {
      // On a phone that slept through the end, the bots have not made their last moves yet.
      if (!this.isCompleted()) this.runningCompetition?.catchUp(this.finishTime());
      this.complete();
      this.stop();
    } else if (this.getTimeLeft() > 0) {
      this.countdown = new CountDown(this.getTimeLeft(), {
        permanent: true,
        onFinish: () => this.onUpdateState(),
      });
    }
    this.updateMissionIcon();
  }

  complete(): void {
    if (this.isCompleted()) return;
    this.state = Mission.STATE_COMPLETED;
    vandrel.missionManager.complete(this);
  }

  stop(): void {
    this.stopCompetition();
    this.logic?.stop?.();
  }

  destructor(): void {
    this.countdown?.remove();
    this.playerInfoListener?.clear();
    this.stopCompetition();
    this.logic?.destructor?.();
    this.purge();
  }

  // Points

  gamePlayed(game: GameBase, level: Level): void {
    this.logic?.gamePlayed?.(game, level);
  }

  /** Counts only while the mission runs. After a `silent` one, `onUpdateMission` shows the change. */
  update(delta = 0, details?: MissionDetails, silent?: boolean): void {
    if (this.isRunning()) this.increaseResult(delta, details, silent);
    else this.increaseResult(0, undefined, silent);
  }

  increaseResult(delta = 0, details?: MissionDetails, silent?: boolean): void {
    const { logic } = this;
    if (delta || details) {
      this.result += delta;
      this.details = details ?? this.details;
      vandrel.user.incProgressCompare();
      if (logic?.logMissionAction) logic.logMissionAction();
      else if (delta > 0 && !Mission.isTutorialRunning())
        this.logEvent(MISSION_EVENTS.MISSION_ACTION, { once: true });
    }
    if (delta) this.updateCompetitionResults();
    logic?.logResultChange?.(delta);
    this.onChanged();
    if (!silent) this.onUpdateMission(delta);
  }

  setResult(value: number, details?: MissionDetails, silent?: boolean): void {
    this.increaseResult(value - this.result, details, silent);
  }

  onUpdateMission(delta: number): void {
    this.onUpdateState();
    if (delta) this.onChangeResults();
    this.logic?.onUpdateMission?.(delta);
  }

  getSummary(): { place: Place; points: number } {
    const race = this.runningCompetition;
    return race
      ? { place: race.calcPlace(), points: race.player.amount }
      : { place: '?', points: this.result };
  }

  // The minigame

  getMinigamePrice(): number {
    return this.minigame?.price ?? 0;
  }
  getStartCurrency(): number {
    return this.startCurrency ?? this.getMinigamePrice();
  }
  canPlayMinigame(): boolean {
    return this.isMinigameMission() && (this.currency ?? 0) >= this.getMinigamePrice();
  }
  isMinigameReadyToFinish(): boolean {
    return this.isMinigameMission() && Boolean(this.logic?.isMinigameReadyToFinish?.());
  }

  updateCurrency(delta: number, details?: MissionDetails): void {
    if (!delta || this.currency === undefined) return;
    this.currency += delta;
    this.details = details ?? this.details;
    this.onUpdateState();
    this.onCurrencyChanged();
    this.onChanged();
    if (delta < 0) this.logEvent(MISSION_EVENTS.MISSION_ACTION, { once: true });
  }

  // The race

  /** Builds it anew: from the stored one, or with `clean` against new bots. */
  updateCompetition(clean?: boolean): void {
    if (!this.competition) return;
    this.stopCompetition();
    if (clean) Competition.CLEAN_SAVED(this.type);
    if (!this.isUnlocked()) return;
    const rules = this.logic?.getCompetitionOptions?.() ?? this.competition;
    const race = new Competition({
      store: true,
      type: this.type,
      playerResult: this.result,
      amount: rules.amount,
      oneWinner: rules.oneWinner,
      withScrollTable: rules.withScrollTable !== false,
      prizeIconsBundle: rules.prizeIconsBundle,
      getPrizeByPlace: (place) => this.getPrizeByPlace(place),
      algo: { start: this.started, finish: this.finishTime(), ...rules },
    });
    this.runningCompetition = race;
    race.onChangeResultsListeners.mission = () => this.resultsChanged();
    race.onChangePlaceListener = () => this.updateMissionIcon();
    this.playerInfoListener?.clear();
    this.playerInfoListener = vandrel.user.on('userInfoChanged', () => this.userInfoChanged());
    this.logic?.onUpdateCompetition?.();
    if (race.running) race.start();
  }

  updateCompetitionResults(): void {
    this.runningCompetition?.updatePlayerResult(Competition.PLAYER_ID, this.result);
  }
  stopCompetition(): void {
    this.runningCompetition?.stop();
  }
  /** Forgets it without stopping it. */
  clearCompetition(): void {
    this.runningCompetition = undefined;
  }

  resultsChanged(): void {
    this.onChangeResults();
    this.logic?.onChangeResults?.();
  }

  userInfoChanged(): void {
    this.runningCompetition?.onEditProfile({ ...vandrel.user.getPlayerInfo(), id: Competition.PLAYER_ID });
    this.resultsChanged();
  }

  // The prize and the end

  getPrize(): Rewards | undefined {
    const { logic, prize } = this;
    if (logic?.getPrize) return logic.getPrize();
    if (!prize) return undefined;
    if (this.minigame) return logic?.isFinished?.() ? prize : undefined;
    this.place = this.getSummary().place;
    return this.getPrizeByPlace(this.place);
  }

  getPrizeByPlace(place: Place): RewardRecord | undefined {
    const stage = this.logic?.getStage?.();
    const places =
      stage === undefined ? this.prize : (this.prize as RewardRecord | undefined)?.[`stage${stage}`];
    const prize: RewardRecord | undefined =
      Array.isArray(places) && place !== '?' ? places[place] : undefined;
    return prize && this.prepareRewardByRich !== false ? vandrel.user.prepareRewardByRich(prize) : prize;
  }

  /** Only marks it as taken: the caller saves, and gives it. */
  receiveReward(): Rewards | undefined {
    if (this.logic?.receiveReward) return this.logic.receiveReward();
    if (this.rewardsReceived) return undefined;
    this.rewardsReceived = true;
    return this.getPrize();
  }

  canRemove(): boolean {
    return !this.manualFinish && (this.logic?.canRemove?.() ?? Boolean(this.rewardsReceived));
  }

  canRemoveSilently(): boolean {
    if (this.logic) return this.logic.canRemoveSilently?.() ?? false;
    return this.result === 0 || this.getSummary().place === '?';
  }

  hasLastChance(): boolean {
    return Boolean(
      this.lastChanceView && (this.canRemove() || this.manualFinish) && this.logic?.hasLastChance?.(),
    );
  }

  // On the screen. Whatever takes `done` is a step of the caller's focus.

  displayCompleted(done: Next): void {
    displayCompleted(this, done);
  }
  displayLastChance(done: Next): void {
    displayLastChance(this, done);
  }
  useMissionIntent(done: Next): void {
    showMainView(this, done);
  }

  skipStartWindow(): void {
    if (!this.needShowStartWindow) return;
    this.needShowStartWindow = false;
    this.onChanged();
  }

  setNeedReview(isNeeded: boolean): void {
    this.needReview = isNeeded;
    this.updateMissionIcon();
  }

  updateMissionIcon(): void {
    vandrel.missionManager.updateMissionIcon(this);
  }

  receiveIncome(amount: number, done: Next): void {
    const icon = amount > 0 && vandrel.sideBar.findMissionIcon(this.type);
    if (icon) icon.receiveIncome(amount, done);
    else done();
  }

  // Metrics

  logEvent(prefix: MissionEvent, options: MissionEventOptions = {}): void {
    logMissionEvent(this, prefix, options);
  }
  logDailyReward(place = 0): void {
    logDailyReward(this.type, place);
  }
}
