import { at, fade, round } from './draw';

/** Its round corners are made by the outline. */
const outline = Array.from({ length: 10 }, (_, index) => {
  const radius = index % 2 ? 20 : 38;
  const angle = (index * Math.PI) / 5;
  return `${round(radius * Math.sin(angle))} ${round(3 - radius * Math.cos(angle))}`;
}).join('L');

const star = (paint: string, width: number) =>
  `<path d="M${outline}Z" fill="${paint}" stroke="${paint}" stroke-width="${width}" stroke-linejoin="round"/>`;

/** A prize, and so of the coins' gold: face, lip, light from above. In a box of 100. */
export function goldStar(): string {
  return [
    at({ y: 4.5 }, star('#C9700C', 19)),
    star('#FFF3B0', 18),
    star(fade('#FFE680', '#FFC93A@.5', '#F6A21B'), 13),
    '<path d="M-29 -8L-13 -10.5L-3.5 -29" fill="none" stroke="#FFFFFF" stroke-width="4" stroke-linecap="round" stroke-linejoin="round" opacity=".7"/>',
  ].join('');
}
