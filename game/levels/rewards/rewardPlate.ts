import { color, type FrameHandle } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { addEntries } from '../../core/addEntry';
import { COLORS } from '../../ui/styles/colors';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import type { RewardItemOptions } from './RewardItem';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    REWARDWINDOW_VALUE_TEXT: FontStyle;
  }
}

/** Amounts of what the player has just got; all windows that show rewards big have it. */
addEntries(FONTS, {
  REWARDWINDOW_VALUE_TEXT: {
    size: 54,
    color: COLORS.WHITE,
    stroke: { color: color(15, 84, 104), size: 5 },
    // No family of drawn digits has this outline.
    name: 'lagoon',
    fnt: true,
  },
});

/** What was won lies on a round plate, with the amount over its edge. */
export const REWARD_PLATE: RewardItemOptions = {
  iconBg: {
    image: bundles.reward_icons?.frames.reward_plate_png as FrameHandle,
    iconPosition: { x: { align: 'center' }, y: { align: 'center', dy: 10 } },
  },
  prefix: '+',
  textMargin: 0,
  textPosition: { x: { align: 'center' }, y: { align: 'bottom', dy: -24 } },
};
