/*
 * Draws the round seal of a badge, with a toothed edge and a dashed seam, once in red and once in
 * sand for the off state.
 */
import { CANDY, type Candy } from '../../../kit/colours';
import { at, fade, picture, round } from '../../../kit/draw';

/**
 * Gives 32 corners, 11.25 degrees apart, by turns at a radius of 72 and 66.5.
 */
const TEETH = 16;

const corners = Array.from({ length: 2 * TEETH }, (_, index) => {
  const [angle, radius] = [(Math.PI * index) / TEETH, index % 2 ? 66.5 : 72];
  return `${round(radius * Math.sin(angle))},${round(radius * Math.cos(angle))}`;
});

const rosette = (paint: string) =>
  `<polygon points="${corners.join(' ')}" fill="${paint}" stroke="${paint}" stroke-width="5" stroke-linejoin="round"/>`;

function seal({ face, lip }: Candy): string {
  const seam =
    '<circle r="64" fill="none" stroke="#FFFDF4" stroke-width="2" stroke-dasharray="6 5" opacity=".7"/>';
  // The face lies 5 above the lip, which shows below it as thickness. With half its stroke a tooth
  // reaches 74.5, and the face 79.5 upwards, which just fits into 150 by 160.
  return picture(150, 160, rosette(lip) + at({ y: -5 }, rosette(fade(...face)), seam));
}

export default {
  badge_png: seal({ face: ['#FA6A5C', '#DC3238'], lip: '#A0202C' }),
  badge_off_png: seal(CANDY.sand),
};
