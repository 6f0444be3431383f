/*
 * Animates the glow as open, idle and close, each in two lengths. The three meet in one pose, full
 * length and height 1, so they can follow one another without a jump.
 */
import { type Motion, skeleton } from '../../../../tools/packer/skeleton';

/**
 * Shoots out past its length and settles there, fully visible after 0.2.
 */
const open = (length: number): Motion => ({
  scale: [
    [0, [0.2, 0.4]],
    [0.4, [length, 1], 'overshoot'],
  ],
  alpha: [
    [0, 0],
    [0.2, 1],
  ],
});
/**
 * Ends as it began, so it can repeat; only the height swells.
 */
const idle = (length: number): Motion => ({
  scale: [
    [0, [length, 1]],
    [0.5, [length, 1.3]],
    [1, [length, 1]],
  ],
});
/**
 * Flattens to a height of 0.3 while it fades, keeping its length.
 */
const close = (length: number): Motion => ({
  scale: [
    [0, [length, 1]],
    [0.3, [length, 0.3], 'in'],
  ],
  alpha: [
    [0, 1],
    [0.3, 0],
  ],
});

/** The upright screen's bar is shorter; its animations end in 2. */
const SHORT = 450 / 700;

/** The glow behind a full bar. */
export default skeleton({
  width: 700,
  height: 100,
  bones: { glow: {} },
  slots: { glow: { bone: 'glow', picture: 'score_glow_png', scale: [7.4, 2] } },
  skins: { 700: { glow: 'score_glow_png' } },
  animations: {
    open: { glow: open(1) },
    idle: { glow: idle(1) },
    close: { glow: close(1) },
    open2: { glow: open(SHORT) },
    idle2: { glow: idle(SHORT) },
    close2: { glow: close(SHORT) },
  },
});
