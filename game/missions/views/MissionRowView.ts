/*
 * Gives table rows the look of a mission's race by changing measures and fonts only; the row's
 * behaviour stays with `RowView`. The fonts are registered when the module loads, and `getDesign`
 * hands them over by role.
 */
import { color } from '#engine';
import { clone } from '../../bundles/styleOverrides';
import { addEntries } from '../../core/addEntry';
import { type RowDesign, RowView } from '../../hud/tables';
import { COLORS } from '../../ui/styles/colors';
import { DECORATORS } from '../../ui/styles/decorators';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    ROW_MISSION_TEXT: FontStyle;
    ROW_MISSION_PLAYER_TEXT: FontStyle;
    ROW_MISSION_SCORE_TEXT: FontStyle;
  }
}

addEntries(FONTS, {
  ROW_MISSION_TEXT: { size: 40, name: 'nostroke', color: color(164, 72, 64) },
  ROW_MISSION_PLAYER_TEXT: { size: 40, name: 'nostroke', color: color(42, 83, 170) },
  ROW_MISSION_SCORE_TEXT: {
    size: 40,
    color: COLORS.WHITE,
    stroke: DECORATORS.LIGHT_TEXT_STROKE,
    shadow: DECORATORS.LIGHT_TEXT_SHADOW,
  },
});

/**
 * The spread is shallow: `content`, `place`, `name`, `prize` and `score` replace the base objects
 * whole. A key left out of one of them is gone, not inherited.
 */
const STYLE = defineStyles<RowDesign['style']>('MissionRowView', {
  ...clone(RowView.getDesign().style, true),
  width: 1030,
  height: 116,
  content: { height: 94, margin: 16, verticalMargin: 16, dy: 3 },
  place: { width: 50, withBadge: { width: 50 } },
  name: { height: 50, dy: -3 },
  prize: { width: 100, verticalWidth: 100 },
  score: { width: 160, verticalWidth: 140, height: 64, icon: { x: 10 } },
});

/** A row of a mission's race, where no skin brings its own. */
export class MissionRowView extends RowView {
  static override getDesign(): RowDesign {
    // Maps the registered names to the roles of a row: the player's own row, the others, and the
    // score.
    const { ROW_MISSION_TEXT: other, ROW_MISSION_PLAYER_TEXT: player, ROW_MISSION_SCORE_TEXT: score } = FONTS;
    return { style: STYLE, fonts: { other, player, score } };
  }
}
