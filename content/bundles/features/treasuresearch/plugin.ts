/*
 * Adds the feature to the running game and takes it out again. `install` registers the components
 * and puts the styles and fonts into the shared tables of `vandrel`; `uninstall` undoes the same
 * three steps.
 */
import { Prefab, vandrel } from '#game';
import { TreasureSearchCellBehavior, TreasureSearchCellController } from './cell';
import { STYLE } from './measures';
import { TreasureSearchFieldPropertySource } from './TreasureSearchFieldPropertySource';
import * as ofWindows from './window';

type Fonts = typeof vandrel.styles.FONTS;

declare module '../../../../game/ui/styles/fonts' {
  // Optional, because the fonts exist only between `install` and `uninstall`, and `delete` needs
  // an optional property.
  interface Fonts {
    TREASURE_SEARCH_TEXT?: FontStyle;
    TREASURE_STAGE_TEXT?: FontStyle;
    TREASURE_SEARCH_TIMER_TEXT?: FontStyle;
  }
}

const { DARK_TEXT_COLOR, WHITE } = vandrel.styles.COLORS;
const FONTS = {
  TREASURE_SEARCH_TEXT: { name: 'nostroke', size: 38, color: DARK_TEXT_COLOR },
  TREASURE_STAGE_TEXT: { size: 38, color: WHITE, shadow: vandrel.styles.DECORATORS.LIGHT_TEXT_SHADOW },
  TREASURE_SEARCH_TIMER_TEXT: { size: 40, color: DARK_TEXT_COLOR },
} satisfies Partial<Fonts>;

/**
 * Both functions use this one object, so what is unregistered is exactly what was registered.
 */
const components = {
  ...ofWindows,
  TreasureSearchFieldPropertySource,
  TreasureSearchCellController,
  TreasureSearchCellBehavior,
};

export function install(): void {
  Prefab.register(components);
  vandrel.styles.TreasureSearchView = STYLE;
  Object.assign(vandrel.styles.FONTS, FONTS);
}

export function uninstall(): void {
  Prefab.unregister(components);
  vandrel.styles.TreasureSearchView = undefined;
  // Deletes by the names in `FONTS`, so a font added there is cleaned up without a change here.
  for (const name of Object.keys(FONTS)) delete vandrel.styles.FONTS[name as keyof typeof FONTS];
}
