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
import { VERTICAL } from '../../ui/layout/fitting';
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
  BONUSSALE_PRODUCT_REWARD: { size: 48, color: COLORS.COLOR_BROWN, name: 'nostroke' },
  BONUSSALE_BADGE: { size: 30, color: COLORS.WHITE },
});

const centred = (dy: number): AlignmentRule => ({ x: { align: 'center' }, y: { align: 'center', dy } });

const STYLE = defineStyles('PromotionSaleLot', {
  tile: { width: 450, height: 670, position: centred(0) },
  plate: { width: 400, height: 500, position: centred(62) },
  basket: { position: centred(58) },
  rewards: {
    fitToBox: { width: 296, height: 230 },
    iconWrap: { width: 160, height: 160 },
    position: centred(132),
  },
  badge: {
    SKIP_RESOLUTION: { scale: 1.25, rotation: 12 },
    textWidth: 104,
    position: { x: { align: 'right', dx: 25 }, y: { align: 'top', dy: 50 } } as AlignmentRule,
  },
  button: { width: 300, height: 110, position: centred(-255) },
});

export class PromotionSaleLot extends Node {
  private readonly product: Product;
  private readonly button: Button;

  constructor(
    private readonly lot: PromotionLot,
    private readonly logic: PromotionSaleLogic,
  ) {
    super();
    const { frames } = bundles.promotion_sale!;
    const { tile, plate, basket, badge, button } = STYLE;
    this.product = logic.getProduct(lot)!;
    this.setAnchorPoint(0.5, 0.5);
    this.setContentSize(tile.width, tile.height);
    this.place(stretch(frames.tile_bg!, tile), tile);
    this.place(stretch(frames.reward_title!, plate), plate);
    this.place(new Sprite(frames.basket_png), basket);
    const rewards = this.place(createRewards(lot), STYLE.rewards);
    this.place(createBadge(lot), badge);
    const buy = () => logic.buyLot(lot);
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
    const { button, logic, lot, product } = this;
    button.setString(logic.isSoldLot(lot.id) ? Messages.get('SoldOut') : product.getCurrentPrice());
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
function createBadge({ profit }: PromotionLot): TileBadge {
  const {
    textWidth,
    SKIP_RESOLUTION: { scale, rotation },
  } = STYLE.badge;
  const text = generateOnlyText(profit, FONTS.TILE_SHOP_BADGE_BIG);
  text.fitTo(textWidth);
  const icon = new Layout([new Sprite(bundles.promotion_sale!.frames.profit_png), text], {
    direction: VERTICAL,
    margin: -6,
  });
  const badge = new TileBadge({ icon });
  badge.setScale(scale);
  badge.setRotation(rotation);
  return badge;
}

function createRewards({ reward }: PromotionLot): RewardsListComponent {
  const { fitToBox, iconWrap } = STYLE.rewards;
  const font = FONTS.BONUSSALE_PRODUCT_REWARD;
  return new RewardsListComponent(reward, {
    fitToBox,
    iconWrap,
    margin: { x: 16 },
    font,
    reverseRows: true,
    textDirection: VERTICAL,
  });
}
