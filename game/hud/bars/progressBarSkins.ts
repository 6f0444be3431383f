/*
 * Names the ready-made looks of the progress bar and registers them as styles. Pictures are looked
 * up by name in the `progress_bar` bundle while the module loads, and small helpers put them
 * together into skins. `ScaledProgressBar` offers the same table as its `Types` and merges a
 * chosen skin under its own options.
 */
import type { FrameHandle } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { defineStyles } from '../../ui/styles/styles';

/** Fill pictures by the percentage from which they are shown. */
export type ProgressFrames = Record<number, FrameHandle | undefined>;

export interface ProgressBarSkin {
  background?: FrameHandle;
  progress?: FrameHandle;
  /** With both of these the bar counts equal sectors. */
  progressFull?: FrameHandle;
  progressCut?: FrameHandle;
  progressFrames?: ProgressFrames;
  /** Between two sectors. */
  delimiter?: FrameHandle;
  delimiters?: ProgressFrames;
}

/**
 * Gives undefined if the bundle is absent, so a skin may lack pictures.
 */
const frame = (name: string): FrameHandle | undefined => bundles.progress_bar?.frames[name];

/**
 * What `more` holds comes last and wins over the two named pictures.
 */
function skin(progress: string, background: string, more: ProgressBarSkin = {}): ProgressBarSkin {
  return { progress: frame(progress), background: frame(background), ...more };
}

/** Red, then orange from 30 %, then blue from 70 %. */
function levels(prefix: string, suffix = ''): ProgressFrames {
  // The suffix follows the colour: `bar` and `_small` give `bar_red_small`.
  const name = (color: string) => frame(`${prefix}_${color}${suffix}`);
  return { 0: name('red'), 30: name('orange'), 70: name('blue') };
}

function sections(suffix: string): ProgressBarSkin {
  const full = frame(`bar_blue_section${suffix}`);
  // The cut picture serves until the goal is reached: 4 of 5 sectors are 80 % and show the blue
  // cut one, 5 of 5 show the full one.
  return {
    background: frame(`bg_section${suffix}`),
    progressFull: full,
    progressCut: frame(`bar_blue_section_cut${suffix}`),
    progressFrames: { ...levels('bar', `_section_cut${suffix}`), 100: full },
    delimiter: frame(`delimiter_section${suffix}`),
  };
}

/**
 * Only the two skins made by `sections` have both a full and a cut picture, so only they make a
 * bar count sectors.
 */
export const TYPES: Record<string, ProgressBarSkin> = {
  blue: skin('bar_blue', 'bg_dark'),
  blue_with_frames: skin('bar_blue', 'bg_dark', {
    progressFrames: levels('bar'),
    delimiters: levels('delimiter'),
  }),
  blue_small: skin('bar_blue_small', 'bg_dark_small'),
  blue_small_with_frames: skin('bar_blue_small', 'bg_dark_small', {
    progressFrames: levels('bar', '_small'),
  }),
  blue_large_with_frames: skin('bar_blue_large', 'bg_dark_large', {
    progressFrames: levels('bar', '_large'),
  }),
  green: skin('bar_green', 'bg_green'),
  green_large: skin('bar_green_large', 'bg_green_large'),
  red: skin('bar_red', 'bg_dark'),
  red_small: skin('bar_red_small', 'bg_dark_small'),
  blue_large_round: skin('bar_blue_large_round', 'bg_green_large'),
  green_small: skin('bar_green_small', 'bg_dark_small'),
  green_menu_bar_level: skin('bar_green_menu_bar_level', 'bg_menu_bar_level'),
  blue_menu_bar_level: skin('bar_blue_menu_bar_level', 'bg_menu_bar_level'),
  blue_sections_with_frames: sections(''),
  blue_sections_with_frames_small: sections('_small'),
};

// A style layer replaces a skin as a whole.
for (const type of Object.values(TYPES)) Object.assign(type, { tmplt: true });
// Comes after the loop, so the skins are already marked when they are registered.
defineStyles('ScaledProgressBar', { Types: TYPES });
