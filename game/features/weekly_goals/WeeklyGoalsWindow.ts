/*
 * Declares the text styles of the weekly goals window, adds them to the shared `FONTS` table, and
 * builds the window from its prefab. All of this happens once, when the module loads, so the
 * styles exist before a window can be made from here.
 */
import { bundles } from '../../bundles/catalogue';
import { addEntries } from '../../core/addEntry';
import { createWindow } from '../../scenes/windows/createWindow';
import { COLORS } from '../../ui/styles/colors';
import { DECORATORS } from '../../ui/styles/decorators';
import { FONTS, type FontStyle, ON_ANY_GROUND } from '../../ui/styles/fonts';
import { vandrel } from '../../vandrel';

/**
 * Tells the type checker of the names. The entries themselves are added below, and the two lists
 * must be kept the same.
 */
declare module '../../ui/styles/fonts' {
  interface Fonts {
    WEEKLY_GOALS_ROW_TEXT: FontStyle;
    WEEKLY_GOALS_ATTENTION_TEXT: FontStyle;
    WEEKLY_GOALS_DAY_TEXT: FontStyle;
    WEEKLY_GOALS_DAY_CLOSED_TEXT: FontStyle;
    WEEKLY_GOALS_POINTS_TEXT: FontStyle;
    WEEKLY_GOALS_BAR_TEXT: FontStyle;
    WEEKLY_GOALS_REWARD_TEXT: FontStyle;
    WEEKLY_GOALS_TIMER_TEXT: FontStyle;
  }
}

const DARK = { name: 'nostroke', color: COLORS.DARK_TEXT_COLOR };

addEntries(FONTS, {
  WEEKLY_GOALS_ROW_TEXT: { ...DARK, size: 50 },
  WEEKLY_GOALS_ATTENTION_TEXT: {
    name: 'default',
    size: 30,
    color: COLORS.WHITE,
    stroke: DECORATORS.IMAGE_FONT_STROKE,
  },
  WEEKLY_GOALS_DAY_TEXT: { ...ON_ANY_GROUND, size: 40 },
  WEEKLY_GOALS_DAY_CLOSED_TEXT: { ...DARK, size: 40 },
  WEEKLY_GOALS_POINTS_TEXT: { ...ON_ANY_GROUND, size: 32 },
  WEEKLY_GOALS_BAR_TEXT: { ...ON_ANY_GROUND, size: 28 },
  WEEKLY_GOALS_REWARD_TEXT: { ...DARK, size: 30 },
  WEEKLY_GOALS_TIMER_TEXT: { ...ON_ANY_GROUND, size: 34 },
});

/**
 * The language is read when the function is called. Names that the catalogue does not have are
 * dropped, so a language without its own letters adds no bundle.
 */
export const WeeklyGoalsWindow = createWindow('weekly_goals', 'weekly_goals_window_prefab_json', {
  // For the letter on a goal's tile, in a language whose letters have a face of their own.
  bundles: () => [`letters_${vandrel.settings.language}`].filter((name) => name in bundles),
});
