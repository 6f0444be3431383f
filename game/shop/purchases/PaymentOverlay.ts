import {
  CallFunc,
  color,
  DelayTime,
  FadeIn,
  FadeTo,
  type FrameHandle,
  NineSliceSprite,
  RepeatForever,
  Sequence,
  Show,
} from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { addEntries } from '../../core/addEntry';
import { parseInterval } from '../../core/intervals';
import { vandrelEvents } from '../../core/vandrelEvents';
import { LoadingAnimation } from '../../scenes/loader/LoadingAnimation';
import { Transition } from '../../scenes/stage/Transition';
import { onClick } from '../../ui/input/pointers';
import { COLORS } from '../../ui/styles/colors';
import { DECORATORS } from '../../ui/styles/decorators';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { generateOnlyText } from '../../ui/text/texts';
import type { LabelTTF } from '../../ui/widgets/LabelTTF';
import { vandrel } from '../../vandrel';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    PAYMENT_OVERLAY_TEXT: FontStyle;
    PAYMENT_OVERLAY_CLOSE_TEXT: FontStyle;
  }
}

addEntries(FONTS, {
  PAYMENT_OVERLAY_TEXT: { size: 44, color: COLORS.WHITE, stroke: DECORATORS.IMAGE_FONT_STROKE },
  PAYMENT_OVERLAY_CLOSE_TEXT: { size: 40, color: COLORS.WHITE, stroke: DECORATORS.IMAGE_FONT_STROKE },
});

const STYLE = defineStyles('PaymentOverlay', {
  text: { x: { align: 'center' }, y: { align: 'bottom', dy: 110 }, sideInset: 100 },
  closeText: { x: { align: 'center' }, y: { align: 'bottom', dy: 40 } },
  /** Under both texts: they stand over the toolbar or the shop's last tiles. An edge would cut through a button there. */
  band: { height: 170, fadingHeight: 240 },
} as const);

const DARK_OPACITY = 150;
const BAND_COLOR = color(8, 52, 66);
const FADE_SECONDS = 0.3;
const LOADING_DELAY_SECONDS = 0.2;
const REFRESH_SECONDS = 0.5;
/** Money has been taken by then, so the server gets a little longer to confirm it. */
const VALIDATION_GRACE_SECONDS = 5;

const toSeconds = (interval: string) => parseInterval(interval) / 1000;
const isByCard = () => connector.payments.oneOf(connector.YOOKASSA);
const isValidating = () => connector.payments.getPurchaseState() === 'validate';

/** Covers the screen while store and server are asked. It tells what is going on, and lets the player give up. */
export class PaymentOverlay extends NineSliceSprite {
  static readonly SHOW_TIMEOUT = '4 seconds';
  static readonly SLOW_TIMEOUT = '30 seconds';
  static readonly CLOSE_AVAILABLE = '60 seconds';
  static CANCEL_DURATION = '10 seconds';

  /** No focus keeps touches from it, and it keeps them from all below. */
  readonly alwaysOn = true;
  readonly openedAt = Date.now();
  private readonly band = this.addBand(bundles.pixel?.frames.pixel_png);
  private readonly softEdge = this.addBand(bundles.pixel?.frames.shade_png);
  readonly text = this.addText(FONTS.PAYMENT_OVERLAY_TEXT!);
  readonly closeText = this.addText(FONTS.PAYMENT_OVERLAY_CLOSE_TEXT!);
  loading?: LoadingAnimation;
  textKey?: string;
  /** The player has asked to close it. */
  cancelling = false;
  /** It has stopped the purchase. */
  terminated = false;

  static initialize(): void {
    PaymentOverlay.CANCEL_DURATION = isByCard() ? '2 seconds' : '10 seconds';
  }

  constructor() {
    super(bundles.pixel?.frames.pixel_png);
    this.cascadeColorEnabled = false;
    this.cascadeOpacityEnabled = false;
    this.setColor(COLORS.BLACK);
    this.setOpacity(0);
    this.setAnchorPoint(0.5, 0.5);
    this.setLocalZOrder(Transition.ZORDER + 1);
    onClick(this, () => this.cancel(), { interactiveScale: false, swallowEvents: true });

    this.closeText.setString(Messages.get('PaymentOverlay.tapToClose'));
    this.closeText.setVisible(false);
    this.showLoading();
    this.refreshText();
    this.runAction(new RepeatForever(delay(REFRESH_SECONDS, () => this.refreshText())));
    // Timers, not actions: a turn of the phone would bring those to their end at once.
    this.scheduleOnce(() => this.darken(), toSeconds(PaymentOverlay.SHOW_TIMEOUT));
    this.scheduleOnce(() => this.offerClosing(), toSeconds(PaymentOverlay.CLOSE_AVAILABLE));
  }

  onResize(): void {
    const { resolution } = vandrel;
    const { x, y, width, height } = resolution.getBgRect();
    const { bottom } = resolution.getSafePadding();
    this.setContentSize(width, height);
    this.setPosition(x + width / 2, y + height / 2);
    this.loading?.setPosition(width / 2, height / 2);
    const { text, closeText, band } = STYLE;
    this.band.setContentSize(width, band.height + bottom);
    this.softEdge.setContentSize(width, band.fadingHeight);
    this.softEdge.setPosition(0, band.height + bottom);
    this.text.fitTo(width - 2 * text.sideInset);
    this.text.setAlignment(text.x, { ...text.y, dy: text.y.dy + bottom });
    this.closeText.fitTo(width);
    this.closeText.setAlignment(closeText.x, { ...closeText.y, dy: closeText.y.dy + bottom });
  }

  /** The player's tap. It counts only while the overlay says so. */
  cancel(): void {
    if (!this.closeText.visible) return;
    vandrel.effects.fire('ui.button.haptic', this);
    this.cancelling = true;
    this.closeText.setVisible(false);
    this.showLoading();
    this.showText('PaymentOverlay.closing');
    const value = Math.round((Date.now() - this.openedAt) / 1000);
    vandrel.metrics.logEvent(vandrelEvents.STATS.PAYMENTS_TERMINATED, { value });
    const seconds =
      toSeconds(PaymentOverlay.CANCEL_DURATION) + (isValidating() ? VALIDATION_GRACE_SECONDS : 0);
    this.scheduleOnce(() => this.terminate(), seconds);
  }

  private terminate(): void {
    this.hideLoading();
    this.terminated = true;
    connector.payments.stopCurrentPurchase();
  }

  private addBand(picture?: FrameHandle): NineSliceSprite {
    const band = new NineSliceSprite(picture);
    band.setRenderingType(NineSliceSprite.RenderingType.SIMPLE);
    band.setColor(BAND_COLOR);
    band.setOpacity(0);
    band.setAnchorPoint(0, 0);
    this.addChild(band);
    return band;
  }

  private addText(font: FontStyle): LabelTTF {
    const label = generateOnlyText('', font);
    label.setAnchorPoint(0.5, 0);
    label.setOpacity(0);
    this.addChild(label);
    return label;
  }

  private refreshText(): void {
    if (this.cancelling) return;
    const isSlow = Date.now() - this.openedAt >= parseInterval(PaymentOverlay.SLOW_TIMEOUT);
    const waiting = isByCard() ? 'PaymentOverlay.waitingCard' : 'PaymentOverlay.waiting';
    const text = isSlow ? 'PaymentOverlay.slow' : waiting;
    this.showText(isValidating() ? 'PaymentOverlay.validating' : text);
  }

  private showText(key: string): void {
    if (key === this.textKey) return;
    this.textKey = key;
    this.text.setString(Messages.get(key));
    this.onResize();
  }

  private darken(): void {
    this.hideLoading();
    this.runAction(new FadeTo(FADE_SECONDS, DARK_OPACITY));
    for (const part of [this.band, this.softEdge, this.text]) part.runAction(new FadeIn(FADE_SECONDS));
  }

  private offerClosing(): void {
    this.closeText.setVisible(true);
    this.closeText.runAction(new FadeIn(FADE_SECONDS));
  }

  private showLoading(): void {
    this.loading = new LoadingAnimation();
    this.loading.setVisible(false);
    this.addChild(this.loading);
    this.loading.runAction(new Sequence(new DelayTime(LOADING_DELAY_SECONDS), new Show()));
  }

  private hideLoading(): void {
    this.loading?.removeFromParent();
    this.loading = undefined;
  }
}

function delay(seconds: number, call: () => void): Sequence {
  return new Sequence(new DelayTime(seconds), new CallFunc(call));
}
