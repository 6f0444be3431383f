import { Messages } from '../../bundles/Messages';
import { EventEmitter } from '../../core/EventEmitter';
import { throwAsync } from '../../core/errors';
import type { GameEvents } from '../../core/GameEvents';
import { whenAllInitialized } from '../../core/initialized';
import { toArray, unique } from '../../core/lists';
import { type Fields, isRecord } from '../../core/records';
import { shape } from '../../core/shapes';
import { isEmpty } from '../../core/texts';
import { LongTimeout } from '../../hud/timers/LongTimeout';
import { RewardWindow } from '../../levels/rewards/RewardWindow';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { RewardsConfig } from '../../player/rewards/RewardsConfig';
import type { RewardsList } from '../../player/rewards/RewardsList';
import { TYPES } from '../../player/store/storageKeys';
import { storeTable } from '../../player/sync/SyncAdapters';
import { readServerCopy } from '../../player/sync/serverCopy';
import { vandrel } from '../../vandrel';
import { calcDayEvent, calcDayIndex, calcTimeToMidnight, calcWeek, DAYS_A_WEEK } from './calendar';
import { DAILY_AMOUNT, generateWeek } from './generateWeek';
import { logGoalReached, logWeekEnd, logWeekStart, logYesterday } from './goalMetrics';
import { GOALS_RECORD, type GoalsRecord, isStoredGoal, NO_GOAL, type StoredGoal } from './goalsRecord';
import { type GoalData, type GoalType, getValues, localizeData, ofDay, readGoalTypes } from './goalTypes';
import { createGoalReward, isOnMainLocation, WeeklyGoal } from './WeeklyGoal';
import { WeeklyGoalsWindow } from './WeeklyGoalsWindow';

interface WeekEvents {
  /** A new week has begun. */
  updateGoals: [];
  updateProgress: [];
  updatePoints: [];
  goalCompleted: [threshold: number];
  /** To be shown: it has been paid already. */
  givePrize: [threshold: number];
  collectGoal: [type: number];
  changeDay: [];
}

/** The threshold at the week's total. Its prize waits in a chest until the player opens it or leaves the window. */
const FINAL = 4;
/** The points fly to the bar meanwhile. */
const ANNOUNCE_DELAY_MS = 500;

const toProgressKey = (type: number, data?: GoalData) => (data === undefined ? type : `${type}_${data}`);

/** Seven days of five goals. Claimed goals bring points, and the points bring prizes at five thresholds. */
export class WeeklyGoals extends EventEmitter<WeekEvents> {
  /** The first four thresholds, as shares of the week's total. */
  static readonly POINTS_GOALS = [0.1, 0.24, 0.55, 0.78];
  static readonly DAILY_AMOUNT = DAILY_AMOUNT;

  readonly config: Record<number, GoalType> = {};
  /** Ids by name. */
  readonly types: Record<string, number> = {};
  readonly eventsToTypes: Record<string, number[]> = {};

  /** By day, from Monday on. */
  goals: WeeklyGoal[][] = [];
  progress: Record<string, number> = {};
  week = 0;
  points = 0;
  /** A bit for each threshold that was paid. */
  collected = 0;
  loginDay = -1;
  pointsGoals: number[] = [];
  pointsRewards: RewardsList[] = [];
  /** The day that was drawn for each type that comes once a week, by id. It is not stored. */
  onceTasksDays: Record<number, number> = {};
  needShowStartWindow = false;
  private timer?: LongTimeout;
  private debugDay?: number;

  constructor(types = readGoalTypes()) {
    super();
    for (const type of types) {
      this.config[type.id] = type;
      this.types[type.name] = type.id;
      if (type.event) this.eventsToTypes[type.event] = [...(this.eventsToTypes[type.event] ?? []), type.id];
    }
    this.load();
    this.subscribe();
  }

  static createRewardWindow(reward: RewardsList): void {
    const options = {
      ...reward.options,
      title: Messages.get('WeeklyGoalsRewardWindow.title'),
      text: Messages.get('WeeklyGoalsRewardWindow.text'),
      name: 'weeklygoalsrewardwindow',
    };
    const focus = { focus: 'WeeklyGoalsRewardWindow', stack: true };
    vandrel.focusManager.showWindow(focus, () => new RewardWindow(reward, options));
  }

  private subscribe(): void {
    const { eventBus, user } = vandrel;
    const update = () => this.updateGoals();
    const countPurchase = () => this.addProgress(this.types.MAKE_PURCHASE!, 1);
    for (const event of Object.keys(this.eventsToTypes)) {
      eventBus.on(event as keyof GameEvents, (...args: unknown[]) => this.processEvent(event, args[0]));
    }
    connector.payments.on('purchase', countPurchase);
    eventBus.on('restore_purchase', countPurchase);
    user.on('recheckAvailable', update);
    whenAllInitialized(() => {
      this.payWhatIsOwed();
      update();
      vandrel.abExperiments.whenGroupsUpdated(update);
      connector.platform.on('resume', update);
    });
  }

  isAvailable(): boolean {
    const { abExperiments, user, config } = vandrel;
    if (abExperiments.getGroup(abExperiments.getAB('weeklyGoalsMatch3')) === 'B') return false;
    return user.checkAvailable(config.availables.WEEKLY_GOALS);
  }

  displayWindow(): void {
    // Whoever has opened it by hand has seen the new week too.
    this.needShowStartWindow = false;
    vandrel.focusManager.showWindow({ focus: 'WeeklyGoalsWindow' }, () => new WeeklyGoalsWindow());
  }

  // The calendar

  calcCurrentDay(date?: Date): number {
    if (date) return calcDayIndex(date);
    return this.debugDay || (this.isWeekAhead() ? 0 : calcDayIndex(new Date()));
  }

  calcCurrentWeek(): number {
    return calcWeek(new Date());
  }

  calcDayEvent(week: number, day: number): number {
    return calcDayEvent(week, day);
  }

  calcTimeLeft(): number {
    if (this.isWeekAhead()) return calcTimeToMidnight(2 * DAYS_A_WEEK - calcDayIndex(new Date()));
    return calcTimeToMidnight(DAYS_A_WEEK - this.calcCurrentDay());
  }

  calcTimeLeftToNextDay(): number {
    return calcTimeToMidnight(1);
  }

  isNewWeek(): boolean {
    return this.week !== this.calcCurrentWeek() && !this.isWeekAhead();
  }

  /**
   * The clock has gone back over Monday's midnight, as on a flight west. The week that had begun stays at its Monday
   * until the clock is there again: begun anew, it would pay its thresholds once more.
   */
  private isWeekAhead(): boolean {
    return this.week === this.calcCurrentWeek() + 1;
  }

  isDayClosed(day: number): boolean {
    return this.calcCurrentDay() < day;
  }

  /** For debug builds. */
  changeDay(day: number): void {
    this.debugDay = day;
    for (const goal of this.goals.slice(day + 1).flat()) goal.collected = false;
    this.updateGoalsRewards();
    this.save();
    this.trigger('changeDay');
  }

  updateGoals(): void {
    if (!this.isAvailable()) return;
    logYesterday(this);
    this.timer?.remove();
    this.timer = new LongTimeout(() => this.updateGoals(), this.calcTimeLeftToNextDay());
    if (this.isNewWeek()) {
      this.startWeek();
      return;
    }
    if (!this.goals.flat().length) this.restoreGoals();
    this.onLoginEvent();
  }

  private startWeek(): void {
    const { dataLoader, focusManager, environment } = vandrel;
    this.payWhatIsOwed();
    logWeekEnd(this);
    this.progress = {};
    this.points = this.collected = 0;
    this.loginDay = -1;
    this.week = this.calcCurrentWeek();
    this.generateGoals();
    dataLoader.remove(TYPES.WEEKLY_GOALS_UNLOCKS);
    this.onLoginEvent(true);
    logWeekStart(this);
    this.save();
    this.trigger('updateGoals');
    this.needShowStartWindow = focusManager.isFocused() || !environment.isMainScene() || !isOnMainLocation();
    if (!this.needShowStartWindow) this.displayWindow();
  }

  /** The record has lost its goals, but not its week: they are drawn again. */
  private restoreGoals(): void {
    this.generateGoals();
    this.onLoginEvent(true);
    this.save();
    this.trigger('updateGoals');
  }

  private generateGoals(): void {
    const { days, onceTasksDays } = generateWeek(Object.values(this.config), this.week);
    this.onceTasksDays = onceTasksDays;
    const reachable = this.countReachableLogins();
    const limit = ([type, target, ...rest]: StoredGoal): StoredGoal => [
      type,
      type === this.types.LOGIN_DAYS ? Math.min(target, reachable) : target,
      ...rest,
    ];
    this.goals = days.map((goals) => goals.map((goal) => new WeeklyGoal(limit(goal), this)));
    this.updateGoalsRewards();
    this.updatePointsGoals();
  }

  /** Who meets the goals in the middle of a week can't play on the days that are over. */
  private countReachableLogins(): number {
    const today = this.calcCurrentDay();
    const daysLeft = DAYS_A_WEEK - today - (this.loginDay >= today ? 1 : 0);
    return this.calcProgress(this.types.LOGIN_DAYS!) + daysLeft;
  }

  // The goals

  /** What can be claimed comes first, what was claimed last. */
  giveGoals(day = 0): WeeklyGoal[] {
    const rank = (goal: WeeklyGoal) => (goal.collected ? 2 : Number(!goal.isFinished()));
    return [...(this.goals[day] ?? [])].sort((a, b) => rank(a) - rank(b));
  }

  calcAvailableRewards(day: number, upToDay: number): number {
    return day > upToDay ? 0 : this.giveGoals(day).filter((goal) => goal.isRewardedAvailable()).length;
  }

  calcAllRewards(upToDay = this.calcCurrentDay()): number {
    return this.goals.reduce((sum, _, day) => sum + this.calcAvailableRewards(day, upToDay), 0);
  }

  calcFinishedGoals(upToDay = this.calcCurrentDay()): number {
    const goals = this.goals.slice(0, upToDay + 1).flat();
    return goals.filter((goal) => goal.isFinished()).length;
  }

  hasCollectedGoals(day: number): number {
    return this.giveGoals(day).filter((goal) => goal.collected).length;
  }

  /** Whether the window has opened that day's locks. */
  wasDayShown(day: number): boolean {
    return Boolean(this.hasCollectedGoals(day) || readShownDays() & (1 << day));
  }

  markDayShown(day: number): void {
    vandrel.dataLoader.save(TYPES.WEEKLY_GOALS_UNLOCKS, readShownDays() | (1 << day));
  }

  getValues(type: GoalType): readonly GoalData[] | undefined {
    return getValues(type);
  }

  getLocalizedData(type: number, data?: GoalData): GoalData | undefined {
    return localizeData(this.config[type]!, data);
  }

  updateGoalsRewards(): void {
    for (const [day, goals] of this.goals.entries()) {
      for (const goal of goals) goal.setReward(this.getReward(goal, day));
    }
  }

  private getReward({ type }: WeeklyGoal, day: number): RewardRecord {
    return ofDay(this.config[type]!.reward, day) ?? {};
  }

  onCollect(type: number): void {
    this.trigger('collectGoal', type);
    this.save();
  }

  // Progress

  calcProgress(type: number, data?: GoalData): number {
    return this.progress[toProgressKey(type, data)] ?? 0;
  }

  processEvent(event: string, payload?: unknown): void {
    const fields: Fields = isRecord(payload) ? payload : {};
    const amount = typeof payload === 'number' ? payload : (fields.amount as number) || 1;
    for (const type of this.eventsToTypes[event] ?? []) {
      const { match = {}, param } = this.config[type]!;
      if (Object.entries(match).some(([name, value]) => fields[name] !== value)) continue;
      const ofType = this.goals.flat().filter((goal) => goal.type === type);
      const counters = unique(ofType.map((goal) => goal.data));
      for (const value of param ? (toArray(fields[param]) ?? []) : [undefined]) {
        const moved = counters.filter((data) => this.getLocalizedData(type, data) === value);
        for (const data of moved) this.addProgress(type, amount, false, data);
      }
    }
  }

  addProgress(type: number, amount: number, quiet = false, data?: GoalData): void {
    if (!this.isAvailable()) return;
    if (!Number.isFinite(amount) || amount < 0) {
      throwAsync(`weekly goals amount is not a number or negative ${type} ${amount}`);
      return;
    }
    for (const [day, goals] of this.goals.entries()) {
      for (const goal of goals) {
        if (goal.type !== type || goal.data !== data || !goal.checkComplete(amount)) continue;
        if (!quiet) goal.createNotification();
        logGoalReached(this, day, type);
      }
    }
    this.progress[toProgressKey(type, data)] = this.calcProgress(type, data) + amount;
    this.trigger('updateProgress');
    this.save();
  }

  onLoginEvent(quiet = false): void {
    const today = this.calcCurrentDay();
    const type = this.types.LOGIN_DAYS!;
    if (this.loginDay < today) {
      this.loginDay = today;
      this.addProgress(type, 1, quiet);
    }
    // On a clock that has gone back, the last day that was counted lies ahead, and does not count again.
    const days = Math.max(today, Math.min(this.loginDay, DAYS_A_WEEK - 1)) + 1;
    if (this.calcProgress(type) <= days) return;
    this.progress[type] = days;
    this.save();
    if (!quiet) this.trigger('updateProgress');
  }

  // Points

  /** The final prize needs no purchase. */
  updatePointsGoals(): void {
    const total = this.goals
      .flatMap((goals, day) =>
        goals
          .filter(({ type }) => type !== this.types.MAKE_PURCHASE)
          .map((goal) => this.getReward(goal, day)),
      )
      .reduce((sum, reward) => sum + Number(reward.weekly_goals_points ?? 0), 0);
    this.pointsGoals = [
      ...WeeklyGoals.POINTS_GOALS.map((share) => 5 * Math.round((share * total) / 5)),
      total,
    ];
    this.pointsRewards = (RewardsConfig.WeeklyGoalPointsRewards as RewardRecord[]).map(createGoalReward);
  }

  /** None in a week without goals, whose thresholds are all 0. */
  private listReached(): number[] {
    const { pointsGoals, points } = this;
    return pointsGoals[FINAL] ? [...pointsGoals.keys()].filter((index) => points >= pointsGoals[index]!) : [];
  }

  addPoints(amount: number): void {
    const before = this.listReached().length;
    this.points += amount;
    const reached = this.listReached().slice(before);
    const paid = this.pay(reached.filter((index) => index !== FINAL));
    this.save();
    this.trigger('updatePoints');
    vandrel.timeouts.setTimeout(() => {
      for (const index of reached) {
        this.trigger('goalCompleted', index);
        if (index !== FINAL) this.trigger('givePrize', index);
      }
      for (const reward of paid) reward.updateViewAmount();
    }, ANNOUNCE_DELAY_MS);
  }

  isCollected(threshold: number): boolean {
    return Boolean(this.collected & (1 << threshold));
  }

  setCollected(threshold: number): void {
    if (this.isCollected(threshold)) return;
    this.collected |= 1 << threshold;
    this.save();
  }

  isFinalPrizeWaiting(): boolean {
    return this.listReached().includes(FINAL) && !this.isCollected(FINAL);
  }

  giveFinalPrize(): void {
    if (this.isFinalPrizeWaiting()) WeeklyGoals.createRewardWindow(this.pay([FINAL])[0]!);
  }

  /** Gives and marks in one step those that were not paid before. */
  private pay(thresholds: readonly number[]): RewardsList[] {
    return thresholds
      .filter((index) => !this.isCollected(index))
      .map((index) => {
        const reward = this.pointsRewards[index]!;
        reward.receiveRewards();
        this.setCollected(index);
        return reward;
      });
  }

  private payWhatIsOwed(thresholds = this.listReached()): void {
    for (const reward of this.pay(thresholds)) reward.updateViewAmount();
  }

  // What is stored

  load(record = vandrel.dataLoader.read(TYPES.WEEKLY_GOALS, GOALS_RECORD)): void {
    this.loginDay = record.loginDay ?? vandrel.dataLoader.read(TYPES.WEEKLY_GOALS_LOGIN, shape.number(-1));
    this.goals = Array.from({ length: DAYS_A_WEEK }, (_, day) =>
      record.goals
        .slice(day * DAILY_AMOUNT, (day + 1) * DAILY_AMOUNT)
        .filter(isStoredGoal)
        .filter(([type]) => this.config[type])
        .map((goal) => new WeeklyGoal(goal, this)),
    );
    this.progress = record.progress;
    this.week = record.week;
    this.points = record.points;
    this.updateGoalsRewards();
    this.updatePointsGoals();
    const reached = 2 ** this.listReached().length - 1;
    const { collected = reached } = record;
    this.collected = collected > reached && this.points < this.pointsGoals[FINAL]! ? reached : collected;
  }

  getInfo(): GoalsRecord {
    const { progress, week, points, collected, loginDay } = this;
    const toPlaces = (day: WeeklyGoal[]) =>
      Array.from({ length: DAILY_AMOUNT }, (_, place) => day[place]?.getInfo() ?? NO_GOAL);
    const goals = this.goals.flat().length ? this.goals.flatMap(toPlaces) : [];
    return { goals, progress: { ...progress }, week, points, collected, loginDay };
  }

  save(isFromServer?: boolean): void {
    storeTable('weeklygoals', TYPES.WEEKLY_GOALS, this.getInfo(), isFromServer);
  }

  beforeUpdate(): void {
    this.timer?.remove();
  }

  updateInfo(record: unknown): void {
    if (isEmpty(record)) return;
    this.load(readServerCopy(GOALS_RECORD, record, this.getInfo()));
    this.save(true);
  }

  afterUpdate(): void {
    // The final prize stays in its chest, which the player may be looking at.
    this.payWhatIsOwed(this.listReached().slice(0, FINAL));
    this.updateGoals();
    this.trigger('updateProgress');
  }
}

const readShownDays = () => vandrel.dataLoader.read(TYPES.WEEKLY_GOALS_UNLOCKS, shape.count(0));
