import { at, fade, round, soft } from '../draw';
import { dice, type SceneLayout } from '../scene';

/** The planks before a village in the water, and what fishermen leave on them. */

const PLANK = 104;

/** The planks run towards the horizon below `eye`. */
export function landingStage({ width, height, horizon, shore }: SceneLayout, eye: number): string {
  const between = dice(5);
  const [far, near] = [shore - horizon, height - horizon];
  const count = Math.ceil((width * near) / far / PLANK / 2) + 1;
  const x = (index: number, depth: number) => round(eye + (index * PLANK * depth) / near);
  let seams = '';
  let planks = '';
  for (let index = -count; index < count; index++) {
    const path = `M${x(index, far)} ${shore}H${x(index + 1, far)}L${x(index + 1, near)} ${height}H${x(index, near)}Z`;
    planks += `<path d="${path}" fill="#B97A3C" opacity="${round(between(0, 0.14))}"/>`;
    seams += `M${x(index, far)} ${shore}L${x(index, near)} ${height}`;
  }
  return [
    `<rect y="${shore - 26}" width="${width}" height="30" fill="${fade('#0F6A74/0', '#0F6A74/.4')}"/>`,
    `<rect y="${shore}" width="${width}" height="${height - shore}" fill="${fade('#FBE3B4', '#F4D299', '#E3B374')}"/>`,
    planks,
    `<path d="${seams}" fill="none" stroke="#A86E38" stroke-width="3" opacity=".38"/>`,
    `<rect y="${shore + 6}" width="${width}" height="12" fill="#A86E38" opacity=".4"/>`,
    `<rect x="-8" y="${shore - 8}" width="${width + 16}" height="18" rx="8" fill="${fade('#FFF3D2', '#F0C88C')}"/>`,
  ].join('');
}

const HEAP = 'M-104 2C-112 -22 -78 -34 -52 -32C-34 -50 18 -50 34 -36C66 -44 108 -26 104 2Q0 14 -104 2Z';

/** A net that lies in a heap, 210 wide, with its floats on top. */
export function net(): string {
  let mesh = '';
  for (let x = -130; x <= 130; x += 20)
    mesh += `M${x} 8Q${x + 20} -26 ${x + 46} -46M${x} 8Q${x - 20} -26 ${x - 46} -46`;
  const float = (x: number, y: number, ...colours: string[]) =>
    at(
      { x, y },
      `<ellipse cy="5" rx="15" ry="11" fill="#0F5468" opacity=".4"/><ellipse rx="15" ry="12" fill="${fade(...colours)}"/>`,
      '<path d="M-8 -5Q-2 -9 5 -8" fill="none" stroke="#FFFFFF" stroke-width="3" stroke-linecap="round" opacity=".7"/>',
    );
  return [
    `<ellipse cy="4" rx="112" ry="12" fill="#7C4A2D" opacity=".35" filter="${soft(4)}"/>`,
    `<clipPath id="heap"><path d="${HEAP}"/></clipPath>`,
    `<path d="${HEAP}" fill="${fade('#4FBDBB', '#1C7F8B')}"/>`,
    `<path d="${mesh}" clip-path="url(#heap)" fill="none" stroke="#BFF2E2" stroke-width="2.5" opacity=".45"/>`,
    float(-66, -22, '#FF9A85', '#E2574F'),
    float(-20, -12, '#FFE680', '#F6A21B'),
    float(52, -20, '#FF9A85', '#E2574F'),
  ].join('');
}

const FISH_TAIL =
  'M-11 44C-17 14 -13 -10 -4 -24C-16 -32 -22 -46 -20 -56Q-6 -50 0 -42Q6 -50 20 -56C22 -46 16 -32 4 -24C13 -10 17 14 11 44Z';

/** The day's catch, 130 wide, its foot at 0, 0. */
export function basket(): string {
  const fish = (x: number, turn: number, colours: readonly [string, string]) =>
    at({ x, y: -96, turn }, `<path d="${FISH_TAIL}" fill="${fade(...colours)}"/>`);
  let weave = '';
  for (let row = 0; row < 4; row++) {
    for (let column = -4; column <= 4; column++) {
      const half = 60 - row * 4;
      weave += `M${round((column * half) / 4.6 - 5 + (row % 2) * 6)} ${-70 + row * 18}q6 6 11 0`;
    }
  }
  return [
    `<ellipse cy="-2" rx="74" ry="14" fill="#7C4A2D" opacity=".35" filter="${soft(4)}"/>`,
    fish(-30, -22, ['#7FD3E8', '#2E93BE']),
    fish(28, 20, ['#FFB39E', '#EC6A5E']),
    fish(-2, -3, ['#A7E3EE', '#4AA9CC']),
    `<path d="M-64 -84H64L52 -8Q50 2 40 2H-40Q-50 2 -52 -8Z" fill="${fade('#D9935A', '#9A5A34')}"/>`,
    `<path d="${weave}" fill="none" stroke="#FFD9A0" stroke-width="5" stroke-linecap="round" opacity=".55"/>`,
    `<rect x="-71" y="-94" width="142" height="20" rx="10" fill="${fade('#F0B57C', '#B97040')}"/>`,
    '<path d="M-58 -89H58" stroke="#FFFFFF" stroke-width="3" stroke-linecap="round" opacity=".45"/>',
  ].join('');
}

/** 190 wide, its water line at 0, 0. */
export function rowingBoat(): string {
  return [
    '<ellipse cy="6" rx="92" ry="9" fill="#0F6A74" opacity=".35"/>',
    `<path d="M-96 -44Q0 -16 96 -44Q60 -22 0 -18Q-60 -22 -96 -44Z" fill="#8A5533"/>`,
    '<path d="M-34 -27L-34 -20M34 -27V-20" stroke="#E3A972" stroke-width="12"/>',
    `<path d="M-98 -46Q0 -4 98 -46Q92 2 58 8H-58Q-92 2 -98 -46Z" fill="${fade('#FF9A85', '#D84E4C')}"/>`,
    '<path d="M-93 -22Q0 14 93 -22L90 -13Q0 22 -90 -13Z" fill="#FFFDF4"/>',
    `<path d="M-98 -46Q0 -4 98 -46" fill="none" stroke="${fade('#FFE3B0', '#E3A972')}" stroke-width="9" stroke-linecap="round"/>`,
    '<path d="M-20 -34L66 4" stroke="#C98A58" stroke-width="6" stroke-linecap="round"/><ellipse cx="72" cy="8" rx="17" ry="7" transform="rotate(24 72 8)" fill="#E3A972"/>',
  ].join('');
}
