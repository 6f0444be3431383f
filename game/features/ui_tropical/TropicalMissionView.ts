/*
 * Registers four text styles under their own names and overrides the design of MissionView with
 * them. Fonts and style are built once, while the module loads; getDesign then only joins finished
 * entries to the row view.
 */
import { addEntries } from '../../core/addEntry';
import { type MissionDesign, MissionView } from '../../missions';
import { COLORS } from '../../ui/styles/colors';
import { DECORATORS } from '../../ui/styles/decorators';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { TropicalMissionRowView } from './TropicalMissionRowView';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    TROPICAL_MISSION_MAIN_TITLE_TEXT: FontStyle;
    TROPICAL_MISSION_TIMER_TEXT: FontStyle;
    LIGHTNING_RUSH_TITLE_TEXT: FontStyle;
    LIGHTNING_RUSH_TIMER_TEXT: FontStyle;
  }
}

/**
 * Stroke and shadow are read from DECORATORS at load, so an entry put into that table later does
 * not reach this font.
 */
const TITLE_FONT: FontStyle = {
  size: 64,
  color: COLORS.LIGHT_TEXT_COLOR,
  stroke: DECORATORS.LIGHT_TEXT_STROKE,
  shadow: DECORATORS.LIGHT_TEXT_SHADOW,
};
const TIMER_FONT: FontStyle = { size: 42, name: 'nostroke', color: COLORS.WHITE };

// The Lightning Rush entries are shallow copies: a new size for one leaves the other alone, though
// stroke and shadow objects stay shared.
addEntries(FONTS, {
  TROPICAL_MISSION_MAIN_TITLE_TEXT: TITLE_FONT,
  TROPICAL_MISSION_TIMER_TEXT: TIMER_FONT,
  LIGHTNING_RUSH_TITLE_TEXT: { ...TITLE_FONT },
  LIGHTNING_RUSH_TIMER_TEXT: { ...TIMER_FONT },
});

const STYLE = defineStyles<MissionDesign['style']>('TropicalMissionView', {
  margin: 30,
  table: {},
  button: { width: 400, height: 110, red: true },
  helpButton: { scale: 0.85 },
  closeButton: { scale: [0.9, 1, 1] },
});

export class TropicalMissionView extends MissionView {
  static override getDesign(): MissionDesign {
    const fonts = { title: FONTS.TROPICAL_MISSION_MAIN_TITLE_TEXT, timer: FONTS.TROPICAL_MISSION_TIMER_TEXT };
    return { style: STYLE, fonts, Row: TropicalMissionRowView };
  }
}
