/*
 * Gives mission rows in the tropical skin their own design, derived from that of the plain
 * RowView. Fonts and style are set up once on import, and getDesign puts them together.
 */
import { clone } from '../../bundles/styleOverrides';
import { addEntries } from '../../core/addEntry';
import { type RowDesign, RowView } from '../../hud/tables';
import { MissionRowView } from '../../missions';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    ROW_TROPICAL_TEXT: FontStyle;
    ROW_TROPICAL_PLAYER_TEXT: FontStyle;
    ROW_TROPICAL_SCORE_TEXT: FontStyle;
  }
}

const usual = RowView.getDesign();

// Each font is a copy under a name of its own, so a change to the tropical entry leaves the usual
// one alone.
addEntries(FONTS, {
  ROW_TROPICAL_TEXT: { ...usual.fonts.other },
  ROW_TROPICAL_PLAYER_TEXT: { ...usual.fonts.player },
  ROW_TROPICAL_SCORE_TEXT: { ...usual.fonts.score },
});

/**
 * The padding comes after the copied style, so 26 wins over the usual value.
 */
const STYLE = defineStyles('TropicalMissionRowView', { ...clone(usual.style, true), paddingX: 26 });

/** In this skin the rows of a race look like those of every other table. */
export class TropicalMissionRowView extends MissionRowView {
  static override getDesign(): RowDesign {
    const {
      ROW_TROPICAL_TEXT: other,
      ROW_TROPICAL_PLAYER_TEXT: player,
      ROW_TROPICAL_SCORE_TEXT: score,
    } = FONTS;
    return { style: STYLE, fonts: { other, player, score } };
  }
}
