/*
 * Holds the border still when idle, breathes on open, half fades on close.
 */
import { breathe, moving, STILL } from '../../../kit/stickerMotions';

export default moving(164, 164, 'icon_border_png', {
  idle: STILL,
  open: breathe(1.12, 0.4),
  close: { alpha: [[0, 0.5]] },
});
