/*
 * Draws the episode page and the waiting quill with its line.
 */
import { at, picture } from '../../../kit/draw';
import { episodePage } from '../../../kit/episode';
import { quill } from '../../../kit/loading';

/**
 * Six arches of 40 units run from x -120 to 120, the same stretch that the quill's `move` keys
 * cover.
 */
const line = 'M-120 0q20 -18 40 0t40 0t40 0t40 0t40 0t40 0';

export default {
  episode_bg_png: episodePage(),
  /** For `wait_json`: what the quill writes while one waits. */
  wait_line_png: picture(
    266,
    44,
    `<path d="${line}" fill="none" stroke="#FFFDF4" stroke-width="17" stroke-linecap="round"/><path d="${line}" fill="none" stroke="#9138BC" stroke-width="9" stroke-linecap="round"/>`,
  ),
  wait_quill_png: picture(70, 120, at({ x: -28, y: 52, scale: 1 }, quill())),
};
