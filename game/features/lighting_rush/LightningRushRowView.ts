import { RowView } from '../../hud/tables';
import { defineStyles } from '../../ui/styles/styles';

const STYLE = defineStyles('LightningRushRowView', { prize: { width: 100 } });

/** Only the first place wins, so only it has a medal. */
export class LightningRushRowView extends RowView {
  protected override hasBadge(place?: number): boolean {
    return place === 1 && super.hasBadge(place);
  }

  protected override getPrizeWidth(): number {
    return STYLE.prize.width;
  }
}
