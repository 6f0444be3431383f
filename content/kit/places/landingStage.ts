/*
 * Draws the planks of a landing stage in perspective, and a net, a basket and a boat as loose
 * props with their own origins. The stage works in scene coordinates taken from the layout; the
 * props are centred on x 0 and have to be placed by the caller. All of them are layered from back
 * to front, and the net and the basket cut a pattern that is larger than needed with a clip path
 * made from their own outline.
 */
import { at, fade, round, soft } from '../draw';
import { dice, type SceneLayout } from '../scene';

/** The planks before a village in the water, and what fishermen leave on them. */

const PLANK = 104;

/** The planks run towards the horizon below `eye`. */
export function landingStage({ width, height, horizon, shore }: SceneLayout, eye: number): string {
  const between = dice(5);
  // Depths below the horizon of the two ends of the planks. `shore` must be lower in the picture
  // than the horizon, because `count` divides by `far`.
  const [far, near] = [shore - horizon, height - horizon];
  // Planks on each side of `eye`, counted at the shore, where they are narrowest. With width 820,
  // near 1000 and far 500 a plank is 52 wide there, which gives 8 and one spare. Half the width
  // goes to each side, so `eye` should be close to the middle.
  const count = Math.ceil((width * near) / far / PLANK / 2) + 1;
  // Edges spread in proportion to depth, so they all point to `eye` on the horizon. With the same
  // numbers, edge 3 is 156 from `eye` at the shore and 312 at the lower edge.
  const x = (index: number, depth: number) => round(eye + (index * PLANK * depth) / near);
  let seams = '';
  let planks = '';
  for (let index = -count; index < count; index++) {
    const path = `M${x(index, far)} ${shore}H${x(index + 1, far)}L${x(index + 1, near)} ${height}H${x(index, near)}Z`;
    planks += `<path d="${path}" fill="#B97A3C" opacity="${round(between(0, 0.14))}"/>`;
    seams += `M${x(index, far)} ${shore}L${x(index, near)} ${height}`;
  }
  // The dark strip on the water reaches 4 below the shore, where the planks cover it. The beam
  // comes last, to hide their far ends, and leaves 8 of the 12 units of its shadow in view.
  return [
    `<rect y="${shore - 26}" width="${width}" height="30" fill="${fade('#0F6A74/0', '#0F6A74/.4')}"/>`,
    `<rect y="${shore}" width="${width}" height="${height - shore}" fill="${fade('#FBE3B4', '#F4D299', '#E3B374')}"/>`,
    planks,
    `<path d="${seams}" fill="none" stroke="#A86E38" stroke-width="3" opacity=".38"/>`,
    `<rect y="${shore + 6}" width="${width}" height="12" fill="#A86E38" opacity=".4"/>`,
    `<rect x="-8" y="${shore - 8}" width="${width + 16}" height="18" rx="8" fill="${fade('#FFF3D2', '#F0C88C')}"/>`,
  ].join('');
}

const HEAP =
  'M-98 6C-118 -8 -88 -34 -54 -32C-34 -50 18 -50 34 -37C66 -44 118 -22 98 4Q40 16 -4 13Q-60 16 -98 6Z';

/** A net that lies in a heap, 210 wide, with its floats on top. */
export function net(): string {
  let mesh = '';
  // Each start sends one curve to the right and one to the left, and their crossings make the
  // meshes. They begin and end well outside the heap, so its edges are filled too.
  for (let x = -130; x <= 130; x += 20) {
    mesh += `M${x} 14Q${x + 20} -26 ${x + 46} -46M${x} 14Q${x - 20} -26 ${x - 46} -46`;
  }
  const float = (x: number, y: number, ...colours: string[]) =>
    at(
      { x, y },
      `<ellipse cy="5" rx="15" ry="11" fill="#0F5468" opacity=".4"/><ellipse rx="15" ry="12" fill="${fade(...colours)}"/>`,
      '<path d="M-8 -5Q-2 -9 5 -8" fill="none" stroke="#FFFFFF" stroke-width="3" stroke-linecap="round" opacity=".7"/>',
    );
  return [
    `<ellipse cy="8" rx="112" ry="12" fill="#7C4A2D" opacity=".35" filter="${soft(4)}"/>`,
    `<clipPath id="heap"><path d="${HEAP}"/></clipPath>`,
    `<path d="${HEAP}" fill="${fade('#4FBDBB', '#1C7F8B')}"/>`,
    `<path d="${mesh}" clip-path="url(#heap)" fill="none" stroke="#BFF2E2" stroke-width="2.5" opacity=".45"/>`,
    float(-66, -20, '#FF9A85', '#E2574F'),
    float(-18, -8, '#FFE680', '#F6A21B'),
    float(54, -18, '#FF9A85', '#E2574F'),
  ].join('');
}

const TAIL =
  'M-12 50C-17 14 -13 -10 -4 -24C-18 -30 -26 -46 -24 -60Q-8 -54 0 -42Q8 -54 24 -60C26 -46 18 -30 4 -24C13 -10 17 14 12 50Z';

/** The day's catch, 150 wide, its foot at 0, 0. */
export function basket(): string {
  // The tail reaches 50 below its origin at -104, to about -54, which is behind the front of the
  // basket. Only the upper part sticks out.
  const fish = (x: number, turn: number, ...colours: string[]) =>
    at({ x, y: -104, turn }, `<path d="${TAIL}" fill="${fade(...colours)}"/>`);
  const body = 'M-68 -86Q0 -60 68 -86L54 -10Q0 12 -54 -10Z';
  let weave = '';
  for (let row = 0; row < 5; row++) {
    // Odd rows start 12 later, half of the 24 between stitches, so they sit like bricks. In row 0
    // the height goes from about -82 at x -72 to -62 in the middle.
    for (let x = -72 + (row % 2) * 12; x < 72; x += 24) {
      // The rows sag in their middle, as the rim does.
      weave += `M${x} ${round(-62 + row * 15 - (x / 16) ** 2)}h13`;
    }
  }
  // Opening, fish, front, rim: the fish must stay between the first two to look as if they stand
  // inside.
  return [
    `<ellipse cy="-4" rx="76" ry="16" fill="#7C4A2D" opacity=".35" filter="${soft(4)}"/>`,
    '<ellipse cy="-88" rx="68" ry="15" fill="#6E3B1D"/>',
    fish(-32, -24, '#7FD3E8', '#2E93BE'),
    fish(30, 22, '#FFB39E', '#EC6A5E'),
    fish(-1, -3, '#B5EAF2', '#4AA9CC'),
    `<clipPath id="basket"><path d="${body}"/></clipPath>`,
    `<path d="${body}" fill="${fade('#C98150', '#8F5230')}"/>`,
    `<path d="${weave}" clip-path="url(#basket)" fill="none" stroke="#F0B57C" stroke-width="9" stroke-linecap="round" opacity=".6"/>`,
    `<path d="M-68 -88Q0 -60 68 -88" fill="none" stroke="${fade('#F0B57C', '#C07A48')}" stroke-width="15" stroke-linecap="round"/>`,
    '<path d="M-62 -88Q0 -64 62 -88" fill="none" stroke="#FFFFFF" stroke-width="3" stroke-linecap="round" opacity=".45"/>',
  ].join('');
}

/** 200 wide, its water line at 0, 0. */
export function rowingBoat(): string {
  // The inside and the seats come first. The outer hull then covers all below its near edge, and
  // the pale rim is drawn last over the seam, where the seats end.
  return [
    '<ellipse cy="7" rx="94" ry="10" fill="#0F6A74" opacity=".35"/>',
    `<path d="M-98 -46Q0 -38 98 -46Q0 6 -98 -46Z" fill="${fade('#A8683F', '#6E3B1D')}"/>`,
    '<path d="M-98 -46Q0 -38 98 -46" fill="none" stroke="#E3A972" stroke-width="6" stroke-linecap="round"/>',
    '<path d="M-42 -40L-38 -24M36 -40L40 -24" stroke="#E3A972" stroke-width="13"/>',
    `<path d="M-98 -46Q0 6 98 -46Q92 2 58 9Q0 16 -58 9Q-92 2 -98 -46Z" fill="${fade('#FF9A85', '#D84E4C')}"/>`,
    '<path d="M-95 -26Q0 24 95 -26L91 -14Q0 32 -91 -14Z" fill="#FFFDF4"/>',
    `<path d="M-98 -46Q0 6 98 -46" fill="none" stroke="${fade('#FFE3B0', '#E3A972')}" stroke-width="8" stroke-linecap="round"/>`,
  ].join('');
}
