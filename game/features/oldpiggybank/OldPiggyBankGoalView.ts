import { color, DelayTime, Node, Sequence, Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { addEntries } from '../../core/addEntry';
import { formatAmount } from '../../core/texts';
import { Spine } from '../../media/Spine';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { generateOnlyText } from '../../ui/text/texts';
import { findIcon } from '../../ui/widgets/textIcons';
import { vandrel } from '../../vandrel';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    OLD_PIGGY_BANK_BALANCE_FONT: FontStyle;
    OLD_PIGGY_BANK_GOAL_FONT: FontStyle;
  }
}

const GOLD = color(255, 226, 64);

addEntries(FONTS, {
  OLD_PIGGY_BANK_BALANCE_FONT: { size: 50, color: GOLD },
  OLD_PIGGY_BANK_GOAL_FONT: { size: 35, color: GOLD },
});

const STYLE = defineStyles('OldPiggyBankGoalView', { icon: { height: 60 }, text: { y: -50, width: 96 } });

const ICON_MARK_LENGTH = 2;

/** A coin on the bar, with its amount below. */
export class OldPiggyBankGoalView extends Node {
  private readonly light = new Spine(bundles.piggy_bank!.jsons.coin_light!);

  constructor(goalText: string) {
    super();
    this.light.setSkin('yellow');
    this.light.setVisible(false);
    const icon = new Sprite(findIcon(goalText.slice(0, ICON_MARK_LENGTH), STYLE.icon.height));
    icon.setScale(STYLE.icon.height / icon.height);
    const plate = new Sprite(bundles.piggy_bank!.frames.goal_bg);
    const goal = formatAmount(Number(goalText.slice(ICON_MARK_LENGTH)));
    const amount = generateOnlyText(goal, FONTS.OLD_PIGGY_BANK_GOAL_FONT);
    amount.fitTo(STYLE.text.width);
    for (const part of [plate, amount]) part.setPosition(0, STYLE.text.y);
    for (const part of [this.light, plate, amount, icon]) this.addChild(part);
  }

  showLight(): void {
    const { light } = this;
    light.setVisible(true);
    light.setAnimation(0, 'multiple', false);
    light.setCompleteListenerOnce(() => light.setVisible(false));
    this.runAction(new Sequence(new DelayTime(0.1), vandrel.effects.fireAction('piggybank.coins.light')));
  }
}
