import { DelayTime, FadeIn, FadeOut, Hide, Node, Sequence, Show } from '#engine';
import { forMode } from '../../ui/layout/forMode';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { generateOnlyText } from '../../ui/text/texts';
import type { LabelTTF } from '../../ui/widgets/LabelTTF';
import { vandrel } from '../../vandrel';
import { createBackdrop } from './backdrop';

const STYLE = defineStyles('TapToContinue', { padding: 100 });
const UPRIGHT_SCALE = 0.8;
/** Multiples of the text's size: the outer third of the picture fades out. On a wide screen the prize stands right above. */
const GROUND = { x: 2.2, y: [7, 7, 3.4] };

export interface TapTextOptions {
  text?: string;
  font?: FontStyle;
}

/** Board and wheel leave before the outcome shows. */
function isWheelBehind(): boolean {
  return vandrel.environment.isGameScene() && !vandrel.Game.currentGame?.outcome;
}

/** The text under a reward that says how to go on. It comes late, so that one looks at the reward first. */
export class TapToContinue extends Node {
  protected readonly label: LabelTTF;
  /** In a level the text stands on the letters of the wheel, which shine through the shadow. */
  private readonly ground = isWheelBehind() ? createBackdrop() : undefined;

  constructor({ text = '', font = FONTS.CLOSE_TEXT! }: TapTextOptions = {}) {
    super();
    this.setAnchorPoint(0.5, 0.5);
    this.cascadeOpacityEnabled = true;
    this.label = generateOnlyText(text, font);
    if (this.ground) this.addChild(this.ground);
    this.addChild(this.label);
    this.setOpacity(0);
    this.setVisible(false);
    this.onResize();
  }

  onResize(): void {
    const { label } = this;
    const { width } = vandrel.resolution.getSceneSize();
    const isUpright = vandrel.resolution.isVertical();
    label.setWrapWidth(isUpright ? width : 0);
    this.setContentSize(label.width, label.height);
    label.setPosition(label.width / 2, label.height / 2);
    const { ground } = this;
    // Another maker's art has no picture for it.
    if (ground?.width) {
      ground.setPosition(label.getPosition());
      ground.setScale(
        (GROUND.x * label.width) / ground.width,
        (forMode(GROUND.y) * label.height) / ground.height,
      );
    }
    this.setScale(Math.min((width - STYLE.padding) / (this.width || 1), isUpright ? UPRIGHT_SCALE : 1));
  }

  show(): void {
    this.runAction(new Sequence(new FadeOut(0), new DelayTime(0.5), new Show(), new FadeIn(1)));
  }

  hide(instant?: boolean): void {
    this.stopAllActions();
    if (instant) this.setVisible(false);
    else this.runAction(new Sequence(new FadeOut(0.1), new Hide()));
  }
}
