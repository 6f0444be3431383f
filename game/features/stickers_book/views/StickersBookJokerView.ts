import { easeInOut, easeOut, Node, ScaleTo, Sequence, Sprite } from '#engine';
import { bundles } from '../../../bundles/catalogue';
import { createOneShot } from '../../../media/animations/skeletons';
import { FONTS } from '../../../ui/styles/fonts';
import { defineStyles } from '../../../ui/styles/styles';
import { generateImageText } from '../../../ui/text/texts';
import { vandrel } from '../../../vandrel';
import { fillCounter, put } from './parts';

const STYLE = defineStyles('StickersBookJokerView', {
  /** Without it the count stands in a circle at the lower right of the picture. */
  withBillet: true,
  billet: { width: 100 },
  circle: { dx: 34, dy: -26, textWidth: 80 },
});

/** How many jokers the player holds. */
export class StickersBookJokerView extends Node {
  private readonly amount = generateImageText(vandrel.stickersBook!.jokers, FONTS.STICKERS_PROGRESS_BAR_TEXT);
  private readonly image: Node;

  constructor(private readonly bundleName: string) {
    super();
    this.name = 'jokers';
    const { double_joker_png, number_bg_png } = bundles[bundleName]!.frames;
    this.image = STYLE.withBillet
      ? fillCounter(this, double_joker_png!, number_bg_png!, this.amount, STYLE.billet.width)
      : this.fillWithCircle();
    vandrel.stickersBook!.on('updateJokersAmount', (jokers) => this.updateAmount(jokers), this);
  }

  private fillWithCircle(): Node {
    const { double_joker_png, joker_bg_png } = bundles[this.bundleName]!.frames;
    const { dx, dy, textWidth } = STYLE.circle;
    const image = new Sprite(double_joker_png);
    this.setAnchorPoint(0.5, 0.5);
    this.setContentSize(image.width, image.height);
    put(put(this, new Sprite(joker_bg_png), dx, dy, 2), this.amount).fitTo(textWidth);
    return put(this, image, 0, 0, 1);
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
