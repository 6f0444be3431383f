import { type AlignmentRule, type FrameHandle, type NineSliceSprite, Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { createScale9Sprite } from '../../ui/images';
import { HORIZONTAL } from '../../ui/layout/fitting';
import type { FontStyle } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { Layout } from '../../ui/widgets/Layout';
import { CountDown } from './CountDown';
import { CountDownView, type CountDownViewOptions } from './CountDownView';

const STYLE = defineStyles('Timer', {
  width: 260,
  /** The icon lies over the frame. */
  margin: -40,
  timer: { x: { align: 'center', dx: 16 }, y: { align: 'center' } } as AlignmentRule,
  padding: { x: 36, y: 1 },
});

export interface TimerOptions extends CountDownViewOptions {
  timerBg?: FrameHandle;
  width?: number;
  timerIcon?: FrameHandle;
  iconScale?: number;
  font?: FontStyle;
  showHours?: boolean;
  timerPosition?: AlignmentRule;
  margin?: number;
}

/** A clock, and beside it the time left in a frame. */
export class Timer extends Layout {
  readonly bg: NineSliceSprite;
  readonly icon: Sprite;
  /** None for a time that was over before. */
  readonly countDown?: CountDown;
  readonly countDownView: CountDownView;
  private readonly iconMargin: number;

  constructor(timeLeft: number, onFinish?: () => void, options: TimerOptions = {}) {
    const { margin = STYLE.margin, width = STYLE.width, font, showHours } = options;
    // The frame comes first, so that the icon lies over it, and the row begins at its end.
    super(undefined, { direction: HORIZONTAL, margin, reversed: true });
    this.iconMargin = margin;
    const { timer_bg_png, timer_png } = bundles.timer?.frames ?? {};
    this.bg = createScale9Sprite(options.timerBg ?? timer_bg_png!);
    this.bg.setAnchorPoint(0.5, 0.5);
    this.bg.setContentSize(width, this.bg.height);
    this.icon = new Sprite(options.timerIcon ?? timer_png);
    this.icon.setScale(options.iconScale ?? 1);
    if (timeLeft >= 0) this.countDown = new CountDown(timeLeft, { onFinish });
    this.countDownView = new CountDownView(this.countDown ?? timeLeft, { font, showHours }, options);
    this.bg.addChild(this.countDownView);
    this.countDownView.setAlignment(options.timerPosition ?? STYLE.timer);
    this.fitView();
    this.setItems([this.bg, this.icon]);
  }

  /** Not for one that was over when it was made. */
  resetTimeLeft(ms: number): void {
    this.countDown?.resetTimeLeft(ms);
  }

  isOver(): boolean {
    return !this.countDown || this.countDown.getTimeLeft() <= 0;
  }

  /** Scales down to the height, then takes the whole width. */
  fitTo(width: number, height: number): void {
    const scale = Math.min(1, height / this.height);
    this.setScale(scale);
    const iconWidth = this.icon.width * this.icon.scaleX;
    this.bg.setContentSize(width / scale - iconWidth - this.iconMargin, this.bg.height);
    this.fitView();
    this.reshape();
  }

  private fitView(): void {
    const { x, y } = STYLE.padding;
    this.countDownView.fitTo(this.bg.width - 2 * x, this.bg.height - 2 * y);
    this.countDownView.doAlignment();
  }
}
