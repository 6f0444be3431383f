import { DelayTime, easeIn, FadeIn, Node, type PlaceRule, Sequence, Show } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { addEntries } from '../../core/addEntry';
import { createLoop } from '../../media/animations/skeletons';
import { COLORS } from '../../ui/styles/colors';
import { DECORATORS } from '../../ui/styles/decorators';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { createBalancedText } from '../../ui/text/paragraphs';
import { vandrel } from '../../vandrel';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    LOADING_ANIMATION_TEXT: FontStyle;
  }
}

addEntries(FONTS, {
  LOADING_ANIMATION_TEXT: {
    size: 45,
    color: COLORS.WHITE,
    stroke: DECORATORS.WINDOW_WHITE_TEXT_STROKE,
    shadow: DECORATORS.WHITE_TEXT_SHADOW,
  },
});

interface LoadingStyle {
  text?: PlaceRule & { width: number; height: number };
  animation: { verticalScale: number };
}

const STYLE = defineStyles<LoadingStyle>('LoadingAnimation', {
  text: { x: { align: 'center' }, y: { align: 'center', dy: -100 }, width: 400, height: 70 },
  animation: { verticalScale: 0.7 },
});

/** A wait that ends sooner is not worth a spinner. */
const DELAY_SECONDS = 0.1;
/** At first it is only a breath: half a second of "Loading" would be a flash before whatever comes. */
const FADE_SECONDS = 0.7;
const FADE_EASING = 3;

/** The spinner, with a word below it. */
export class LoadingAnimation extends Node {
  constructor() {
    super();
    this.setAnchorPoint(0.5, 0.5);
    // A skeleton shows itself with its first animation; this node is shown when it is asked for.
    this.addChild(createLoop(bundles.main!.jsons.wait_json!, 'idle'));
    if (vandrel.resolution.isVertical()) this.setScale(STYLE.animation.verticalScale);
    if (STYLE.text) this.addText(STYLE.text);
    this.setCascadeOpacityEnabledRecursively();
  }

  subscribeToModel(): void {
    vandrel.loading.on('show', () => this.showLoading(), this);
    vandrel.loading.on('hide', () => this.hideLoading(), this);
  }

  showLoading(): void {
    this.stopAllActions();
    if (!this.visible) this.setOpacity(0);
    const fade = new FadeIn(FADE_SECONDS).easing(easeIn(FADE_EASING));
    this.runAction(new Sequence(new DelayTime(DELAY_SECONDS), new Show(), fade));
  }

  hideLoading(): void {
    this.stopAllActions();
    this.setVisible(false);
  }

  private addText(style: NonNullable<LoadingStyle['text']>): void {
    const text = Messages.has('Loading') ? Messages.get('Loading') : 'Loading';
    const label = createBalancedText(text, FONTS.LOADING_ANIMATION_TEXT!, style.width, style.height);
    this.addChild(label, 1);
    label.setAlignment(style);
  }
}
