/*
 * Makes the day flags work as tabs. The property source knows the flag's day, whether it is closed
 * or selected, and so which frame it has. The behavior moves the flag between its resting, hovered
 * and selected places, and the controller connects input to both. A click merely reports the day
 * through `onSelect`; the flag itself changes when selectDay() is called, which a flag needs for
 * losing the selection too.
 */
import { easeBackOut, easeOut, type FrameHandle, MoveTo, Show } from '#engine';
import { PrefabBuilder, Rebuildable, type Spine, UI, vandrel } from '#game';
import { after, findFrame, openLock, Part, week } from './parts';

/** Share of the way that a selected flag moves. */
const HOVER_PART = 0.3;

export class WeeklyGoalsFlagPropertySource extends Part<{
  index: unknown;
  dayFont: string;
  dayClosedFont: string;
}> {
  readonly index = PrefabBuilder.resolveProperty<number>(this.options.index, this.context);
  /**
   * Starts with the current day and is changed by selectDay().
   */
  selectedDay = week().calcCurrentDay();
  isOpeningLock = false;

  getName(): string {
    return `day${this.getDay()}`;
  }

  isClosed(): boolean {
    return week().isDayClosed(this.index);
  }

  isSelected(): boolean {
    return this.index === this.selectedDay;
  }

  getFrame(): FrameHandle | undefined {
    if (this.isClosed())
      return findFrame(this.isSelected() ? 'wg_flag_close_current_png' : 'wg_flag_close_png');
    return findFrame(this.isSelected() ? 'wg_flag_current_png' : 'wg_flag_open_png');
  }

  getDay(): string {
    return String(this.index + 1);
  }

  getDayFont(): string {
    return this.isClosed() ? this.options.dayClosedFont : this.options.dayFont;
  }

  /**
   * During the opening the day is no longer closed, so `isOpeningLock` keeps the lock there to be
   * animated.
   */
  showLock(): boolean {
    return this.isClosed() || this.isOpeningLock;
  }

  getRewardsAmount(): string {
    return String(week().calcAvailableRewards(this.index, week().calcCurrentDay()));
  }

  hasRewards(): boolean {
    return Number(this.getRewardsAmount()) > 0;
  }
}

export class WeeklyGoalsFlagBehavior extends Part<{ showUp: number; extendOffsetY: number }> {
  isHovered = false;
  private baseY?: number;

  /**
   * The resting height is remembered at the first call, so that has to come before any movement.
   * Later `node.y` may be somewhere on the way. With an `extendOffsetY` of -20 a hovered flag goes
   * to the base - 6 and a selected one to the base - 20, hovered or not.
   */
  private getPlace() {
    this.baseY ??= this.node.y;
    const hovered = this.isHovered ? HOVER_PART : 0;
    const share = this.sibling(WeeklyGoalsFlagPropertySource).isSelected() ? 1 : hovered;
    return { x: this.node.x, y: this.baseY + share * this.options.extendOffsetY };
  }

  dropIn(delaySeconds: number): void {
    const { node } = this;
    // Taken before setPosition(), or the raised start would be remembered as the resting height.
    const place = this.getPlace();
    node.stopAllActions();
    node.setVisible(false);
    node.setPosition(place.x, place.y + this.options.showUp * node.height);
    node.runAction(after(delaySeconds, new Show(), new MoveTo(0.4, place).easing(easeBackOut())));
  }

  moveToPlace(seconds: number): void {
    const { node } = this;
    // This may interrupt dropIn() during its delay, when the flag is still hidden and its Show
    // will not run any more, so it is made visible here.
    node.stopAllActions();
    node.setVisible(true);
    node.runAction(new MoveTo(seconds, this.getPlace()).easing(easeOut(2)));
  }
}

export class WeeklyGoalsFlagController extends Part<{ onSelect: unknown }> {
  /**
   * The frame of the last build, by which selectDay() sees whether a rebuild is needed.
   */
  private shownFrame?: FrameHandle;

  get source(): WeeklyGoalsFlagPropertySource {
    return this.sibling(WeeklyGoalsFlagPropertySource);
  }

  get behavior(): WeeklyGoalsFlagBehavior {
    return this.sibling(WeeklyGoalsFlagBehavior);
  }

  override onAttach(): void {
    const { node, source } = this;
    const { effects, config } = vandrel;
    const select = PrefabBuilder.resolveCallback<(day: number) => void>(this.options.onSelect, this.context);
    const onClick = () => {
      if (source.isSelected()) return;
      effects.fire('weekly_goals.tab.select', node);
      effects.fire('weekly_goals.tab.click', node);
      select(source.index);
    };
    // The hover state is recorded even for a selected flag, which does not move. When it loses the
    // selection under the pointer, it then goes to the hovered place and not to rest.
    const hover = (isHovered: boolean) => {
      this.behavior.isHovered = isHovered;
      if (source.isSelected()) return;
      if (isHovered) effects.fire('weekly_goals.tab.transition', node);
      this.behavior.moveToPlace(0.12);
    };
    // In debug mode a double click on a closed flag moves the week on to that day.
    const skipToDay = () => source.isClosed() && week().changeDay(source.index);
    UI.onClick(node, onClick, {
      interactiveScale: false,
      onDoubleClick: config.debugMode ? skipToDay : undefined,
    });
    UI.applyHover(node, {
      interactiveScale: false,
      onMouseOver: () => hover(true),
      onMouseOut: () => hover(false),
    });
    week().on('collectGoal', () => this.renew('attention'), node);
    this.shownFrame = source.getFrame();
  }

  selectDay(day: number): void {
    const { source } = this;
    // Has to change before getFrame() is asked, as the frame depends on it. A flag that was not
    // selected and still is not keeps its frame and is spared the rebuild, unless its day has
    // opened meanwhile.
    source.selectedDay = day;
    if (source.getFrame() !== this.shownFrame) this.sibling(Rebuildable).rebuild();
    this.shownFrame = source.getFrame();
    this.behavior.moveToPlace(0.2);
  }

  openLock(): void {
    const { source } = this;
    // Set just for renew(), so that showLock() holds while the lock is built anew. Afterwards it
    // is reset, and a later rebuild of the open day has no lock. The openLock() called here is the
    // imported function, not this method.
    source.isOpeningLock = true;
    openLock(this.renew<Spine>('lock')!);
    source.isOpeningLock = false;
  }
}
