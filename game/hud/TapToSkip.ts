import { FadeOut, type PlaceRule, RemoveSelf, Sequence } from '#engine';
import { type TapTextOptions, TapToContinue } from '../scenes/windows/TapToContinue';
import type { PointerHandler } from '../ui/input/PointerHandler';
import { defineStyles } from '../ui/styles/styles';
import { vandrel } from '../vandrel';

/** Where whoever shows one puts it. */
export const TAP_TO_SKIP_STYLE = defineStyles('TapToSkip', {
  x: { align: 'center' },
  y: { align: 'bottom', dy: 50 },
} as PlaceRule);

/** The first tap, on the text or beside it, skips what is shown. One beside it still reaches what it hit. */
export class TapToSkip extends TapToContinue {
  private handler?: PointerHandler;
  private readonly onSkip?: () => void;

  constructor({ onSkip, ...options }: TapTextOptions & { onSkip?: () => void } = {}) {
    super(options);
    this.onSkip = onSkip;
    const skip = () => {
      this.skip();
      return false;
    };
    this.handler = vandrel.pointerManager.create(this, {
      interactiveScale: false,
      onClick: skip,
      onOuterTouch: skip,
    });
  }

  skip(): void {
    if (!this.handler) return;
    vandrel.effects.fire('ui.button.haptic', this);
    this.onSkip?.();
    this.hide();
  }

  override hide(): void {
    if (!this.handler) return;
    this.handler.remove();
    this.handler = undefined;
    this.stopAllActions();
    this.runAction(new Sequence(new FadeOut(0.1), new RemoveSelf()));
  }
}
