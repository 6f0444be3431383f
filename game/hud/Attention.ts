/*
 * A badge that can show a number and draw the eye by swelling. `setAmount` governs the number and
 * whether the badge is seen, while `pulse` and `jump` build their actions from the same `swell`.
 */
import {
  DelayTime,
  easeIn,
  easeOut,
  type FrameHandle,
  Repeat,
  RepeatForever,
  ScaleTo,
  Sequence,
  Sprite,
} from '#engine';
import { bundles } from '../bundles/catalogue';
import { FONTS } from '../ui/styles/fonts';
import { generateImageText } from '../ui/text/texts';

const RATE = 2;

/** The red badge on what wants to be looked at. */
export class Attention extends Sprite {
  amountText?: ReturnType<typeof generateImageText>;

  constructor({ image }: { image?: FrameHandle } = {}) {
    super(image ?? bundles.attention?.frames.attention_png);
    this.setAnchorPoint(0.5, 0.5);
    this.setLocalZOrder(2);
  }

  /**
   * Null, undefined, zero and negative amounts hide the badge. The text is created on the first
   * call, so a badge without a number never has one.
   */
  setAmount(amount?: number | null): void {
    const count = amount ?? 0;
    this.setVisible(count > 0);
    if (!this.amountText) {
      this.amountText = generateImageText('', FONTS.SMALL_WHITE_TEXT!);
      this.amountText.setAlignment({ x: { align: 'center' }, y: { align: 'center' } });
      this.addChild(this.amountText);
    }
    this.amountText.setString(count);
  }

  /**
   * Two swells of 0.35 seconds each and a rest of 3 seconds, so the beat returns every 3.7 seconds
   * until the action is stopped.
   */
  pulse(): void {
    const beat = [...this.swell(1.3, 0.2, 0.15), ...this.swell(1.2, 0.2, 0.15), new DelayTime(3)];
    this.runAction(new RepeatForever(new Sequence(beat)));
  }

  jump(): void {
    this.runAction(new Repeat(new Sequence(this.swell(1.15, 0.4, 0.3)), 3));
  }

  private swell(factor: number, upSeconds: number, downSeconds: number): ScaleTo[] {
    // The resting scale is remembered, or a swell begun in the middle of another would take the
    // enlarged size for its base. At a base of 0.8, a factor of 1.3 leads to 1.04 and back to 0.8.
    this.baseScale ??= this.getScale();
    return [
      new ScaleTo(upSeconds, this.baseScale * factor).easing(easeOut(RATE)),
      new ScaleTo(downSeconds, this.baseScale).easing(easeIn(RATE)),
    ];
  }
}
