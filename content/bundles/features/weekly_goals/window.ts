/*
 * Feeds the weekly goals window with data and steers it. The property source reads the current
 * week and computes sizes and positions for the prefab, while the controller reacts to events of
 * the week and to the choice of a day. The selected day lives in the source, the controller writes
 * it, and the goals have to be rebuilt before the new day shows. Rows and flags are kept as lists
 * of controllers, through which the window starts their animations.
 */
import type { Size } from '#engine';
import {
  animateFrame,
  ComponentMap,
  forMode,
  Messages,
  matchFontSizes,
  PrefabWindowController,
  Rebuildable,
  type UI,
  vandrel,
  vandrelEvents,
  type WindowNode,
} from '#game';
import { WeeklyGoalsFlagController } from './flag';
import { FLAG, ROW_STEPS } from './measures';
import { getWidth, Part, week } from './parts';
import { WeeklyGoalRowController } from './row';

const NAME = 'WeeklyGoalsWindow';
const LOCKS_DELAY_SECONDS = 0.25;

/** Outlives the content of a window, which a turn of the screen builds anew. */
const chosenDays = new WeakMap<WindowNode, number>();

export class WeeklyGoalsWindowPropertySource extends Part {
  /**
   * Starts at the current day. If the player had chosen another before a rebuild, onShow puts that
   * one back.
   */
  selectedDay = week().calcCurrentDay();

  override onCreate(): void {
    week().updatePointsGoals();
    week().updateGoalsRewards();
  }

  getTitle(): string {
    return Messages.get('WeeklyGoals.Title');
  }

  getTimeLeft(): number {
    return week().calcTimeLeft();
  }

  getPointsGoals(): number[] {
    return week().pointsGoals;
  }

  getTabsSize(): Size {
    return { width: getWidth(), height: FLAG.height + 12 };
  }

  getLineSize(): Partial<Size> {
    return { width: getWidth() };
  }

  /**
   * Centres each flag in an equal share of the width. With a width of 700 and seven days the step
   * is 100, and the flags stand at 50, 150 and so on up to 650.
   */
  getDays() {
    const step = getWidth() / week().goals.length;
    return week().goals.map((_, index) => ({ index, position: { x: (index + 0.5) * step, y: 62 } }));
  }

  getGoalsSize(): Size {
    return { width: getWidth(), height: vandrel.WeeklyGoals.DAILY_AMOUNT * forMode(ROW_STEPS) };
  }

  /**
   * The y axis points up, so the first goal gets the greatest y. With three rows and a step of 100
   * the height is 300, and the rows stand at 250, 150 and 50.
   */
  getGoals() {
    const { width, height } = this.getGoalsSize();
    const step = forMode(ROW_STEPS);
    return week()
      .giveGoals(this.selectedDay)
      .map((goal, index) => ({ goal, position: { x: width / 2, y: height - (index + 0.5) * step } }));
  }

  isSelectedDayClosed(): boolean {
    return week().isDayClosed(this.selectedDay);
  }

  isSquare(): boolean {
    const { resolution } = vandrel;
    return !resolution.isVertical() && !resolution.isHorizontal();
  }

  isUpright(): boolean {
    return vandrel.resolution.isVertical();
  }

  isSideways(): boolean {
    return vandrel.resolution.isHorizontal();
  }

  /**
   * The && between the sentences is a marker: the one-line version shows an icon there, and
   * getFootnoteLines turns it into a line break.
   */
  getFootnote(): string {
    return `${Messages.get('WeeklyGoals.Footnote1')} && ${Messages.get('WeeklyGoals.Footnote2')}`;
  }

  getFootnoteLines(): string {
    return this.getFootnote().replace(' && ', '\n');
  }

  getFootnoteBox(): Size {
    return { width: getWidth() - 40, height: this.isSquare() ? 38 : 76 };
  }
}

export class WeeklyGoalsWindowController extends PrefabWindowController {
  /** For which the content was built. */
  private readonly mode = vandrel.resolution.mode;
  /**
   * The day this content reckons with, which may differ from the selected one. catchUp compares it
   * with the calendar.
   */
  private today = week().calcCurrentDay();
  /** From top to bottom. */
  private rows: WeeklyGoalRowController[] = [];
  private flags: WeeklyGoalsFlagController[] = [];

  private get source(): WeeklyGoalsWindowPropertySource {
    return ComponentMap.get(this.node, WeeklyGoalsWindowPropertySource)!;
  }

  override onReady(): void {
    const { node, view } = this;
    // It has its name already when it is built again after a turn.
    if (view.name !== NAME) vandrel.playSession.logAvg(vandrelEvents.WEEKLY_GOALS_OPEN);
    view.name = NAME;
    animateFrame(view, this.find('background')!);
    this.flags = this.find('tabs')!.children.map(
      (flag) => ComponentMap.get(flag, WeeklyGoalsFlagController)!,
    );
    this.listRows();
    week().on('collectGoal', () => this.reorder(), node);
    week().on('changeDay', () => this.showToday(), node);
    week().on('updateProgress', () => this.catchUp(), node);
    // The new week opens its own.
    week().on('updateGoals', () => this.closeWindow(), node);
  }

  override onShow(): void {
    super.onShow();
    for (const [index, flag] of this.flags.entries()) flag.behavior.dropIn(0.05 * index);
    // Day 0 is a valid choice, so the test is for undefined and not for a falsy value.
    const day = chosenDays.get(this.view);
    if (day === undefined) this.showRows();
    else this.selectDay(this.context, day);
  }

  override onClose(): void {
    super.onClose();
    week().giveFinalPrize();
  }

  override onAfterResize(): void {
    // A resize within the same mode keeps the content as it is.
    if (this.mode !== vandrel.resolution.mode) this.rebuild();
  }

  /** Midnight opens a day, and the server's copy replaces the goals: the old rows could not be claimed. */
  private catchUp(): void {
    const goals = week().goals.flat();
    // Compares the goal objects themselves, so a fresh copy with equal contents still counts as
    // replaced.
    const isReplaced = this.rows.some(({ source }) => !goals.includes(source.goal));
    if (isReplaced || this.today !== week().calcCurrentDay()) this.rebuild();
  }

  /**
   * The order is essential. The day is set before the rebuild, because getGoals reads it then, and
   * the rows are listed afterwards, because the rebuild replaces them.
   */
  selectDay(_context: unknown, day: number): void {
    this.source.selectedDay = day;
    chosenDays.set(this.view, day);
    this.renew('goals');
    this.listRows();
    for (const flag of this.flags) flag.selectDay(day);
    this.showRows();
  }

  private showToday(): void {
    // Brought up to date first, so that a later catchUp finds no difference and does not rebuild
    // the window for the same change of day.
    this.today = week().calcCurrentDay();
    this.selectDay(this.context, this.today);
    this.renew('timer');
  }

  private renew(name: string): void {
    ComponentMap.get(this.find(name)!, Rebuildable)!.rebuild();
  }

  private listRows(): void {
    this.rows = this.find('goals')!.children.map((row) => ComponentMap.get(row, WeeklyGoalRowController)!);
    // Each title is fitted to its box separately, so the sizes are evened out across the rows.
    matchFontSizes(this.rows.map((row) => row.find<UI.LabelTTF>('goalTitle')!));
  }

  private showRows(): void {
    const { rows } = this;
    const day = this.source.selectedDay;
    for (const [index, row] of rows.entries()) row.behavior.showUp(0.04 * index);
    // The locks open once for a day: not while it is closed, and not again after markDayShown
    // below.
    if (week().isDayClosed(day) || week().wasDayShown(day)) return;
    vandrel.effects.fire('weekly_goals.tab.unlock', this.node);
    // The locks open one after another, the first after 0.25 seconds, the second after 0.4, the
    // third after 0.55.
    for (const [index, row] of rows.entries()) row.behavior.openLock(LOCKS_DELAY_SECONDS + 0.15 * index);
    if (day === week().calcCurrentDay()) this.flags[day]?.openLock();
    week().markDayShown(day);
  }

  /** The row that was just claimed is the highest of the claimed ones. It goes to the end. */
  private reorder(): void {
    const { rows } = this;
    const from = rows.findIndex(({ source }) => source.goal.collected);
    // Nothing moves if no row is claimed or if the claimed one is already last.
    if (from < 0 || from === rows.length - 1) return;
    // Collected before the list changes. They are the places the rows are heading for, not their
    // present positions, so a claim during a running move still gives the right slots.
    const places = rows.map(({ behavior }) => behavior.place);
    const claimed = rows.splice(from, 1)[0]!;
    rows.push(claimed);
    // Rows above the claimed one stay put. If B is claimed in A, B, C, D, the order becomes A, C,
    // D, B: C and D rise by one slot and B takes the last.
    for (const [offset, row] of rows.slice(from).entries()) {
      // The claimed row leaves after one second, and the others follow at 1.1, 1.2 and so on.
      const delay = row === claimed ? 1 : 1 + 0.1 * (offset + 1);
      row.behavior.moveTo(places[from + offset]!, delay, row === claimed);
    }
  }
}
