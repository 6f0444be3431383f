import { CallFunc, DelayTime, Node, ScaleTo, Sequence } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { vandrelEvents } from '../../core/vandrelEvents';
import { showUp } from '../../media/animations/appearing';
import { coinCloud } from '../../media/animations/coinCloud';
import { Spine } from '../../media/Spine';
import { Reward } from '../../player/rewards/Reward';
import { defineStyles } from '../../ui/styles/styles';
import { vandrel } from '../../vandrel';

const STYLE = defineStyles('BonusLevelComponent', { width: 308, height: 280 });

const SHOW_DELAY_SECONDS = 0.2;
const OPEN_SECONDS = 0.8;
const FLIGHT_SECONDS = 0.8;
const LEAVE_SECONDS = 0.3;

/** The chest of the victory window. Its coins are the player's from the moment in which it is made. */
export class BonusLevelComponent extends Node {
  private readonly reward: Reward;
  private chest?: Spine;

  constructor(readonly coins: number) {
    super();
    this.reward = new Reward('hard', coins, { event: vandrelEvents.EARN.BONUS_LEVEL_REWARD });
    this.reward.receiveReward();
    vandrel.dataLoader.processSaveQueue();
    // A chest that never opens must not leave the counter behind.
    this.addCleaner(() => this.reward.updateViewAmount());

    this.setAnchorPoint(0.5, 0.5);
    this.setContentSize(STYLE.width, STYLE.height);
  }

  showUp(): void {
    if (this.chest) return;
    const chest = new Spine(bundles.bonus_level!.jsons.bonus_chest_horizontal_json!);
    this.chest = chest;
    chest.setAnimation(0, 'animation', true);
    chest.setScale(this.width / chest.width);
    chest.setPosition(this.width / 2, this.height / 2);
    chest.setVisible(false);
    this.addChild(chest);
    // The chest stands in the place of the victory's picture, and sounds for it.
    const sound = new CallFunc(() => vandrel.effects.fire('victory.window.bonus_animation', this));
    chest.runAction(new Sequence([new DelayTime(SHOW_DELAY_SECONDS), sound, showUp(chest, { flash: true })]));
  }

  receiveRewards(done?: () => void): void {
    const leave = () => {
      this.removeFromParent();
      done?.();
    };
    if (!this.coins) {
      leave();
      return;
    }
    this.chest?.setAnimation(0, 'open', false);
    this.runAction(
      new Sequence([
        new DelayTime(OPEN_SECONDS),
        coinCloud(this, { reward: this.coins }),
        new DelayTime(FLIGHT_SECONDS),
        new CallFunc(() => this.reward.updateViewAmount()),
        new ScaleTo(LEAVE_SECONDS, 0.2),
        new CallFunc(leave),
      ]),
    );
  }
}
