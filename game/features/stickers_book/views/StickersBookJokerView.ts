import { easeInOut, easeOut, Node, ScaleTo, Sequence } from '#engine';
import { bundles } from '../../../bundles/catalogue';
import { createOneShot } from '../../../media/animations/skeletons';
import { FONTS } from '../../../ui/styles/fonts';
import { defineStyles } from '../../../ui/styles/styles';
import { generateImageText } from '../../../ui/text/texts';
import { vandrel } from '../../../vandrel';
import { fillCounter } from './parts';

const STYLE = defineStyles('StickersBookJokerView', { billet: { width: 100 } });

/** How many jokers the player holds. */
export class StickersBookJokerView extends Node {
  private readonly amount = generateImageText(vandrel.stickersBook!.jokers, FONTS.STICKERS_PROGRESS_BAR_TEXT);
  private readonly image: Node;

  constructor(private readonly bundleName: string) {
    super();
    this.name = 'jokers';
    const { double_joker_png, number_bg_png } = bundles[bundleName]!.frames;
    this.image = fillCounter(this, double_joker_png!, number_bg_png!, this.amount, STYLE.billet.width);
    vandrel.stickersBook!.on('updateJokersAmount', (jokers) => this.updateAmount(jokers), this);
  }

  updateAmount(jokers: number): void {
    this.amount.setString(jokers);
  }

  animateCollect(): void {
    vandrel.effects.fire('stickers.book.joker.shine', this);
    this.runAction(
      new Sequence(new ScaleTo(0.2, 1.15).easing(easeOut(2)), new ScaleTo(0.3, 1).easing(easeInOut(2))),
    );
    const shine = createOneShot(bundles[this.bundleName]!.jsons.joker_completed_json!);
    shine.setPosition(this.image.getPosition());
    this.addChild(shine);
  }
}
