import { at, fade, once, round } from '../draw';

type Colours = readonly [back: string, belly: string, fin: string];

/** Kites of cloth that swim in the wind: each hangs by its mouth at 0, 0 and is 170 long. */
export const FISH = {
  coral: ['#FF8A73', '#E8494B', '#FFE27A'],
  gold: ['#FFE680', '#F6A21B', '#FF8A73'],
  blue: ['#5CC4F5', '#1F7FD0', '#FFFDF4'],
} satisfies Record<string, Colours>;

const BODY =
  'M0 -21C36 -33 84 -30 122 -12C132 -8 140 -18 168 -30C160 -8 160 8 172 26C148 22 134 10 122 12C84 26 36 26 0 19Z';

function scales(): string {
  let path = '';
  for (let column = 0; column < 4; column++) {
    const x = 54 + column * 17;
    const rows = 3 - Math.floor(column / 2);
    for (let row = 0; row < rows; row++) {
      path += `M${x} ${round((row - rows / 2) * 13 - 1)}q10 6.5 0 13`;
    }
  }
  return `<path d="${path}" fill="none" stroke="#FFFFFF" stroke-width="3" stroke-linecap="round" opacity=".6"/>`;
}

export function fishKite([back, belly, fin]: Colours): string {
  return [
    `<path d="M62 -26Q84 -50 106 -42Q98 -30 100 -20ZM66 22Q80 42 98 38Q94 26 94 18Z" fill="${fin}"/>`,
    `<path d="${BODY}" fill="${fade(back, belly)}"/>`,
    `<path d="M0 -21C14 -26 30 -29 44 -29Q54 -2 42 23C28 23 14 21 0 19Z" fill="#FFFDF4"/>`,
    once('kite-scales', scales),
    '<circle cx="25" cy="-8" r="8.5" fill="#3C2D19"/><circle cx="23" cy="-11" r="3" fill="#FFFFFF"/>',
    `<ellipse cx="1" cy="-1" rx="6" ry="20" fill="${belly}"/>`,
  ].join('');
}

/** A mast that stands at 0, 0, its fish one below the other. */
export function kiteMast(height: number, ...fish: Colours[]): string {
  return [
    `<rect x="-4" y="${-height}" width="8" height="${height}" rx="4" fill="${fade('#E3A972', '#8A5533')}"/>`,
    `<circle cy="${-height}" r="10" fill="${fade('#FFE680', '#F6A21B')}"/>`,
    ...fish.map((colours, index) =>
      at(
        { x: 5, y: 40 + 62 * index - height, scale: 1 - 0.14 * index, turn: 4 - 5 * index },
        fishKite(colours),
      ),
    ),
  ].join('');
}
