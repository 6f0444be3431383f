import { type Node, Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { type RowData, RowView } from '../../hud/tables';
import { CENTER } from '../../scenes/components/alignments';
import { row } from '../../scenes/windows/parts';
import { createScale9Sprite, Scale9Rect } from '../../ui/images';
import { FONTS } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { generateImageText } from '../../ui/text/texts';

/** A dash where the number is unknown. */
export type Medals = Record<'firstPlace' | 'secondPlace' | 'thirdPlace', number | '-'>;

const STYLE = defineStyles('DailyCupLeadersRow', {
  height: 84,
  paddingX: 16,
  badgeScale: 0.7,
  text: { width: 70, minWidth: 58 },
});

/** In place of a score, how often somebody has come first, second and third. */
export class DailyCupLeadersRow extends RowView<RowData & Medals> {
  override createScore(): Node {
    const { frames } = bundles.table!;
    const { firstPlace, secondPlace, thirdPlace } = this.row.data;
    const parts = [firstPlace, secondPlace, thirdPlace].flatMap((count, index) => {
      const badge = new Sprite(frames[`badge_${index + 1}`]);
      badge.setScale(STYLE.badgeScale);
      const text = generateImageText(count, FONTS.ROW_SCORE_TEXT);
      text.fitTo(STYLE.text.width);
      const width = Math.max(STYLE.text.minWidth, text.width * text.scaleX);
      return [badge, row([text], { dimensions: { width, height: STYLE.height } })];
    });
    const medals = row(parts, { margin: 0 });
    const ground = this.isPlayer() ? frames.amount_bg_you_png! : frames.amount_bg_png!;
    const box = createScale9Sprite(ground, Scale9Rect.TwoPixelXY);
    box.setContentSize(medals.width + 2 * STYLE.paddingX, STYLE.height);
    box.addChild(medals);
    medals.setAlignment(CENTER);
    return box;
  }
}
