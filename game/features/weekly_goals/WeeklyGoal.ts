/*
 * Models one goal: its target, its prize and whether that was collected. Progress is asked of
 * WeeklyGoals at each call, so whether the goal is finished is worked out anew and never stored. A
 * goal is restored from a StoredGoal tuple and written back by getInfo; the prize is not part of
 * it, so setReward has to run before rewards are counted or given.
 */
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { EventEmitter } from '../../core/EventEmitter';
import { vandrelEvents } from '../../core/vandrelEvents';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { RewardsList } from '../../player/rewards/RewardsList';
import { isEmptyAmount } from '../../player/rewards/RewardType';
import { vandrel } from '../../vandrel';
import type { StoredGoal } from './goalsRecord';
import type { GoalData } from './goalTypes';
import type { WeeklyGoals } from './WeeklyGoals';

export function isOnMainLocation(): boolean {
  const { meta } = vandrel;
  return meta.selectedLocationId === meta.getMainLocationId();
}

/**
 * The location is read once, at creation: a goal keeps the toMainWorld it got here until setReward
 * is called again.
 */
export function createGoalReward(record: RewardRecord): RewardsList {
  const options = {
    event: vandrelEvents.EARN.WEEKLY_GOALS,
    toMainWorld: !isOnMainLocation(),
    toBubbleStack: true,
  };
  return new RewardsList(record, options);
}

/** One task of one day. Its progress is the week's, shared with all goals of the same type and data. */
export class WeeklyGoal extends EventEmitter<{ givePrize: [] }> {
  /** Actions that show the player where a goal can be reached, by name. This game has none. */
  static readonly HINTS = new Map<string, (goal: WeeklyGoal) => void>();

  readonly type: number;
  readonly target: number;
  readonly data?: GoalData;
  collected: boolean;
  reward!: RewardsList;

  constructor(
    [type, target, collected, data]: StoredGoal,
    private readonly week: WeeklyGoals,
  ) {
    super();
    this.type = type;
    this.target = target;
    this.collected = Boolean(collected);
    this.data = data ?? undefined;
  }

  /**
   * Missing data shortens the tuple: [3, 10, 0, null] is read with data undefined and written back
   * as [3, 10, 0].
   */
  getInfo(): StoredGoal {
    const { type, target, data } = this;
    const collected = this.collected ? 1 : 0;
    return data === undefined ? [type, target, collected] : [type, target, collected, data];
  }

  /**
   * Capped at the target, as the shared progress may run past it: 12 of 10 counts as 10.
   */
  calcProgress(): number {
    return Math.min(this.target, this.week.calcProgress(this.type, this.data));
  }

  isFinished(): boolean {
    return this.calcProgress() >= this.target;
  }

  isRewardedAvailable(): boolean {
    return this.isFinished() && !this.collected;
  }

  /** Whether this amount would finish it. */
  checkComplete(amount: number): boolean {
    // True only for the step that crosses the line: with 7 of 10, an amount of 3 gives true and 2
    // false, and a finished goal gives false.
    return !this.isFinished() && this.calcProgress() + amount >= this.target;
  }

  /** For debug builds. */
  complete(): void {
    this.week.addProgress(this.type, this.target - this.calcProgress(), false, this.data);
  }

  setReward(record: RewardRecord): void {
    this.reward = createGoalReward(record);
  }

  /**
   * Leaves out empty amounts and invisible kinds, which givePrize still hands to receiveRewards
   * with the rest.
   */
  countVisibleRewards(): number {
    return this.reward.rewards.filter((one) => !isEmptyAmount(one.getAmount()) && !one.descriptor.invisible)
      .length;
  }

  givePrize(): void {
    // An open window may still show a goal that a new week or the server's copy has replaced.
    if (!this.isRewardedAvailable() || !this.week.goals.flat().includes(this)) return;
    // Set before anything is paid, so a second call made meanwhile returns at the check above.
    this.collected = true;
    this.reward.receiveRewards();
    this.week.onCollect(this.type);
    this.trigger('givePrize');
  }

  getTitle(): string {
    const { type, target, data } = this;
    const { param } = this.week.config[type]!;
    // Without a param this is undefined, and spreading it below adds nothing to the target.
    const shown = param && { [param]: this.getIconText() ?? Messages.get(`WeeklyGoal.${type}.${data}`) };
    return Messages.get(`WeeklyGoal.${type}.Title`, { target, ...shown });
  }

  getIconText(): string | undefined {
    const { week, type, data } = this;
    return week.config[type]!.rawParam ? String(week.getLocalizedData(type, data)).toUpperCase() : undefined;
  }

  getIcon(): string | undefined {
    const { icon } = this.week.config[this.type]!;
    // An icon table is keyed by the goal's data, so a type with such a table needs goals that
    // carry data.
    return typeof icon === 'object' ? icon[this.data!] : icon;
  }

  hasHint(): boolean {
    return this.findHint() !== undefined;
  }

  showHint(): void {
    this.findHint()?.(this);
  }

  /**
   * Gives nothing away from the main location or for a name that HINTS lacks; hasHint and showHint
   * both rely on this, so they agree.
   */
  private findHint(): ((goal: WeeklyGoal) => void) | undefined {
    const { hint } = this.week.config[this.type]!;
    return hint && isOnMainLocation() ? WeeklyGoal.HINTS.get(hint) : undefined;
  }

  createNotification(): void {
    vandrel.notification.create(this.getTitle(), {
      image: bundles.notification?.frames.weekly_goals_icon_png,
      isNews: true,
    });
  }
}
