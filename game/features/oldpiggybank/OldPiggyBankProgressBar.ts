import { type Action, CallFunc, DelayTime, Sequence, Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { ScaledProgressBar } from '../../hud/bars/ScaledProgressBar';
import { defineStyles } from '../../ui/styles/styles';
import { vandrel } from '../../vandrel';
import { OldPiggyBankGoalView } from './OldPiggyBankGoalView';
import type { OldPiggyBankMissionLogic } from './OldPiggyBankMissionLogic';

const STYLE = defineStyles('OldPiggyBankProgressBar', { length: 550, target: { y: 66 } });

const MOVE_SECONDS = 0.8;
const GOAL_PAUSE_SECONDS = 2;
const TOLERANCE = 0.01;

/** From the amount that was last shown to the present one, with a rest at each goal on the way. */
export class OldPiggyBankProgressBar extends ScaledProgressBar {
  private readonly goals = new Map<number, OldPiggyBankGoalView>();
  private readonly target = new Sprite(bundles.old_piggy_bank_window!.frames.target_mark);

  constructor(private readonly logic: OldPiggyBankMissionLogic) {
    super({ type: ScaledProgressBar.Types.green, to: logic.getMaxAmount() });
    this.setLength(STYLE.length);
    this.setPercentage(logic.getLastShowAmountProgress());
    for (const goal of logic.getProgressGoals()) {
      const view = new OldPiggyBankGoalView(logic.getGoal(goal));
      view.setPosition(this.findX(goal), this.height / 2);
      this.addChild(view, 1);
      this.goals.set(goal, view);
    }
    this.target.setPosition(this.findX(logic.amount), STYLE.target.y);
    this.addChild(this.target, 2);
    logic.updateProgress = this.createListener(() => this.updateProgress());
  }

  private findX(amount: number): number {
    return this.width * this.logic.calculateProgress(amount);
  }

  updateProgress(): void {
    const { logic } = this;
    const { amount } = logic;
    const shown = logic.getLastShowAmountProgress();
    if (Math.abs(amount - shown) < TOLERANCE) return;
    vandrel.effects.fire('piggybank.window.progress');
    const passed = [...this.goals].filter(([goal]) => shown < goal && goal <= amount);
    const steps = passed.flatMap(([goal, view]) => [
      ...this.moveTo(goal, () => {
        view.showLight();
        logic.showBottomButtonPriceWithAnimation();
        if (goal === amount) logic.setBalance(amount);
      }),
      new DelayTime(GOAL_PAUSE_SECONDS),
    ]);
    const end = this.moveTo(amount, () => {
      logic.setBalance(amount);
      this.target.setPosition(this.findX(amount), STYLE.target.y);
    });
    this.runAction(new Sequence([...steps, ...end]));
  }

  private moveTo(amount: number, arrive: () => void): Action[] {
    const start = () => this.setPercentage(amount, { animated: true, time: MOVE_SECONDS });
    return [new CallFunc(start), new DelayTime(MOVE_SECONDS), new CallFunc(arrive)];
  }
}
