import { CallFunc, DelayTime, type Node, Sequence } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { addEntries } from '../../core/addEntry';
import { Spine } from '../../media/Spine';
import { CENTER } from '../../scenes/components/alignments';
import { row } from '../../scenes/windows/parts';
import { TurningWindow } from '../../scenes/windows/TurningWindow';
import type { Offer } from '../../shop/offers/Offer';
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

const STYLE = defineStyles('PromotionSaleWindow', {
  title: { width: 440, height: 110 },
  description: { width: 940, height: 70, verticalHeight: 160 },
  lots: { margin: 32 },
});

type Promotion = Offer<PromotionSaleLogic>;

/** A market stall with two baskets. */
export class PromotionSaleWindow extends TurningWindow<[offer: Promotion]> {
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
      openSound: bundles.promotion_sale!.urls.bonussale_showup_effect,
      styles: { windowShowUpAnimation: { name: 'slideUp', force: true } },
    });
    vandrel.focusManager.showControlsWhileFocused([
      'MenuBarGoldItem',
      'MenuBarCoinsItem',
      'MenuBarLivesItem',
    ]);
    offer.on('outdated', () => this.closeOnce(), this);
    logic.onUpdateLots = this.createListener(() => {
      for (const lot of this.lots) lot.updateState();
      this.after(0.5, () => this.closeOnce());
    });
  }

  protected override createContent(): Node {
    const [offer] = this._windowArgs;
    this.lots = offer.logic.getLots().map((lot) => new PromotionSaleLot(lot, offer.logic));
    return createStall(offer, this.lots);
  }

  override onShow(): void {
    super.onShow();
    this.after(1, () => this._windowArgs[0].logic.onWindowShowUpFinished());
  }

  private after(seconds: number, call: () => void): void {
    this.runAction(new Sequence(new DelayTime(seconds), new CallFunc(call)));
  }

  private closeOnce(): void {
    if (!this.closed) this.close();
  }
}

function createStall({ name }: Promotion, lots: readonly Node[]): Spine {
  const { jsons } = bundles.promotion_sale!;
  const isVertical = vandrel.resolution.isVertical();
  const stall = new Spine(isVertical ? jsons.bonussale_vertical_bg! : jsons.bonussale_bg!);
  stall.setAnimationAndIdleAfter('open', 'idle');
  if (!isVertical) {
    const header = new Spine(jsons.bonussale_header!);
    header.setAnimationAndIdleAfter('open', 'idle');
    stall.getSlot('slot_title')!.addChild(header);
    header.setAlignment(CENTER);
  }
  const ownTitle = `PromotionSaleWindow.${name}.title`;
  const title = generateOnlyText(
    Messages.get(Messages.has(ownTitle) ? ownTitle : 'PromotionSaleWindow.title'),
    FONTS.BONUSBG_TITLE,
  );
  title.fitTo(STYLE.title.width, STYLE.title.height);
  const { width, height, verticalHeight } = STYLE.description;
  const text = Messages.get('PromotionSaleWindow.description');
  const description = isVertical
    ? createBalancedText(text, FONTS.BONUSBG_DESCRIPTION, width, verticalHeight)
    : generateOnlyText(text, FONTS.BONUSBG_DESCRIPTION);
  if (!isVertical) description.fitTo(width, height);
  const shelf = row(lots, { margin: STYLE.lots.margin });
  // The first one's badge reaches over the second.
  for (const [index, lot] of lots.entries()) lot.setLocalZOrder(lots.length - index);
  for (const [slot, part] of Object.entries({
    slot_title: title,
    slot_lots: shelf,
    slot_description: description,
  })) {
    stall.getSlot(slot)!.addChild(part);
    part.setAlignment(CENTER);
  }
  return stall;
}
