/*
 * Answers what the prefab of one goal's row asks: sizes, frames, texts, and which parts are
 * visible. The values are worked out at each call from the goal and the `disabled` option, so a
 * part that is rebuilt picks up the goal's present state. The show methods build on canClaim() and
 * showRewards(), which keeps button, progress and rewards consistent with each other.
 */
import type { FrameHandle, Point, Size } from '#engine';
import {
  CharView,
  calcRewardsLayout,
  type GoalRewardsStyle,
  PrefabBuilder,
  type RewardsList,
  vandrel,
  type WeeklyGoal,
} from '#game';
import { PANEL, ROW } from './measures';
import { findFrame, getWidth, Part } from './parts';

/**
 * Free space on both sides of the rewards panel, hence counted twice in getTextWidth().
 */
const PANEL_MARGIN = 12;

export class WeeklyGoalRowPropertySource extends Part<{
  goal: unknown;
  disabled: unknown;
  rewardsStyle: GoalRewardsStyle;
}> {
  readonly goal = PrefabBuilder.resolveProperty<WeeklyGoal>(this.options.goal, this.context);
  /** Its day has not come yet. */
  readonly disabled = PrefabBuilder.resolveProperty<boolean>(this.options.disabled, this.context);
  /**
   * Nothing in this class sets it. While it is true, showLock() also holds for a row that is not
   * disabled.
   */
  isOpeningLock = false;

  getSize(): Size {
    return { width: getWidth(), height: ROW.height };
  }

  /**
   * The position is the panel's middle. In a row 588 wide that is 588 - 68 - 12 = 508.
   */
  getPanelPosition(): Point {
    return { x: getWidth() - ROW.panelWidth / 2 - PANEL_MARGIN, y: ROW.height / 2 + 5 };
  }

  /**
   * What the icon's side and the panel leave over: 588 - 100 - 136 - 24 = 328 in a row 588 wide.
   */
  getTextWidth(): number {
    return getWidth() - ROW.textX - ROW.panelWidth - 2 * PANEL_MARGIN;
  }

  getTitleBox(): Size {
    return { width: this.getTextWidth(), height: 40 };
  }

  /**
   * Both the position and the options of the rewards come from here, so they follow the same
   * number of visible rewards.
   */
  calcRewardsLayout() {
    return calcRewardsLayout(this.options.rewardsStyle, PANEL, this.goal.countVisibleRewards());
  }

  getRewardsPosition(): Point {
    return this.calcRewardsLayout().position;
  }

  /**
   * The options of the layout come last and win over the fixed ones where the names are the same.
   */
  getRewardsOptions(): object {
    return {
      event: 'WEEKLY_GOALS',
      noShowControls: true,
      small: false,
      help: true,
      noPrefix: true,
      font: 'WEEKLY_GOALS_REWARD_TEXT',
      textMargin: -2,
      ...this.calcRewardsLayout().options,
    };
  }

  getLeftFrame(): FrameHandle | undefined {
    return findFrame(this.goal.isFinished() ? 'wg_goal_bg1_completed_png' : 'wg_goal_bg1_png');
  }

  getRightFrame(): FrameHandle | undefined {
    return findFrame(this.goal.isFinished() ? 'wg_goal_bg2_completed_png' : 'wg_goal_bg2_png');
  }

  getIcon(): FrameHandle | undefined {
    return findFrame(this.goal.getIcon() ?? '');
  }

  getIconText(): string | undefined {
    return this.goal.getIconText();
  }

  /** A level's bundles are not there on the map, so this one brings the board's capitals too. */
  getIconFont() {
    return CharView.FONTS[`${vandrel.settings.language}_board`] ?? vandrel.styles.FONTS.BOARD_TEXT;
  }

  getTitle(): string {
    return this.goal.getTitle();
  }

  getTarget(): number {
    return this.goal.target;
  }

  getProgress(): number {
    return this.goal.calcProgress();
  }

  getRewards(): RewardsList {
    return this.goal.reward;
  }

  getPluses(): string {
    return '+';
  }

  /**
   * A goal can be finished before its day, so `disabled` has to be checked as well.
   */
  canClaim(): boolean {
    return !this.disabled && this.goal.isRewardedAvailable();
  }

  /** Also full, for a goal that was reached before its day: nothing may look like a button there. */
  showProgress(): boolean {
    // Leaves three exclusive cases for a goal: the button, the progress, or the completed state.
    return !this.canClaim() && !this.goal.collected;
  }

  showCompleted(): boolean {
    return this.goal.collected;
  }

  showRewards(): boolean {
    return !this.disabled && !this.goal.collected;
  }

  /**
   * A single plus stands between two rewards, so any other number of them shows none.
   */
  showPluses(): boolean {
    return this.showRewards() && this.goal.countVisibleRewards() === 2;
  }

  /**
   * Disappears as soon as the goal is finished, even while its reward still waits to be collected.
   */
  showMagnifier(): boolean {
    return this.showRewards() && !this.goal.isFinished() && this.goal.hasHint();
  }

  showLock(): boolean {
    return this.disabled || this.isOpeningLock;
  }

  /**
   * Stricter than showCompleted(): a collected goal in a disabled row has the lock instead of the
   * checkmark.
   */
  showCheckmark(): boolean {
    return !this.disabled && this.goal.collected;
  }
}
