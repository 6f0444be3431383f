import {
  CallFunc,
  DelayTime,
  easeBackIn,
  easeBackOut,
  Hide,
  MoveTo,
  Node,
  type Point,
  ScaleTo,
  Sequence,
  Sprite,
} from '#engine';
import { bundles } from '../../../bundles/catalogue';
import type { VirtualJson } from '../../../bundles/VirtualJson';
import { Spine } from '../../../media/Spine';
import { FONTS } from '../../../ui/styles/fonts';
import { defineStyles } from '../../../ui/styles/styles';
import { generateImageText } from '../../../ui/text/texts';
import { vandrel } from '../../../vandrel';
import { put } from './parts';

const STYLE = defineStyles('StickersPackView', {
  /** Place of the number of stickers in it, from the middle. */
  stickersAmount: undefined as Point | undefined,
});

/** On the pack, and to be read in the second that it is seen. */
const AMOUNT_SIZE = 76;
const MOVE_SECONDS = 0.5;
const OPEN_SECONDS = 0.6;

/** The pack: it rises from below the screen, bursts open and sinks again. */
export class StickersPackView extends Node {
  readonly cardsIcon: Spine | Sprite;
  readonly lightAnimation: Spine;
  readonly particlePathAnimation: Spine;
  readonly particleAnimation: Spine;

  constructor(pack: VirtualJson | undefined, amount: number) {
    super();
    const { jsons } = bundles.stickers_reward_window!;
    const cardsIcon = pack ? new Spine(pack) : createHiddenPack();
    this.setAnchorPoint(0.5, 0.5);
    this.setContentSize(cardsIcon.width, cardsIcon.height);
    this.lightAnimation = put(this, new Spine(jsons.sticker_pack_light_json!));
    this.particleAnimation = put(this, new Spine(jsons.sticker_pack_particle_json!));
    this.cardsIcon = put(this, cardsIcon);
    this.particlePathAnimation = put(this, new Spine(jsons.sticker_pack_particle_track_json!));
    if (STYLE.stickersAmount) {
      const { x, y } = STYLE.stickersAmount;
      put(this, generateImageText(amount, { ...FONTS.STICKERS_PROGRESS_BAR_TEXT!, size: AMOUNT_SIZE }), x, y);
    }
    this.setCascadeOpacityEnabledRecursively();
    this.setVisible(false);
  }

  showAnimation(done: () => void): void {
    const place = this.getPosition();
    const screenBottom = this.parent!.convertToNodeSpace({ x: 0, y: 0 }).y;
    const hidePosition = { x: place.x, y: screenBottom - this.height };
    this.setPosition(hidePosition);
    this.setVisible(true);
    this.animatePack('idle', true);
    this.lightAnimation.setAnimation(0, 'idle', true);
    this.particleAnimation.setAnimation(0, 'animation', true);
    this.runAction(
      new Sequence(
        new MoveTo(MOVE_SECONDS, place).easing(easeBackOut()),
        new CallFunc(() => this.open()),
        new DelayTime(OPEN_SECONDS),
        new MoveTo(MOVE_SECONDS, hidePosition).easing(easeBackIn()),
        new Hide(),
        new CallFunc(() => done()),
      ),
    );
  }

  private open(): void {
    vandrel.effects.fire('stickers.window.pack.open', this);
    this.animatePack('open');
    this.particlePathAnimation.setAnimation(0, 'animation');
    this.lightAnimation.setAnimation(0, 'open');
    this.lightAnimation.runAction(new Sequence(new ScaleTo(0.5, 1, 2), new ScaleTo(0.1, 1)));
  }

  private animatePack(name: string, loop?: boolean): void {
    if (this.cardsIcon instanceof Spine) this.cardsIcon.setAnimation(0, name, loop);
  }
}

/** Without a skeleton only light and sparks are seen: the picture keeps the pack's place. */
function createHiddenPack(): Sprite {
  const picture = new Sprite(bundles.stickers_reward_window!.frames.sticker_pack_png);
  picture.setScale(0.6);
  picture.setOpacity(0);
  return picture;
}
