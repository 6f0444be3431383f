import { at, fade } from './draw';

/** The sign of the game, upright, 66 high. */
export const LEAF = 'M0 30C-3 20 -15 14 -15 -4C-15 -18 -6 -27 0 -33C6 -27 15 -18 15 -4C15 14 3 20 0 30Z';

/** The coin with the leaf that is also a feather, 96 wide, its middle at 0, 0. */
export function coin(): string {
  return [
    '<ellipse cx="0" cy="4.5" rx="48" ry="47" fill="#B8620A"/>',
    `<circle cy="-1" r="48" fill="${fade('#FFE680', '#F6A21B')}"/>`,
    `<circle cy="-1" r="37" fill="${fade('#F0A01E', '#FFD24A')}"/>`,
    at(
      { y: -1, turn: 38, scale: 1.1 },
      `<path d="${LEAF}" fill="#C87408" transform="translate(1.5 2)"/>`,
      `<path d="${LEAF}" fill="${fade('#FFF3AE', '#FFC93A')}"/>`,
      '<path d="M0 33V-20M0 14L-9 5M0 14L9 5M0 3L-10 -7M0 3L10 -7" stroke="#D98A12" stroke-width="3.2" stroke-linecap="round" fill="none"/>',
    ),
    '<path d="M-36 -19A41 41 0 0 1 -10 -41" stroke="#FFFFFF" stroke-width="5" stroke-linecap="round" fill="none" opacity=".9"/>',
  ].join('');
}

/** A coin that lies on a heap, seen from the side. */
export function lyingCoin(): string {
  return [
    '<ellipse cx="0" cy="8" rx="46" ry="25" fill="#B8620A"/>',
    `<ellipse cx="0" cy="0" rx="46" ry="25" fill="${fade('#FFE680', '#F6A21B')}"/>`,
    `<ellipse cx="0" cy="0" rx="36" ry="18.5" fill="${fade('#F0A01E', '#FFD24A')}"/>`,
    at(
      { scale: [0.95, 0.5], turn: 0 },
      at(
        { turn: 55 },
        `<path d="${LEAF}" fill="${fade('#FFF3AE', '#FFC93A')}"/>`,
        '<path d="M0 33V-20M0 14L-9 5M0 14L9 5M0 3L-10 -7M0 3L10 -7" stroke="#D98A12" stroke-width="3.6" stroke-linecap="round" fill="none"/>',
      ),
    ),
    '<path d="M-38 -8A42 22 0 0 1 -8 -21" stroke="#FFFFFF" stroke-width="4" stroke-linecap="round" fill="none" opacity=".85"/>',
  ].join('');
}

/** Rows of lying coins, `rows` of them, the widest at the bottom. */
export function heap(rows: number): string {
  let shapes = '';
  for (let row = rows; row > 0; row--) {
    const count = rows - row + 2;
    for (let index = 0; index < count; index++) {
      const x = (index - (count - 1) / 2) * 74;
      const y = (rows - row) * 21 + Math.abs(x) * -0.03 + (index % 2) * 5;
      shapes += at({ x, y }, lyingCoin());
    }
  }
  return shapes;
}
