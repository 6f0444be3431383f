import {
  CallFunc,
  DelayTime,
  easeBackOut,
  Node,
  type PlaceRule,
  RepeatForever,
  ScaleTo,
  Sequence,
  Show,
  Sprite,
} from '#engine';
import { bundles } from '../../bundles/catalogue';
import { defineStyles } from '../../ui/styles/styles';

const STYLE = defineStyles('HardLevelWindowIcon', { rotation: -18 });

/** Above title and decorations. */
const ZORDER = 10;
const BEAT_SECONDS = 0.5;
const [SMALL, LARGE] = [0.9, 1.1];

/** The badge of a hard level, for the frame of a window that has loaded its bundle. */
export class HardLevelWindowIcon extends Sprite {
  static readonly BUNDLE = 'hard_level_icon';

  /** Nothing where the skin has no place for it. */
  static mark(frame: Node, place: PlaceRule | undefined): void {
    if (!place) return;
    const icon = new HardLevelWindowIcon();
    // An alignment counts with the scale, and a turn of the device meets the badge at any moment of its pulse.
    const spot = new Node();
    spot.setAnchorPoint(0.5, 0.5);
    spot.setContentSize(icon.getContentSize());
    spot.addChild(icon);
    icon.setPosition(icon.width / 2, icon.height / 2);
    frame.addChild(spot, ZORDER);
    spot.setAlignment(place);
    icon.pulseAnimation();
  }

  constructor() {
    super(bundles.hard_level_icon!.frames.hard_level_icon);
    this.setRotation(STYLE.rotation);
  }

  pulseAnimation(): void {
    this.stopAllActions();
    this.setScale(0.1);
    this.setVisible(false);
    const beat = new Sequence(new ScaleTo(BEAT_SECONDS, SMALL), new ScaleTo(BEAT_SECONDS, LARGE));
    const grow = new ScaleTo(BEAT_SECONDS, LARGE).easing(easeBackOut());
    const goOn = new CallFunc(() => this.runAction(new RepeatForever(beat)));
    this.runAction(new Sequence(new DelayTime(0.4), new Show(), grow, goOn));
  }
}
