import { type AlignmentRule, type FrameHandle, Node, type Size, Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { addEntries } from '../../core/addEntry';
import { RewardsListComponent } from '../../levels/rewards/RewardsListComponent';
import { showCollecting } from '../../shop/offers/OfferWindowController';
import type { PurchaseListener } from '../../shop/offers/SaleLogic';
import type { Product } from '../../shop/products/Product';
import { TileBadge } from '../../shop/window/TileBadge';
import { createScale9Sprite, Scale9Rect } from '../../ui/images';
import { onClick } from '../../ui/input/pointers';
import { HORIZONTAL, VERTICAL } from '../../ui/layout/fitting';
import { COLORS } from '../../ui/styles/colors';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { generateOnlyText } from '../../ui/text/texts';
import { Button } from '../../ui/widgets/Button';
import { Layout } from '../../ui/widgets/Layout';
import { vandrel } from '../../vandrel';
import type { PromotionLot, PromotionSaleLogic } from './PromotionSaleLogic';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    BONUSSALE_PRODUCT_REWARD: FontStyle;
    BONUSSALE_BADGE: FontStyle;
  }
}

addEntries(FONTS, {
  BONUSSALE_PRODUCT_REWARD: { size: 76, color: COLORS.COLOR_BROWN, name: 'nostroke' },
  BONUSSALE_BADGE: { size: 30, color: COLORS.WHITE },
});

const centred = (dy: number): AlignmentRule => ({ x: { align: 'center' }, y: { align: 'center', dy } });

/** From the tile's middle. */
const STYLE = defineStyles('PromotionSaleLot', {
  tile: { width: 450, height: 670, position: centred(0) },
  plate: { width: 410, height: 496, position: centred(69) },
  basket: { position: centred(-64) },
  list: { position: centred(162) },
  rewards: { iconWrap: { width: 170, height: 150 }, fitToBox: { width: 386, height: 250 } },
  badge: {
    SKIP_RESOLUTION: { scale: 1.2, rotation: 12 },
    textWidth: 104,
    position: { x: { align: 'right', dx: 52 }, y: { align: 'top', dy: 98 } } as AlignmentRule,
  },
  button: { width: 320, height: 116, position: centred(-250) },
});

/** On an upright screen each reward has a line of its own, where its amount can be twice as large. */
const TALL_STYLE = {
  tile: { width: 450, height: 880, position: centred(0) },
  plate: { width: 410, height: 690, position: centred(77) },
  basket: { position: centred(-158) },
  list: { position: centred(132) },
  badge: {
    SKIP_RESOLUTION: { scale: 1.5, rotation: 12 },
    textWidth: 104,
    position: { x: { align: 'right', dx: 46 }, y: { align: 'top', dy: 70 } } as AlignmentRule,
  },
  rewards: {
    iconWrap: { width: 160, height: 160 },
    fitToBox: { width: 386, height: 360 },
    columns: 1,
    reverseRows: false,
    textDirection: HORIZONTAL,
    textWrap: { width: 212, height: 100 },
  },
  button: { width: 350, height: 130, position: centred(-348) },
};

type LotStyle = Pick<typeof STYLE, 'badge'> & { rewards: object };

export class PromotionSaleLot extends Node {
  /** As its button shows it. */
  private product: Product;
  private readonly button: Button;

  constructor(
    private readonly lot: PromotionLot,
    private readonly logic: PromotionSaleLogic,
    isTall: boolean,
  ) {
    super();
    const { frames } = bundles[logic.offer.bundle!]!;
    const style = isTall ? { ...STYLE, ...TALL_STYLE } : STYLE;
    const { tile, plate, basket, badge, button, list } = style;
    this.product = logic.getProduct(lot)!;
    this.setAnchorPoint(0.5, 0.5);
    this.setContentSize(tile.width, tile.height);
    this.place(stretch(frames.tile_bg!, tile), tile);
    this.place(stretch(frames.reward_title!, plate), plate);
    if (frames.basket_png) this.place(new Sprite(frames.basket_png), basket);
    const rewards = this.place(createRewards(lot, style), list);
    this.place(createBadge(lot, style, frames.profit_png), badge);
    const buy = () => logic.buyLot(lot, this.product);
    this.button = this.place(
      new Button({ text: ' ', width: button.width, height: button.height, onClicked: buy }),
      button,
    );
    const filter = () => this.isOnSale();
    onClick(this, buy, { interactiveScale: false, effect: 'ui.button.click', filter });

    const listeners = logic.onLotPurchaseFinished;
    const listener: PurchaseListener = (_isBought, given) =>
      given ? showCollecting(rewards, given) : this.updateState();
    listeners[lot.id] = listener;
    // After a turn of the phone the new tile is made before this one goes.
    this.addCleaner(() => listeners[lot.id] === listener && delete listeners[lot.id]);
    vandrel.paymentsLogic.onChangeStatus(() => this.updateState(), this);
    this.updateState();
  }

  updateState(): void {
    const { button, logic, lot } = this;
    this.product = logic.getProduct(lot)!;
    button.setString(logic.isSoldLot(lot.id) ? Messages.get('SoldOut') : this.product.getCurrentPrice());
    if (this.isOnSale()) button.enable();
    else button.disable();
  }

  private isOnSale(): boolean {
    return !this.logic.isDisabled(this.lot.id) && this.product.isAvailable();
  }

  private place<Part extends Node>(part: Part, { position }: { position: AlignmentRule }): Part {
    this.addChild(part);
    part.setAlignment(position);
    return part;
  }
}

function stretch(frame: FrameHandle, { width, height }: Size): Node {
  const sprite = createScale9Sprite(frame, Scale9Rect.TwoPixelXY);
  sprite.setContentSize(width, height);
  return sprite;
}

/** Coins above the number say what there is more of. */
function createBadge({ profit }: PromotionLot, { badge: style }: LotStyle, coins?: FrameHandle): TileBadge {
  const {
    textWidth,
    SKIP_RESOLUTION: { scale, rotation },
  } = style;
  const text = generateOnlyText(profit, FONTS.TILE_SHOP_BADGE_BIG);
  text.fitTo(textWidth);
  const icon = new Layout([coins && new Sprite(coins), text], {
    direction: VERTICAL,
    margin: -6,
  });
  const badge = new TileBadge({ icon });
  badge.setScale(scale);
  badge.setRotation(rotation);
  return badge;
}

function createRewards({ reward }: PromotionLot, style: LotStyle): RewardsListComponent {
  const font = FONTS.BONUSSALE_PRODUCT_REWARD;
  return new RewardsListComponent(reward, {
    small: false,
    // So wide that "1 750" and "x10" are not read as one.
    margin: { x: 36, y: 24 },
    textMargin: 4,
    font,
    reverseRows: true,
    textDirection: VERTICAL,
    ...style.rewards,
  });
}
