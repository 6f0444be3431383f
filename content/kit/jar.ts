import { at, fade, plate } from './draw';
import { thing } from './drawing';

/** The cookie jar, 230 wide and 264 high around 0, 0, in the parts that move on their own. */

export function jarBack(): string {
  return [
    '<ellipse cy="122" rx="104" ry="11" fill="#3C2D19" opacity=".3"/>',
    `<path d="M-84 -70C-104 -58 -108 -42 -108 -24V76C-108 108 -94 120 -66 120H66C94 120 108 108 108 76V-24C108 -42 104 -58 84 -70Z" fill="${fade('#D9F5F4/.82', '#BDE9EC/.72')}"/>`,
  ].join('');
}

/** The glass in front of the cookies: edge and light only. */
export function jarFront(): string {
  const shape =
    'M-84 -70C-104 -58 -108 -42 -108 -24V76C-108 108 -94 120 -66 120H66C94 120 108 108 108 76V-24C108 -42 104 -58 84 -70Z';
  return [
    `<path d="${shape}" fill="${fade('#FFFFFF/.25', '#FFFFFF/.02@.5', '#7FD6DE/.22')}"/>`,
    `<path d="${shape}" fill="none" stroke="#FFFFFF" stroke-width="7" opacity=".92"/>`,
    '<path d="M-86 -28V56" stroke="#FFFFFF" stroke-width="11" stroke-linecap="round" opacity=".75"/>',
    '<path d="M-86 78V84" stroke="#FFFFFF" stroke-width="11" stroke-linecap="round" opacity=".75"/>',
  ].join('');
}

export function jarLid(): string {
  return [
    plate(0, -18, 46, 26, 11, 'fill="#B02F3C"'),
    plate(0, -21, 46, 24, 11, `fill="${fade('#FF9A85', '#EC4B4B')}"`),
    plate(0, 9, 170, 38, 13, 'fill="#B02F3C"'),
    plate(0, 5, 170, 34, 13, `fill="${fade('#FF9A85', '#EC4B4B')}"`),
    plate(0, -4, 150, 7, 3.5, 'fill="#FFFFFF" opacity=".4"'),
  ].join('');
}

const COOKIES: readonly (readonly [x: number, y: number, turn: number])[] = [
  [0, -34, 20],
  [-66, -14, 80],
  [66, -20, 140],
  [-34, 18, 0],
  [34, 14, 200],
  [-70, 66, 50],
  [70, 62, 110],
  [0, 70, 260],
];

/** So many of those that fill the jar, from its bottom up. */
export function cookies(count = COOKIES.length): string {
  return COOKIES.slice(COOKIES.length - count)
    .map(([x, y, turn]) => at({ x, y, turn }, thing('cookie', 76)))
    .join('');
}
