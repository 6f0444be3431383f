/*
 * Shows the sale as an animated stall with the lots, the title and the description set into it,
 * and closes it when a lot is sold or the offer runs out. `onWindowLoaded` has the content made
 * and then subscribes to the offer and its logic; `createContent` makes the tiles and passes them
 * to `createStall`. The stall, its header and the opening sound come from the offer's bundle,
 * which therefore has to be loaded before the window is built.
 */
import { CallFunc, DelayTime, type Node, Sequence } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import type { VirtualJson } from '../../bundles/VirtualJson';
import { addEntries } from '../../core/addEntry';
import { CountDown } from '../../hud/timers/CountDown';
import { CountDownView } from '../../hud/timers/CountDownView';
import { Spine } from '../../media/Spine';
import { CENTER } from '../../scenes/components/alignments';
import { row } from '../../scenes/windows/parts';
import { TurningWindow } from '../../scenes/windows/TurningWindow';
import type { Offer } from '../../shop/offers/Offer';
import { Offers } from '../../shop/offers/Offers';
import { COLORS } from '../../ui/styles/colors';
import { DECORATORS } from '../../ui/styles/decorators';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { createBalancedText } from '../../ui/text/paragraphs';
import { generateOnlyText } from '../../ui/text/texts';
import { vandrel } from '../../vandrel';
import type { PromotionSaleLogic } from './PromotionSaleLogic';
import { PromotionSaleLot } from './PromotionSaleLot';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    BONUSBG_TITLE: FontStyle;
    BONUSBG_TIMER: FontStyle;
    BONUSBG_DESCRIPTION: FontStyle;
  }
}

addEntries(FONTS, {
  BONUSBG_TITLE: { size: 100, color: COLORS.WHITE, stroke: DECORATORS.IMAGE_FONT_STROKE },
  BONUSBG_TIMER: { size: 50, color: COLORS.WHITE, stroke: DECORATORS.IMAGE_FONT_STROKE },
  BONUSBG_DESCRIPTION: { size: 60, color: COLORS.WHITE, stroke: DECORATORS.IMAGE_FONT_STROKE },
});

const belowTop = (dy: number) => ({ x: { align: 'center' }, y: { align: 'top', dy } }) as const;

const LOOK = {
  title: { width: 440, height: 110 },
  description: { width: 1200, height: 70 },
  /** In two lines: the upright stall is as wide as the screen. */
  tallDescription: { width: 940, height: 160 },
  lots: { margin: 32 },
  /** The time that is left, in skins that show it. */
  countdown: false,
  /** Of what the picture of the stall has no slot for. */
  places: {
    header: belowTop(0),
    title: belowTop(90),
    countdown: belowTop(0),
    lots: CENTER,
    description: { x: { align: 'center' }, y: { align: 'bottom', dy: 20 } } as const,
  },
};

const { PROMOTION_SALE } = Offers.TYPES;
/** By the offer's type. A sale of another location looks like the usual one unless it has a look of its own. */
const STYLE = defineStyles('PromotionSaleWindow', {
  [PROMOTION_SALE]: LOOK,
} as Record<number, typeof LOOK>);

type Promotion = Offer<PromotionSaleLogic>;

/** A market stall with two baskets. */
export class PromotionSaleWindow extends TurningWindow<[offer: Promotion]> {
  /**
   * Replaced whenever the content is made anew. The sale's listener reads the field at the time of
   * the call, and so reaches the current tiles.
   */
  private lots: PromotionSaleLot[] = [];

  override listBundles(offer: Promotion): string[] {
    return [offer.bundle!, 'badge'];
  }

  override onWindowLoaded(): void {
    const [offer] = this._windowArgs;
    const { logic } = offer;
    super.onWindowLoaded({
      name: 'PromotionSaleWindow',
      content: this.createContent(),
      noBackground: true,
      notCloseByTouchInShadow: true,
      closeButtonDelay: true,
      fireworks: true,
      openSound: bundles[offer.bundle!]!.urls.bonussale_showup_effect,
      styles: { windowShowUpAnimation: { name: 'slideUp', force: true } },
    });
    vandrel.focusManager.showControlsWhileFocused([
      'MenuBarGoldItem',
      'MenuBarCoinsItem',
      'MenuBarLivesItem',
    ]);
    offer.on('outdated', () => this.closeOnce(), this);
    // The logic calls this once the stage has moved on. The tiles show their new state for half a
    // second, then the window closes even if another lot is left to buy.
    logic.onUpdateLots = this.createListener(() => {
      for (const lot of this.lots) lot.updateState();
      this.after(0.5, () => this.closeOnce());
    });
  }

  protected override createContent(): Node {
    const [offer] = this._windowArgs;
    this.lots = offer.logic.getLots().map((lot) => new PromotionSaleLot(lot, offer.logic, isUpright(offer)));
    return createStall(offer, this.lots);
  }

  override onShow(): void {
    super.onShow();
    // The logic is told a second after the window is shown, not at once.
    this.after(1, () => this._windowArgs[0].logic.onWindowShowUpFinished());
  }

  private after(seconds: number, call: () => void): void {
    this.runAction(new Sequence(new DelayTime(seconds), new CallFunc(call)));
  }

  /**
   * Two reasons to close can meet: the offer may run out in the half second after a sale. The
   * later call then finds the window closed and does nothing.
   */
  private closeOnce(): void {
    if (!this.closed) this.close();
  }
}

/** A bundle without an upright stall shows the wide one on every screen. */
function isUpright({ bundle }: Promotion): boolean {
  // The tiles and the stall both go by this answer, so a tall tile does not end up on the wide
  // stall.
  return vandrel.resolution.isVertical() && Boolean(bundles[bundle!]!.jsons.bonussale_vertical_bg);
}

function createStall(offer: Promotion, lots: readonly Node[]): Spine {
  const style = STYLE[offer.type] ?? STYLE[PROMOTION_SALE]!;
  const { jsons } = bundles[offer.bundle!]!;
  const isTall = isUpright(offer);
  const stall = new Spine((isTall ? jsons.bonussale_vertical_bg : jsons.bonussale_bg)!);
  stall.setAnimationAndIdleAfter('open', 'idle');
  const shelf = row(lots, { margin: style.lots.margin });
  // The first one's badge reaches over the second.
  for (const [index, lot] of lots.entries()) lot.setLocalZOrder(lots.length - index);
  // A part goes into the slot of its name, `slot_lots` for the lots, and sits in its centre. If
  // the stall has no such slot, the part is added to the stall itself at the place from the style,
  // which for the title is `belowTop(90)`.
  const place = (part: Node, name: keyof typeof LOOK.places, slot = `slot_${name}`) => {
    const hasSlot = stall.hasSlot(slot);
    (hasSlot ? stall.getSlot(slot)! : stall).addChild(part);
    part.setAlignment(hasSlot ? CENTER : style.places[name]);
  };
  // The header asks for the same slot as the title and is put in before it. The upright stall gets
  // no header.
  if (!isTall && jsons.bonussale_header) place(createHeader(jsons.bonussale_header), 'header', 'slot_title');
  place(createTitle(offer, style), 'title');
  place(shelf, 'lots');
  place(createDescription(style, isTall), 'description');
  if (style.countdown) place(createCountdown(offer.logic), 'countdown');
  return stall;
}

function createHeader(json: VirtualJson): Spine {
  const header = new Spine(json);
  // Some headers open and then idle, others have a single animation. Both names are checked, since
  // the first way needs the two of them.
  if (header.hasAnimation('open') && header.hasAnimation('idle'))
    header.setAnimationAndIdleAfter('open', 'idle');
  else header.setAnimation(0, 'animation');
  return header;
}

function createTitle({ name }: Promotion, style: typeof LOOK): Node {
  // An offer named `spring` would use `PromotionSaleWindow.spring.title` if there is such a text,
  // and the common title if not.
  const own = `PromotionSaleWindow.${name}.title`;
  const text = Messages.get(Messages.has(own) ? own : 'PromotionSaleWindow.title');
  const title = generateOnlyText(text, FONTS.BONUSBG_TITLE);
  title.fitTo(style.title.width, style.title.height);
  return title;
}

function createDescription({ description, tallDescription }: typeof LOOK, isTall: boolean): Node {
  const { width, height } = isTall ? tallDescription : description;
  const text = Messages.get('PromotionSaleWindow.description');
  // On the upright stall the text is broken into balanced lines within 940 by 160. On the wide one
  // it stays a single line, fitted into 1200 by 70.
  if (isTall) return createBalancedText(text, FONTS.BONUSBG_DESCRIPTION, width, height);
  const line = generateOnlyText(text, FONTS.BONUSBG_DESCRIPTION);
  line.fitTo(width, height);
  return line;
}

/**
 * The count starts from the time left at this moment. For a sale tied to a feature, that is the
 * time left of the feature's event.
 */
function createCountdown(logic: PromotionSaleLogic): Node {
  return new CountDownView(new CountDown(logic.getTimeLeft()), { font: FONTS.BONUSBG_TIMER });
}
