import { color, type FrameHandle, type PlaceRule } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { COLORS } from '../../ui/styles/colors';
import { FONTS } from '../../ui/styles/fonts';
import type { RewardItemOptions } from './RewardItem';

/** Amounts of what the player has just got; windows that show rewards big share it. */
FONTS.REWARDWINDOW_VALUE_TEXT ??= {
  size: 50,
  color: COLORS.WHITE,
  stroke: { color: color(15, 84, 104), size: 5 },
  fnt: true,
};

/** What was won lies on a round plate, with the amount over its edge. */
export const REWARD_PLATE: RewardItemOptions = {
  iconBg: { image: bundles.reward_icons?.frames.reward_plate_png as FrameHandle },
  prefix: '+',
  textMargin: 0,
  textPosition: { x: { align: 'center' }, y: { align: 'bottom', dy: -8 } } as PlaceRule,
};
