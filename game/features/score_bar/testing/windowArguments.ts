/*
 * Offers one sample set of arguments for the reward window, built only when asked for, so the icon
 * bundle is not read on import.
 */
import { bundles } from '#game';
import type { WindowArguments } from '../../../scenes/testing/windowTable';

export const WINDOW_ARGUMENTS: WindowArguments = {
  ScoreBarRewardWindow: () => [
    { image: bundles.reward_icons!.frames.hint_icon_png, onAccept() {}, onReject() {} },
  ],
};
