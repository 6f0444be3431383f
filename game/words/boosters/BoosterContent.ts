import { type FrameHandle, Node, type PlaceRule } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { addEntries } from '../../core/addEntry';
import { BaseBooster } from '../../levels/boosters/BaseBooster';
import type { Booster } from '../../levels/boosters/Booster';
import { VERTICAL } from '../../ui/layout/fitting';
import { COLORS } from '../../ui/styles/colors';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import type { ImageFont } from '../../ui/text/ImageFont';
import { generateImageText } from '../../ui/text/texts';
import { Layout } from '../../ui/widgets/Layout';
import { TextWithIcon } from '../../ui/widgets/TextWithIcon';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    BUTTON_BOOSTER: FontStyle;
    AMOUNT_BOOSTER: FontStyle;
  }
}

/** The plate is dark enough for digits without an outline, and has room for a coin and three of them. */
const text = (size: number): FontStyle => ({ size, color: COLORS.WHITE, name: 'nostroke', fnt: true });
addEntries(FONTS, { BUTTON_BOOSTER: text(28), AMOUNT_BOOSTER: text(30) });

export interface BoosterContentStyles {
  /** Between the icon and the text below it. */
  margin: number;
  layout: PlaceRule;
  /** Longest text that offers it for nothing. */
  freeBlock: { textWidth: number };
}

const ICON_SCALE = 0.88;
const PRICE_MARGIN = 3;
/** The sign of a video is wide: as high as the letters, it would leave them too little room. */
const LOW_ICON = { iconMinHeight: 0.75, iconMaxHeight: 0.75 };
const { AMOUNT_STATE, ADS_STATE, PRICE_STATE } = BaseBooster;

/** What stands on a booster's button: its icon over the amount, the price or the offer of a video. */
export class BoosterContent extends Node {
  readonly layout: Layout;
  private readonly textNode = new Node();
  private readonly amount: ImageFont;
  private readonly texts: Record<number, Node>;

  constructor(
    private readonly booster: Booster,
    styles: BoosterContentStyles,
    readonly icon: Node,
    isDimmed = false,
  ) {
    super();
    this.setAnchorPoint(0.5, 0.5);
    icon.setScale(ICON_SCALE);
    const look = { font: FONTS.BUTTON_BOOSTER, icons: isDimmed ? findDimmedIcons() : undefined };
    const price = new TextWithIcon(`$$${booster.getPrice().amount}`, { ...look, margin: PRICE_MARGIN });
    const ads = new TextWithIcon(`## ${Messages.get('BoosterFree')}`, { ...look, ...LOW_ICON });
    ads.fitTo(styles.freeBlock.textWidth);
    this.amount = generateImageText(`x${booster.getAmount()}`, FONTS.AMOUNT_BOOSTER);
    this.texts = { [AMOUNT_STATE]: this.amount, [ADS_STATE]: ads, [PRICE_STATE]: price };
    this.textNode.setAnchorPoint(0.5, 0.5);
    this.textNode.setContentSize(price.getContentSize());
    for (const node of [this.amount, ads, price]) this.addText(node);

    this.layout = new Layout([icon, this.textNode], { direction: VERTICAL, margin: styles.margin });
    this.addChild(this.layout);
    this.layout.setAlignment(styles.layout);
  }

  addText(node: Node): void {
    node.setPosition(this.textNode.width / 2, this.textNode.height / 2);
    this.textNode.addChild(node);
  }

  getCurrentText(): Node {
    return this.texts[this.booster.getState()]!;
  }

  refresh(): void {
    const current = this.getCurrentText();
    this.amount.setString(`x${this.booster.getAmount()}`);
    for (const node of Object.values(this.texts)) node.setVisible(node === current);
  }
}

/** A skin that asks for the dimmed content brings them; without them the usual ones serve. */
function findDimmedIcons(): Record<string, FrameHandle> | undefined {
  const { gold_icon_off_png, ad_icon_off_png } = bundles.buttons_inlined_icons!.frames;
  return gold_icon_off_png && ad_icon_off_png && { $$: gold_icon_off_png, '##': ad_icon_off_png };
}
