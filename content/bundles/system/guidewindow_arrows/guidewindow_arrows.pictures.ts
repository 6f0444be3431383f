import { CANDY } from '../../../kit/colours';
import { at, fade, picture } from '../../../kit/draw';

const { face, lip } = CANDY.gold;
const arrow = (fill: string, edge: string) =>
  `<path d="M-48 -12H6V-34L50 0L6 34V12H-48Z" fill="${fill}" stroke="${edge}" stroke-width="10" stroke-linejoin="round"/>`;

// Points to the right. It is turned, so its edge is the same all round.
export default {
  arrow_png: picture(130, 100, at({ scale: 1.08 }, arrow(lip, lip)) + arrow(fade(...face), fade(...face))),
};
