/*
 * Builds a tree and a small shelter as two separate SVG strings, each with its own origin, so the
 * tree alone has no roof under it. The crown is a stack of scalloped ellipses from dark to light,
 * laid over the ends of the branches.
 */
import { fade, round } from '../draw';

/** A wide tree in red bloom with a straw roof in its shade. About 330 wide and 250 high, its foot at 0, 0. */

/** A cushion of leaves, `rx` and `ry` from its middle to its edge. */
function cushion(x: number, y: number, rx: number, ry: number, paint: string): string {
  // About one scallop for each 11 units of the two radii, but at least 7: radii 62 and 20 give 7,
  // and 104 and 28 give 12.
  const count = Math.max(7, Math.round((rx + ry) / 11));
  const points = Array.from({ length: count }, (_, index) => {
    const angle = (2 * Math.PI * index) / count;
    return `${round(x + rx * Math.cos(angle))} ${round(y + ry * Math.sin(angle))}`;
  });
  // Radius of a scallop, from a rough outline length of 4 * (rx + ry). For 62 and 20 it is 19.5.
  // Where two points lie further apart than twice the radius, SVG enlarges the arc to a half
  // circle, so the outline stays closed.
  const size = round((4 * (rx + ry)) / count / 2.4);
  return `<path d="M${points[0]}${[...points.slice(1), points[0]].map((point) => `A${size} ${size} 0 0 1 ${point}`).join('')}Z" fill="${paint}"/>`;
}

/**
 * Each layer lies a little higher than the one before, which leaves a darker rim showing below it.
 * Moving a cushion to another place in the list changes what it covers.
 */
function crown(): string {
  const leaves = fade('#4E9A56', '#2C7150');
  const shade = fade('#E2503F', '#B33A48');
  const face = fade('#FF9163', '#EC5843');
  const lit = fade('#FFD0A0', '#FFB382/.8@.5', '#FF9163/0');
  return [
    cushion(-98, -116, 62, 20, leaves),
    cushion(98, -120, 62, 20, leaves),
    cushion(0, -126, 92, 22, leaves),
    cushion(-104, -132, 62, 22, shade),
    cushion(108, -136, 60, 22, shade),
    cushion(4, -144, 104, 28, shade),
    cushion(-84, -148, 60, 22, face),
    cushion(88, -154, 60, 22, face),
    cushion(-16, -174, 74, 27, face),
    cushion(48, -168, 54, 24, face),
    cushion(-90, -154, 40, 14, lit),
    cushion(-18, -182, 56, 18, lit),
    cushion(54, -176, 34, 16, lit),
    cushion(98, -160, 38, 14, lit),
  ].join('');
}

export function flameTree(): string {
  return [
    `<path d="M-14 4C-6 -36 -18 -60 -66 -112L-56 -118C-30 -92 -12 -84 -2 -72C4 -92 18 -104 64 -126L70 -118C34 -94 16 -76 14 -44C12 -24 14 -10 20 4Z" fill="${fade('#7A4A44', '#A06A4E')}"/>`,
    crown(),
  ].join('');
}

/** A shelter for the farmers. 0, 0 is the middle of its floor. */
export function shelter(): string {
  // The tops at -46 vanish under the roof, which is drawn later; the feet reach 3 below the floor.
  const posts = [-34, 30].map((x) => `<rect x="${x}" y="-46" width="6" height="50" rx="3" fill="#8A5A42"/>`);
  return [
    ...posts,
    `<rect x="-44" y="-8" width="88" height="9" rx="4" fill="${fade('#D19B6B', '#8A5A42')}"/>`,
    `<path d="M-66 -38C-40 -56 -18 -76 -6 -104Q0 -112 6 -104C18 -76 40 -56 66 -38Q0 -22 -66 -38Z" fill="${fade('#FFE2A0', '#E2B266@.6', '#B98548')}"/>`,
    '<path d="M-8 -88Q-20 -58 -42 -40M0 -92V-34M8 -88Q20 -58 42 -40" fill="none" stroke="#A8743E" stroke-width="3" stroke-linecap="round" opacity=".5"/>',
  ].join('');
}
