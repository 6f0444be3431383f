import { addEntry } from '../../core/addEntry';
import { COLLECT_ANIMATION, STANDART_ANIMATIONS } from '../../media/animationStyles';
import { COLORS } from './colors';
import { DECORATORS } from './decorators';
import { FONTS } from './fonts';

export const ASPECT_RATIO = 1920 / 1080;

const SCENE_HEIGHT = 1334;
const SCENE_MIN_WIDTH = Math.round(SCENE_HEIGHT / ASPECT_RATIO / 1.137);

/** Every table of one view, by the view's name, with those that all views share. */
export interface Styles {
  SCENE_HEIGHT: number;
  SCENE_MIN_WIDTH: number;
  SCENE_MAX_WIDTH: number;
  /** No limit when absent. */
  SCENE_CONTENT_MAX_WIDTH?: number;
  SQUARE_MODE_WIDTH: number;
  HORIZONTAL_MODE_WIDTH: number;
  ALIGN_BOTTOM: 'b';
  COLORS: typeof COLORS;
  DECORATORS: typeof DECORATORS;
  FONTS: typeof FONTS;
  /** The toolkit's own widgets. */
  UI: UiStyles;
  /** Sizes have been fitted to the chosen resolution. */
  isUpdated?: true;
  [view: string]: unknown;
}

interface Sides {
  left: number;
  right: number;
  top: number;
  bottom: number;
}

export interface UiStyles {
  Avatar: { padding: { x: number; top: number; bottom: number } };
  CheckBox: { margin: number; padding?: number | Partial<Sides>; label: { offsetY: number } };
  SafeArea: { Vertical: Sides; Horizontal: Sides };
  [widget: string]: unknown;
}

/**
 * Sizes are units of a scene 1334 high; they are fitted to the resolution and rounded once, so a fraction must
 * stand under one of the `stableKeys`. A list of three holds one value for each layout: upright, square, wide.
 */
export const styles: Styles = {
  SCENE_HEIGHT,
  SCENE_MIN_WIDTH,
  SCENE_MAX_WIDTH: Math.round(SCENE_HEIGHT * ASPECT_RATIO * 1.644),
  SQUARE_MODE_WIDTH: 1.97 * SCENE_MIN_WIDTH,
  HORIZONTAL_MODE_WIDTH: 2.5 * SCENE_MIN_WIDTH,
  ALIGN_BOTTOM: 'b',
  COLORS,
  DECORATORS,
  FONTS,
  // Animations are of an earlier room and keep their tables themselves.
  CollectAnimation: COLLECT_ANIMATION,
  StandartAnimations: STANDART_ANIMATIONS,
  UI: {
    Avatar: { padding: { x: 8, top: 8, bottom: 8 } },
    CheckBox: { margin: 10, label: { offsetY: 0 } },
    SafeArea: {
      Vertical: { left: 10, right: 10, top: 5, bottom: 5 },
      Horizontal: { left: 40, right: 40, top: 5, bottom: 5 },
    },
  },
};

/**
 * Adds the table of a view and gives it back with its type: `const STYLE = defineStyles('Timer', { margin: 5 })`.
 * Skins change that very object, so views read from it when they build themselves.
 */
export function defineStyles<T extends object>(view: string, table: T): T {
  addEntry(styles, view, table);
  return table;
}

/** The same for a widget of the toolkit. */
export function defineUiStyles<T extends object>(widget: string, table: T): T {
  addEntry(styles.UI, widget, table);
  return table;
}
