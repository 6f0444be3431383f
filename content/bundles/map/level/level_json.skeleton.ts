/*
 * Builds one skeleton whose nine animations pair a kind of level with past, current or future.
 * Past and future show a picture at rest, while current makes button and glow swell together over
 * 1.6 seconds; first and last keys are equal, so a repeat doesn't jump.
 */
import { type Motion, skeleton } from '../../../../tools/packer/skeleton';

const still = (picture: string): { button: Motion } => ({ button: { show: [[0, picture]] } });

/** The one thing on the map that breathes. */
const breathing = (picture: string): Record<'button' | 'glow', Motion> => ({
  glow: {
    scale: [
      [0, 0.96],
      [0.8, 1.16],
      [1.6, 0.96],
    ],
    alpha: [
      [0, 1],
      [0.8, 0.7],
      [1.6, 1],
    ],
  },
  button: {
    show: [[0, picture]],
    scale: [
      [0, 1],
      [0.8, 1.06],
      [1.6, 1],
    ],
  },
});

/**
 * The glow slot starts with alpha 00 and the resting animations have no keys for it, so it shows
 * only on current levels.
 */
export default skeleton({
  width: 130,
  height: 120,
  bones: { glow: {}, button: {} },
  slots: {
    glow: { bone: 'glow', picture: 'level_glow_png', colour: 'ffffff00' },
    button: { bone: 'button', picture: 'level_future_png' },
  },
  animations: {
    past: still('level_past_png'),
    current: breathing('level_current_png'),
    future: still('level_future_png'),
    hard_past: still('level_hard_past_png'),
    hard_current: breathing('level_hard_current_png'),
    hard_future: still('level_hard_future_png'),
    bonus_past: still('level_bonus_past_png'),
    bonus_current: breathing('level_bonus_current_png'),
    bonus_future: still('level_bonus_future_png'),
  },
});
