import './shopFonts';
import { type Node, Sprite, TEXT_ALIGNMENT_CENTER } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { FingerView } from '../../tutorials';
import { applyHover, onClick } from '../../ui/input/pointers';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { generateOnlyText } from '../../ui/text/texts';
import { vandrel } from '../../vandrel';

export interface TileBadgeOptions {
  type?: 'discount' | 'save' | 'bestSeller' | 'value';
  /** The amount of a discount; without a type, the words themselves. */
  text?: string | number;
  value?: string | number;
  /** In place of a text. */
  icon?: Node;
  /** Degrees. */
  rotation?: number;
  textRotation?: number;
  largeFont?: boolean;
  font?: FontStyle;
  /** A key. */
  tooltipText?: string;
  clickAction?(): void;
}

const STYLE = defineStyles('TileBadge', {
  rotation: 0,
  text: {
    width: 115,
    rotation: 12,
    position: { x: { align: 'center', dx: 2 }, y: { align: 'center', dy: 7 } },
  },
  icon: { x: { align: 'center', dx: -2 }, y: { align: 'center', dy: 8 } },
  tooltip: { size: { width: 500, height: 100 }, offset: { x: -75, y: 50 } },
} as const);

const FINGER_DELAY_SECONDS = 0.8;

/** The red seal on a product. Whoever shows one loads the bundle `badge`. */
export class TileBadge extends Sprite {
  constructor(options: TileBadgeOptions = {}) {
    super(bundles.badge!.frames.badge_png);
    const { icon, tooltipText, clickAction, rotation = STYLE.rotation } = options;
    const content = icon ?? this.createText(options);
    content.setRotation(icon ? -rotation : (options.textRotation ?? STYLE.text.rotation));
    content.setAlignment(icon ? STYLE.icon : STYLE.text.position);
    this.addChild(content);
    if (tooltipText) {
      vandrel.tooltipManager.create(this, { text: Messages.get(tooltipText), ...STYLE.tooltip });
    }
    if (clickAction) {
      this.createFinger();
      applyHover(this);
      onClick(this, () => clickAction());
    }
    this.setRotation(rotation);
  }

  enable(): void {
    this.setSpriteFrame(bundles.badge!.frames.badge_png!);
  }

  disable(): void {
    this.setSpriteFrame(bundles.badge!.frames.badge_off_png!);
  }

  chooseText({ type, text, value }: TileBadgeOptions): string {
    if (type === 'discount') return Messages.get('Badge.discount', { amount: text });
    if (type === 'save') return Messages.get('Badge.save');
    if (type === 'bestSeller') return Messages.get('Badge.bestSeller');
    if (type === 'value') return Messages.get('Badge.Value', { amount: value });
    return String(text ?? 'default');
  }

  createFinger(): void {
    // The hand needs a target that stands in the scene, and a badge is made before it does.
    const point = () => FingerView.hintTap(this, { delay: FINGER_DELAY_SECONDS, runOnce: true });
    this.scheduleOnce(point, 0);
  }

  private createText(options: TileBadgeOptions): Node {
    const font = options.font ?? (options.largeFont ? FONTS.TILE_SHOP_BADGE_BIG : FONTS.TILE_SHOP_BADGE_TEXT);
    const label = generateOnlyText(this.chooseText(options), font);
    label.setHorizontalAlignment(TEXT_ALIGNMENT_CENTER);
    label.fitTo(STYLE.text.width);
    return label;
  }
}
