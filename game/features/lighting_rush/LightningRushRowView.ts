import { type RowDesign, RowView } from '../../hud/tables';
import { defineStyles } from '../../ui/styles/styles';

const STYLE = defineStyles('LightningRushRowView', { paddingX: 26, prize: { width: 100 } });

/** Only the first place wins, so only it has a medal. */
export class LightningRushRowView extends RowView {
  static override getDesign(): RowDesign {
    const { style, fonts } = RowView.getDesign();
    return { style: { ...style, paddingX: STYLE.paddingX }, fonts };
  }

  protected override hasBadge(place?: number): boolean {
    return place === 1 && super.hasBadge(place);
  }

  protected override getPrizeWidth(): number {
    return STYLE.prize.width;
  }
}
