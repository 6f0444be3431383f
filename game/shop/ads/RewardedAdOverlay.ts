import type { AdType } from '#connector';
import { FadeIn, FadeOut, Node, RemoveSelf, Sequence, TEXT_ALIGNMENT_CENTER } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { addEntries } from '../../core/addEntry';
import { parseInterval } from '../../core/intervals';
import { Transition } from '../../scenes/stage/Transition';
import { createScale9Sprite } from '../../ui/images';
import { onClick } from '../../ui/input/pointers';
import { COLORS } from '../../ui/styles/colors';
import { DECORATORS } from '../../ui/styles/decorators';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { generateOnlyText } from '../../ui/text/texts';
import type { LabelTTF } from '../../ui/widgets/LabelTTF';
import { vandrel } from '../../vandrel';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    REWARDED_AD_OVERLAY_TEXT: FontStyle;
  }
}

addEntries(FONTS, {
  REWARDED_AD_OVERLAY_TEXT: { size: 60, color: COLORS.WHITE, stroke: DECORATORS.IMAGE_FONT_STROKE },
});

const OPACITY = 80;
/** No bright line at the screen's edge. */
const OVERLAP = 4;
const FADE_SECONDS = 0.3;

/** Dims the game under a video. When the video does not come or does not go, a tap on it is the way back. */
export class RewardedAdOverlay extends Node {
  /** After so long a tap ends the ad. */
  static CLOSE_AVAILABLE: string;

  static initialize(): void {
    RewardedAdOverlay.CLOSE_AVAILABLE = '5 seconds';
  }

  readonly alwaysOn = true;
  private readonly shade = createScale9Sprite(bundles.pixel!.frames.pixel_png!);
  private readonly loadingText = this.addText('Loading');
  private readonly closeText = this.addText('Window.TapToContinue');

  constructor(kind: AdType) {
    super();
    this.name = 'RewardedAdOverlay';
    this.setLocalZOrder(Transition.ZORDER + 1);
    this.setAnchorPoint(0.5, 0.5);
    this.shade.setColor(COLORS.BLACK);
    this.shade.setOpacity(OPACITY);
    this.addChild(this.shade, -1);
    this.onResize();

    const closeMs = parseInterval(RewardedAdOverlay.CLOSE_AVAILABLE);
    this.loadingText.runAction(new FadeIn(FADE_SECONDS));
    this.after(closeMs - 2000 * FADE_SECONDS, () =>
      this.loadingText.runAction(new Sequence(new FadeOut(FADE_SECONDS), new RemoveSelf())),
    );
    this.closeText.setVisible(false);
    this.after(closeMs, () => {
      this.closeText.setVisible(true);
      this.closeText.runAction(new FadeIn(FADE_SECONDS));
    });
    onClick(this, () => this.closeText.isVisible() && connector.ads.finishAd(kind), {
      interactiveScale: false,
    });
  }

  onResize(): void {
    const { resolution } = vandrel;
    const { x, y, width, height } = resolution.getBgRect();
    this.setContentSize(width + OVERLAP, height + OVERLAP);
    this.setPosition(x + width / 2, y + height / 2);
    this.shade.setContentSize(this.width, this.height);
    for (const child of this.children) child.setPosition(this.width / 2, this.height / 2);
    this.closeText.fitTo(resolution.getSceneSize().width);
  }

  /** Not by an action: a turn of the screen, which many videos ask for, would finish that at once. */
  private after(ms: number, callback: () => void): void {
    const timeout = vandrel.timeouts.setTimeout(callback, ms);
    this.addCleaner(() => vandrel.timeouts.clearTimeout(timeout));
  }

  private addText(key: string): LabelTTF {
    const text = generateOnlyText(Messages.get(key), FONTS.REWARDED_AD_OVERLAY_TEXT);
    text.setHorizontalAlignment(TEXT_ALIGNMENT_CENTER);
    text.setOpacity(0);
    this.addChild(text);
    return text;
  }
}
