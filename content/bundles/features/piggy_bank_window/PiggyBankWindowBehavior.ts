/*
 * Plays the bank window's animations on nodes it finds by the names given in the prefab. It
 * decides nothing about the mission: the controller tells it what to show and when, and it only
 * starts actions without reporting their end. The pig's breathing is the exception, as it starts
 * by itself and runs on.
 */
import { CallFunc, DelayTime, easeInOut, FadeIn, type Node, RepeatForever, ScaleTo, Sequence } from '#engine';
import {
  ComponentUtils,
  type ScaledProgressBar,
  ScriptComponent,
  type Spine,
  type TextWithIcon,
  vandrel,
} from '#game';

const PULSE_SECONDS = 0.2;
const BREATH_SECONDS = 1.2;

export class PiggyBankWindowBehavior extends ScriptComponent<{
  balance: { scale: number };
  button: { scale: number };
}> {
  /**
   * Found is only a cast, so the caller must know the node's type. Pass within for names that
   * occur more than once, such as goalLight.
   */
  private find<Found extends Node = Node>(name: string, within: Node = this.node): Found {
    return ComponentUtils.findChildByName(within, name) as Found;
  }

  override onReady(): void {
    const breathe = (x: number, y: number) => new ScaleTo(BREATH_SECONDS, x, y).easing(easeInOut(2));
    // Acts on the node that holds all the stage pictures, so the breath goes on unbroken when the
    // picture changes.
    this.find('pig').runAction(new RepeatForever(new Sequence(breathe(0.99, 1.03), breathe(1, 1))));
  }

  showProgress(amount: number, texts: readonly string[], seconds: number): void {
    // Takes the amount itself, not a percentage, since the prefab gives the bar the bank's maximum
    // as its goal.
    this.find<ScaledProgressBar>('bar').setPercentage(amount, { animated: true, time: seconds });
    const balance = this.find<TextWithIcon>('balance');
    // What the two pulses leave is shared among the texts: (0.8 - 0.4) / 10 = 0.04. Seconds must
    // therefore exceed 0.4.
    const pause = (seconds - 2 * PULSE_SECONDS) / texts.length;
    // The last text follows the one before it without a pause.
    const counting = texts.flatMap((text, index) => [
      new DelayTime(index < texts.length - 1 ? pause : 0),
      new CallFunc(() => balance.setString(text)),
    ]);
    // A count still running would go on writing its old texts and fight over the scale.
    balance.stopAllActions();
    balance.runAction(
      new Sequence([
        new ScaleTo(PULSE_SECONDS, this.options.balance.scale),
        vandrel.effects.fireAction('piggybank.load'),
        ...counting,
        new ScaleTo(PULSE_SECONDS, 1),
      ]),
    );
  }

  showStage(stage: number, oldStage: number): void {
    const [picture, old] = [this.find(`picture${stage}`), this.find(`picture${oldStage}`)];
    // The new picture fades in on top of the old one, which is hidden only afterwards, so the
    // backdrop never shows through between them.
    picture.setLocalZOrder(old.getLocalZOrder() + 1);
    picture.setOpacity(0);
    picture.setVisible(true);
    picture.runAction(new Sequence(new FadeIn(0.3), new CallFunc(() => old.setVisible(false))));
  }

  showGoalLight(index: number): void {
    const goal = this.find(`goal${index}`);
    playOnce(this.find<Spine>('goalLight', goal), 'multiple');
    goal.runAction(new Sequence(new DelayTime(0.1), vandrel.effects.fireAction('piggybank.coins.light')));
  }

  unlockButton(): void {
    playOnce(this.find<Spine>('buttonLight'), 'animation');
    this.find('buyButton').runAction(
      new Sequence(new ScaleTo(0.5, this.options.button.scale), new ScaleTo(0.3, 1)),
    );
  }
}

/**
 * The animation does not loop, so its completion can hide the light again until the next call.
 */
function playOnce(light: Spine, animation: string): void {
  light.setVisible(true);
  light.setAnimation(0, animation, false);
  light.setCompleteListenerOnce(() => light.setVisible(false));
}
