import { type AlignmentRule, Node } from '#engine';
import { overrideStyles } from '../../bundles/styleOverrides';
import { StandartAnimations } from '../../media/StandartAnimations';
import type { OfferOptions } from '../../scenes/windows/WindowOffer';
import { fitToBox, wrapWithPadding } from '../../ui/layout/fitting';
import { forMode, type PerMode } from '../../ui/layout/forMode';
import { defineStyles } from '../../ui/styles/styles';
import { Button } from '../../ui/widgets/Button';
import { vandrel } from '../../vandrel';
import { TileBadge } from '../window/TileBadge';
import { Offers } from './Offers';

const BASE = {
  position: { x: { align: 'center', dx: 0 }, y: { align: 'bottom', dy: 30 } } as AlignmentRule,
  size: { width: 600, height: 150 },
  /** Takes presses too. */
  padding: { x: 50, y: 50 },
  button: {
    position: { x: { align: 'center', dx: 0 }, y: { align: 'center', dy: 0 } } as AlignmentRule,
    size: { width: 500, height: 90 },
  },
  badge: {
    position: { x: { align: 'right', dx: 25 }, y: { align: 'top', dy: 20 } } as PerMode<AlignmentRule>,
    size: { width: 130, height: 130 },
    maxScale: 1 as PerMode<number>,
    largeFont: true,
    rotation: 10,
  },
};

/** As low as it may stand with all that takes presses on the screen. */
const STICKERS = {
  position: { y: { dy: 22 } },
  badge: {
    position: [64, 64, 130].map((dx) => ({ x: { align: 'right', dx }, y: { align: 'top', dy: 38 } })),
    rotation: 30,
    size: { width: 210, height: 210 },
    // All is small on a phone held sideways, and the word must still be readable.
    maxScale: [1, 1, 1.3],
  },
};

const STYLE: typeof BASE & Record<number, typeof BASE | undefined> = defineStyles('OfferButtonComponent', {
  ...BASE,
  [Offers.TYPES.STICKERS_PACK]: overrideStyles<typeof BASE>(BASE, STICKERS, true),
});

/** Between the seal and the edge of the screen. */
const SEAL_GAP = 16;

/** Leads from another window to an offer, where there is no room for its pack. */
export class OfferButtonComponent extends Node {
  readonly button: Button;
  badge?: TileBadge;

  constructor(readonly options: OfferOptions) {
    super();
    const { text, onClicked, badgeText, offerType } = options;
    const style = STYLE[offerType!] ?? STYLE;
    const button = new Button({ text, onClicked, ...style.button.size });
    this.button = button;
    wrapWithPadding(button, style.padding, true);
    if (badgeText) {
      const { rotation, largeFont, size, maxScale } = style.badge;
      this.badge = new TileBadge({ text: badgeText, rotation, largeFont });
      fitToBox(this.badge, { ...size, maxScale: forMode(maxScale) });
      button.addChild(this.badge);
      this.onResize();
    }
    button.setVisible(false);
    this.setAnchorPoint(0.5, 0.5);
    this.setContentSize(style.size);
    this.addChild(button);
    button.setAlignment(style.button.position);
    this.setAlignment(style.position);
  }

  /** The scene of a tall phone is hardly wider than the button: there the seal moves in, and up, clear of the text. */
  onResize(): void {
    const { badge, button } = this;
    if (!badge) return;
    badge.setAlignment(forMode((STYLE[this.options.offerType!] ?? STYLE).badge.position));
    const right = (button.width + vandrel.resolution.getSceneSize().width) / 2 - SEAL_GAP;
    const beyond = badge.x + (badge.width * badge.scale) / 2 - right;
    if (beyond > 0) badge.setPosition(badge.x - beyond, badge.y + beyond / 2);
  }

  show(): void {
    this.button.stopAllActions();
    this.button.runAction(StandartAnimations.showUp(this.button));
  }
}
