/*
 * Defines what a strip of tabs can be told and what it falls back on: the shapes of items,
 * contents and options, the default style and the frame sets. The sets are built once, when the
 * module loads, from the bundle catalogue. Two fonts join the shared table here, and the
 * declaration of `Fonts` has to name the same keys.
 */
import type { AlignmentRule, FrameHandle, Node, Size } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { addEntries } from '../../core/addEntry';
import type { PaddingLike } from '../../core/geometry';
import { HORIZONTAL } from '../../ui/layout/fitting';
import type { PerMode } from '../../ui/layout/forMode';
import { FONTS, type FontStyle, ON_ANY_GROUND } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import type { TooltipOptions } from '../../ui/widgets/Tooltip';
import type { TABS_ANIMATIONS } from './tabAnimations';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    TABS_TEXT_FONT: FontStyle;
    TABS_TEXT_FONT_DISABLED: FontStyle;
  }
}

addEntries(FONTS, {
  TABS_TEXT_FONT: { size: 40, ...ON_ANY_GROUND },
  TABS_TEXT_FONT_DISABLED: { size: 40, ...ON_ANY_GROUND },
});

/**
 * `onSelectTab` comes once the content is visible, `onUnSelectTab` once it is hidden and its
 * actions are stopped. The latter comes at each change to another tab, so a content that was
 * hidden already gets it again.
 */
export interface TabContent extends Node {
  onSelectTab?(argument?: unknown): void;
  onUnSelectTab?(): void;
  /** A tap on the tab that is selected already. */
  onClickTab?(): void;
}

export interface TabItem {
  icon?: FrameHandle;
  /** In place of the icon; it keeps its colours. */
  node?: Node;
  text?: string;
  disabled?: boolean;
  tooltip?: TooltipOptions;
  attention?: boolean;
  /** The strip shows and hides it; its owner gives it a place. */
  content?: TabContent;
  /** Makes the content when the tab is first selected. */
  generator?(): TabContent;
  /**
   * Called at each change to this tab, before its content is made or shown.
   */
  updateTitle?(): void;
}

/** By "off_png" or "on_png", after which "_first" or "_last" may follow. */
export type TabFrames = Record<string, FrameHandle | undefined>;

export interface TabsOptions {
  type?: TabFrames;
  direction?: number;
  /**
   * One number for all modes, or a list with the mode as its index.
   */
  margin?: number | readonly { margin: number }[];
  size?: PerMode<Size>;
  padding?: PerMode<PaddingLike>;
  width?: number;
  height?: number;
  iconMaxScale?: PerMode<number>;
  interactiveScale?: boolean;
  changeIconColor?: boolean;
  changeIconOpacity?: boolean;
  changeTextOpacity?: boolean;
  enabledTabFont?: FontStyle;
  disabledTabFont?: FontStyle;
  attention?: AlignmentRule;
  /** The selected button is drawn over the window's frame. */
  moveUpSelected?: boolean;
  /**
   * Added to the height while selected: 100 with 20 here becomes 120.
   */
  selectedDh?: number;
  selectedDy?: number;
  selectAnimation?: keyof typeof TABS_ANIMATIONS;
}

export const TABS_STYLE = defineStyles('Tabs', {
  margin: 6,
  direction: HORIZONTAL,
  attention: { x: { align: 'left', dx: -20 }, y: { align: 'top', dy: -15 } } as AlignmentRule,
  button: { width: 135, height: 240, margin: 5, padding: { x: 18, y: 12 } },
});

/**
 * Gives undefined instead of failing when the catalogue has no `tabs`.
 */
const frame = (key: string) => bundles.tabs?.frames[key];
const frameSet = (name: string): TabFrames => ({
  off_png: frame(`${name}_off`),
  on_png: frame(`${name}_on`),
});

/**
 * The first two are the defaults for the two directions; a strip uses the others only when they
 * are passed as `type`. `tabs_shop` has frames for the ends alone, so it suits a strip of no more
 * than two tabs.
 */
export const TAB_TYPES: Record<string, TabFrames> = {
  tabs_vertical: frameSet('vertical_tab'),
  tabs_horizontal: frameSet('tab'),
  tabs_custom: frameSet('custom_tab'),
  tabs_unit_shop: frameSet('unit_shop_tab'),
  tabs_bottom: frameSet('bottom_tab'),
  tabs_top: frameSet('top_tab'),
  tabs_shop: {
    off_png_first: frame('shop_tab_off_first'),
    off_png_last: frame('shop_tab_off_last'),
    on_png_first: frame('shop_tab_on_first'),
    on_png_last: frame('shop_tab_on_last'),
  },
};

/**
 * `[{ margin: 4 }, { margin: 10 }]` gives 10 in mode 1 and undefined in mode 2, where the strip
 * takes the margin of `TABS_STYLE`. A margin of 0 is kept.
 */
export function getTabMargin({ margin }: TabsOptions, mode: number): number | undefined {
  return typeof margin === 'object' ? margin[mode]?.margin : margin;
}
