import {
  color,
  DelayTime,
  director,
  easeInOut,
  Node,
  type Point,
  RepeatForever,
  Sequence,
  Sprite,
} from '#engine';
import { bundles } from '../../bundles/catalogue';
import { addEntries } from '../../core/addEntry';
import type { Availability } from '../../core/config';
import type { ScaledProgressBar } from '../../hud/bars/ScaledProgressBar';
import { Glare } from '../../media/actions/Glare';
import { Spine } from '../../media/Spine';
import { fitToBox } from '../../ui/layout/fitting';
import { COLORS } from '../../ui/styles/colors';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { generateOnlyText } from '../../ui/text/texts';
import type { LabelTTF } from '../../ui/widgets/LabelTTF';
import { vandrel } from '../../vandrel';
import { getLoadingText } from './loadingTexts';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    LOADING_TEXT: FontStyle;
  }
}

addEntries(FONTS, {
  LOADING_TEXT: {
    size: 40,
    color: COLORS.WHITE,
    stroke: { color: color(86, 47, 33), size: 3 },
    fnt: true,
  },
});

const STYLE = defineStyles('LoaderSceneBackground', {
  pointer: { dx: -70, dy: 0 },
  topDecorator: { x: { align: 'center' }, y: { align: 'top', dy: 47 } },
} as const);

const LOGO_ZORDER = 10;
const BAR_ZORDER = 11;
const TEXT_SHARE_OF_WIDTH = 0.9;
const GLARE_SECONDS = 0.9;
const GLARE_PAUSE_SECONDS = 0.3;

/** The picture of the loader scene with logo, bar and text. All of them stand in slots of the picture's skeleton. */
export class LoaderSceneBackground extends Node {
  /** Pictures for some players, before all others. */
  static readonly BACKGROUNDS: readonly { bundle: string; available: Availability }[] = [];

  background?: Spine;
  logo?: Spine;
  customAnimation?: Spine;
  progressBar?: ScaledProgressBar;
  message?: LabelTTF;
  percent = 0;
  slowLoading = false;
  private hasProgress = true;

  /** It goes on where another has stood. */
  constructor(
    readonly bundleId: string,
    former?: LoaderSceneBackground,
  ) {
    super();
    this.setVisible(false);
    if (!former) return;
    this.slowLoading = former.slowLoading;
    this.hasProgress = former.hasProgress;
  }

  addBackground(): void {
    this.background = new Spine(bundles[this.bundleId]!.jsons.background_json!);
    this.background.setAnimation(0, 'animation', true);
    this.addChild(this.background, -1);
    this.setVisible(true);
    vandrel.resolution.showCanvas();
    this.addAnimations();
    this.onResize();
    // A game that starts in the background draws no frame by itself.
    if (director.isPaused()) director.mainLoop(0);
  }

  addAnimations(): void {
    const { logo_json, bg_json } = bundles.loading_scene?.jsons ?? {};
    if (logo_json) {
      const logo = new Spine(logo_json);
      const has = (ending: string) => logo.hasAnimation(`animation_${ending}`);
      const { language } = vandrel.settings;
      const spoken = has(language) ? language : 'en';
      const { source } = connector.info;
      const suffix = has(`${spoken}_${source}`) ? `_${source}` : '';
      logo.setAnimationAndIdleAfter(`animation_${spoken}${suffix}`, `animation_${spoken}_idle${suffix}`);
      this.addChild(logo, LOGO_ZORDER);
      this.logo = logo;
    }
    if (!bg_json) return;
    this.customAnimation = new Spine(bg_json);
    this.customAnimation.setAnimation(0, 'animation', false);
    this.addChild(this.customAnimation);
  }

  addProgressBar(): void {
    if (!this.hasProgress) return;
    const { bar_loading, bg_loading, top_decorator, pointer_loading } = bundles[this.bundleId]!.frames;
    const bar = new vandrel.ScaledProgressBar({ progress: bar_loading, background: bg_loading });
    this.progressBar = bar;
    this.addChild(bar, BAR_ZORDER);
    if (top_decorator) {
      const decorator = new Sprite(top_decorator);
      bar.addChild(decorator, 1);
      decorator.setAlignment(STYLE.topDecorator);
    }
    if (pointer_loading) {
      const pointer = new Sprite(pointer_loading);
      bar.addChild(pointer, 1);
      bar.onChangeListener = () => {
        const { width } = bar.progress;
        pointer.setVisible(width > 0);
        pointer.setPosition(width + STYLE.pointer.dx, bar.height / 2 + STYLE.pointer.dy);
      };
    }
    const glare = new Glare(GLARE_SECONDS).easing(easeInOut(2));
    bar.progress.runAction(new RepeatForever(new Sequence(glare, new DelayTime(GLARE_PAUSE_SECONDS))));

    this.message = generateOnlyText(getLoadingText(this.slowLoading), FONTS.LOADING_TEXT!);
    this.addChild(this.message, BAR_ZORDER);
    this.onResize();
    this.setProgressBarPercentage(this.percent);
  }

  /** For a start that ends on this scene. The picture may come later still, and then brings no bar. */
  hideProgress(): void {
    this.hasProgress = false;
    this.progressBar?.setVisible(false);
    this.message?.setVisible(false);
  }

  showSlowLoading(): void {
    this.slowLoading = true;
    this.message?.setString(getLoadingText(true));
    this.onResize();
  }

  setProgressBarPercentage(percent: number): void {
    this.percent = percent;
    this.progressBar?.setPercentage(percent, { animated: true });
  }

  onResize(): void {
    const { background, logo, progressBar, message } = this;
    const screen = vandrel.resolution.getBgSize();
    this.setContentSize(screen);
    if (!background) return;
    const shareX = screen.width / background.width;
    const shareY = screen.height / background.height;
    const scale = Math.max(shareX, shareY);
    background.setScale(scale);
    background.setPosition(screen.width / 2, screen.height / 2);
    // Spread over the screen, so that nothing stands where the picture is cut off.
    const placeOf = ({ x, y }: Node): Point => ({ x: x * shareX, y: y * shareY });

    const logoSlot = background.getSlot('slot_logo');
    if (logo && logoSlot) {
      fitToBox(logo, {
        width: Math.min(scale * logoSlot.width || screen.width, screen.width),
        height: Math.min(scale * logoSlot.height || screen.height, screen.height),
      });
      logo.setPosition(placeOf(logoSlot));
    }
    const barSlot = background.getSlot('slot_loading_bar');
    if (progressBar && barSlot) {
      progressBar.setLength(barSlot.width * shareX);
      progressBar.setPosition(placeOf(barSlot));
    }
    const textSlot = background.getSlot('slot_loading_bar_message');
    if (message && textSlot) {
      message.fitTo(TEXT_SHARE_OF_WIDTH * screen.width, 0);
      message.setPosition(placeOf(textSlot));
    }
    const customSlot = background.getSlot('slot_custom_animation');
    if (customSlot) this.customAnimation?.setPosition(placeOf(customSlot));
  }
}
