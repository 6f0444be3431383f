import { RowView } from '../../hud/tables';

/** Only the first place wins, so only it has a medal. */
export class LightningRushRowView extends RowView {
  protected override hasBadge(place?: number): boolean {
    return place === 1 && super.hasBadge(place);
  }
}
