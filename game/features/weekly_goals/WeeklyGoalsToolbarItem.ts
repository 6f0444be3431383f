import { CountDown } from '../../hud/timers/CountDown';
import { ToolbarItem } from '../../hud/toolbar';
import { vandrel } from '../../vandrel';
import { isOnMainLocation } from './WeeklyGoal';
import type { WeeklyGoals } from './WeeklyGoals';

/** Counts down to the end of the week, and is marked while a goal waits to be claimed. */
export class WeeklyGoalsToolbarItem extends ToolbarItem {
  override countdown = new CountDown(undefined, { permanent: true });

  constructor(private readonly goals: WeeklyGoals) {
    super(ToolbarItem.WEEKLY_GOALS);
    for (const event of ['updatePoints', 'changeDay', 'updateProgress'] as const) {
      goals.on(event, () => this.onChangeState());
    }
    goals.on('updateGoals', () => {
      this.onChangeState();
      vandrel.toolbar.updateItems();
    });
    // In another time zone the week ends at another moment.
    vandrel.gameManager.on('resume', () => this.onChangeState());
    this.enable();
    this.onChangeState();
  }

  onChangeState(): void {
    if (this.goals.calcAllRewards()) this.mark();
    else this.unmark();
    this.countdown.resetTimeLeft(this.goals.calcTimeLeft());
    this.countdown.nextSecond(Date.now());
  }

  override isVisible(): boolean {
    return isOnMainLocation() && this.goals.isAvailable();
  }

  override onClick(): void {
    this.goals.displayWindow();
  }
}
