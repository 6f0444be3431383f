import { Prefab, vandrel } from '#game';
import * as components from './window';

type Fonts = typeof vandrel.styles.FONTS;

declare module '../../../../game/ui/styles/fonts' {
  interface Fonts {
    TREASURE_SEARCH_TEXT?: FontStyle;
    TREASURE_STAGE_TEXT?: FontStyle;
    TREASURE_SEARCH_TIMER_TEXT?: FontStyle;
  }
}

const { DARK_TEXT_COLOR, WHITE } = vandrel.styles.COLORS;
const FONTS = {
  TREASURE_SEARCH_TEXT: { name: 'nostroke', size: 40, color: DARK_TEXT_COLOR },
  TREASURE_STAGE_TEXT: { size: 25, color: WHITE },
  TREASURE_SEARCH_TIMER_TEXT: { name: 'nostroke', size: 32, color: WHITE },
} satisfies Partial<Fonts>;

export function install(): void {
  Prefab.register({ ...components });
  Object.assign(vandrel.styles.FONTS, FONTS);
}

export function uninstall(): void {
  Prefab.unregister({ ...components });
  for (const name of Object.keys(FONTS)) delete vandrel.styles.FONTS[name as keyof typeof FONTS];
}
