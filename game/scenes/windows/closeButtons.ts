import { type AlignmentRule, type AxisRule, easeBackOut, ScaleTo, Sequence, Show } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { forMode } from '../../ui/layout/forMode';
import { defineStyles } from '../../ui/styles/styles';
import { Button } from '../../ui/widgets/Button';
import { MemberReader } from '../prefabs/MemberReader';
import { registerPrimitive } from '../prefabs/registry';
import { CLICKS_ITSELF } from '../prefabs/widgetPrimitives';

interface CloseStyle {
  /** One for each layout mode. */
  scale?: readonly number[];
  position?: AlignmentRule;
}

export interface CloseButtonOptions {
  onClicked?: () => void;
  scale?: readonly number[];
  /** False: whoever makes the button places it. */
  styles?: CloseStyle | AlignmentRule | false;
}

const CLOSE = defineStyles('CloseButton', {
  scale: [0.7, 1, 1],
  position: { x: { align: 'right', dx: 20 }, y: { align: 'top', dy: 20 } },
} as Required<CloseStyle>);

const CLOSE_ROUND = defineStyles('CloseRoundButton', {
  // Mostly in the corner of the screen, which is small on a phone held sideways.
  scale: [0.8, 1, 1.4],
  position: { x: { align: 'right' }, y: { align: 'top', dy: -6 } },
} as Required<CloseStyle>);

const POP_SECONDS = 0.4;
const POP_FROM = 0.3;

const frames = (name: string) => ({
  button_png: bundles.buttons_main?.frames[`${name}_png`],
  button_on_png: bundles.buttons_main?.frames[`${name}_on_png`],
});

abstract class Cross extends Button {
  declare baseScale: number;

  /** Its place is that of its full size: after a turn the window finds its own while the cross still pops up. */
  override calculateAxis(rule: AxisRule, axis: 'x' | 'y', size: number): number {
    const { scale } = this;
    this.setScale(this.baseScale ?? scale);
    const place = super.calculateAxis(rule, axis, size);
    this.setScale(scale);
    return place;
  }
}

/** The cross in the corner of a window. */
export class CloseButton extends Cross {
  constructor(private readonly closeOptions: CloseButtonOptions = {}) {
    super({ type: frames('window_close'), onClicked: closeOptions.onClicked });
    this.avoidNode = 'CloseButton';
    this.setLocalZOrder(3);
    this.onResize();
  }

  onResize(): void {
    const { styles, scale } = this.closeOptions;
    if (styles === false) return;
    this.baseScale = forMode(scale ?? CLOSE.scale);
    this.setScale(this.baseScale);
    this.setAlignment((styles as AlignmentRule) ?? CLOSE.position);
  }

  hide(): void {
    this.setVisible(false);
  }

  show(): void {
    popIn(this, this.baseScale);
  }
}

/** The same for round frames; what it does may be set at any time. */
export class CloseRoundButton extends Cross {
  onClicked: () => void;

  constructor(private readonly closeOptions: CloseButtonOptions = {}) {
    super({ type: frames('window_close_round'), onClicked: () => this.onClicked() });
    this.onClicked = closeOptions.onClicked ?? (() => {});
    this.avoidNode = 'CloseButton';
    this.setLocalZOrder(3);
    this.onResize();
  }

  onResize(): void {
    const { styles } = this.closeOptions;
    if (styles === false) return;
    const style = (styles as CloseStyle | undefined) ?? CLOSE_ROUND;
    this.baseScale = forMode(style.scale ?? CLOSE_ROUND.scale);
    this.setScale(this.baseScale);
    this.setAlignment(style.position ?? (style as AlignmentRule));
  }

  hide(): void {
    this.setVisible(false);
  }

  show(): void {
    this.stopAllActions();
    popIn(this, this.baseScale, () => {
      this.setVisible(true);
      this.setScale(this.baseScale || 1);
    });
  }
}

function popIn(button: Button, baseScale = 1, finish?: () => void): void {
  button.setScale(POP_FROM * baseScale);
  const grow = new ScaleTo(POP_SECONDS, baseScale).easing(easeBackOut());
  button.runAction(new Sequence(new Show(), grow).setFinalize(finish));
}

for (const [type, ButtonClass] of Object.entries({
  closeButton: CloseButton,
  closeRoundButton: CloseRoundButton,
})) {
  registerPrimitive(type, CLICKS_ITSELF, (description, context) => {
    const onClicked = new MemberReader(description, context).handler('onClicked');
    return new ButtonClass({ onClicked, styles: false });
  });
}
