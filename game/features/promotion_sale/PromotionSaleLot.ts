/*
 * Shows one basket of the sale as a tile with its rewards, a profit seal and a price button, and
 * sells it on a tap. The offer's type and the shape of the stall decide the look, and the offer's
 * bundle brings the pictures. A tap passes the product on display to `logic.buyLot`; the outcome
 * returns through the listener that the tile leaves with the logic under its lot's id.
 * `updateState` brings the price and the button in line with the stage, and has to run again
 * whenever the stage or the payments change.
 */
import { type AlignmentRule, type FrameHandle, Node, type Size, Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { addEntries } from '../../core/addEntry';
import { RewardsListComponent } from '../../levels/rewards/RewardsListComponent';
import { Offers } from '../../shop/offers/Offers';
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
import { Button } from '../../ui/widgets/Button';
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
  // Only for other skins: this one's seal takes the shop's large font.
  BONUSSALE_BADGE: { size: 30, color: COLORS.WHITE },
});

const centred = (dy: number): AlignmentRule => ({ x: { align: 'center' }, y: { align: 'center', dy } });

/** From the tile's middle. */
const LOOK = {
  tile: { width: 450, height: 670, position: centred(0) },
  plate: { width: 410, height: 510, position: centred(65) },
  basket: { position: centred(-64) },
  list: { position: centred(162) },
  rewards: { iconWrap: { width: 160, height: 160 }, fitToBox: { width: 386, height: 250 } },
  badge: {
    SKIP_RESOLUTION: { scale: 1.2 },
    position: { x: { align: 'right', dx: 52 }, y: { align: 'top', dy: 98 } } as AlignmentRule,
  },
  button: { width: 300, height: 104, position: centred(-254) },
};

/** On an upright screen each reward has a line of its own, where its amount can be twice as large. */
const TALL_LOOK = {
  tile: { width: 450, height: 880, position: centred(0) },
  plate: { width: 410, height: 690, position: centred(77) },
  basket: { position: centred(-158) },
  list: { position: centred(132) },
  badge: {
    SKIP_RESOLUTION: { scale: 1.5 },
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
  button: { width: 300, height: 130, position: centred(-348) },
};

type Look = typeof LOOK | typeof TALL_LOOK;

const { PROMOTION_SALE } = Offers.TYPES;
/** By the offer's type. A sale of another location looks like the usual one unless it has a look of its own. */
const STYLE = defineStyles('PromotionSaleLot', {
  [PROMOTION_SALE]: { usual: LOOK, tall: TALL_LOOK },
} as Record<number, Record<'usual' | 'tall', Look>>);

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
    const { type, bundle } = logic.offer;
    const { frames } = bundles[bundle!]!;
    const style = (STYLE[type] ?? STYLE[PROMOTION_SALE]!)[isTall ? 'tall' : 'usual'];
    const { tile, plate, basket, badge, button, list } = style;
    this.product = logic.getProduct(lot)!;
    this.setAnchorPoint(0.5, 0.5);
    this.setContentSize(tile.width, tile.height);
    this.place(stretch(frames.tile_bg!, tile), tile);
    this.place(stretch(frames.reward_title!, plate), plate);
    // A bundle may come without a basket, but the pictures of the tile and the plate have to be
    // there.
    if (frames.basket_png) this.place(new Sprite(frames.basket_png), basket);
    const rewards = this.place(createRewards(lot, style), list);
    this.place(createBadge(lot, style), badge);
    // The product is read at the moment of the tap, so it is the one whose price `updateState`
    // showed last.
    const buy = () => logic.buyLot(lot, this.product);
    // The blank text stands until `updateState`, at the end of the constructor, puts in the price.
    this.button = this.place(
      new Button({ text: ' ', width: button.width, height: button.height, onClicked: buy }),
      button,
    );
    // The tile around the button sells too. Disabling the button does not stop those taps, so the
    // filter asks the same question as `updateState`.
    const filter = () => this.isOnSale();
    onClick(this, buy, { interactiveScale: false, effect: 'ui.button.click', filter });

    const listeners = logic.onLotPurchaseFinished;
    // With `given` the rewards have been handed over and are shown being collected from this
    // tile's list. A failed purchase comes without it, and the tile is just refreshed.
    const listener: PurchaseListener = (_isBought, given) =>
      given ? showCollecting(rewards, given) : this.updateState();
    listeners[lot.id] = listener;
    // After a turn of the phone the new tile is made before this one goes.
    this.addCleaner(() => listeners[lot.id] === listener && delete listeners[lot.id]);
    // The product's availability is asked again at each change, so a button that began disabled
    // can still be enabled.
    vandrel.paymentsLogic.onChangeStatus(() => this.updateState(), this);
    this.updateState();
  }

  /**
   * The product is fetched first, because the price and `isOnSale` both read it. While lot 0 is on
   * sale, lot 1 shows its price on a disabled button. Once lot 0 is bought it reads as sold out,
   * and lot 1 is enabled if its product is available.
   */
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

  /**
   * Hands the part back under its own type, so that the constructor can go on using the button and
   * the list of rewards.
   */
  private place<Part extends Node>(part: Part, { position }: { position: AlignmentRule }): Part {
    this.addChild(part);
    part.setAlignment(position);
    return part;
  }
}

/**
 * With nine-slice scaling the corners keep their shape, so one picture serves tiles 670 and 880
 * high.
 */
function stretch(frame: FrameHandle, { width, height }: Size): Node {
  const sprite = createScale9Sprite(frame, Scale9Rect.TwoPixelXY);
  sprite.setContentSize(width, height);
  return sprite;
}

function createBadge({ profit }: PromotionLot, { badge }: Look): TileBadge {
  const seal = new TileBadge({ type: 'discount', text: profit, largeFont: true });
  seal.setScale(badge.SKIP_RESOLUTION.scale);
  return seal;
}

/**
 * The look is spread last and wins over the values set here. The tall one brings a single column,
 * rows that are not reversed and a horizontal text direction; the usual one leaves these defaults
 * as they are.
 */
function createRewards({ reward }: PromotionLot, style: Look): RewardsListComponent {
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
