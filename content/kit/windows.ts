/*
 * Draws the parts from which windows are put together: a frame, a title plate or ribbon, tufts of
 * leaves and a strip of notches. The functions return separate pictures and share no state.
 * `windowFrame` cuts its opening out of a single path, `tuft` turns the lists of tips in `LIANAS`
 * into fronds, and `notches` is spaced so that copies join without a visible seam.
 */
import { SHADOW } from './colours';
import { at, fade, picture, plate, soft } from './draw';
import { frond } from './palms';

/** Frames, plates and leaves of windows. All frames are stretched through their middle. */

export function windowFrame(paper: boolean): string {
  const size = 240;
  const [face, y] = [204, -6];
  // A rounded square as path data, `inset` inside the face. The radius must not exceed `half`, or
  // the straight sides turn negative: `ring(27, 34)` has a half of 75 and sides of 82.
  const ring = (inset: number, radius: number) => {
    const half = face / 2 - inset;
    const arc = (x: number, to: number) => `a${radius} ${radius} 0 0 1 ${x} ${to}`;
    const side = 2 * (half - radius);
    return `M${-half + radius} ${y - half}h${side}${arc(radius, radius)}v${side}${arc(-radius, radius)}h${-side}${arc(-radius, -radius)}v${-side}${arc(radius, -radius)}Z`;
  };
  // Both rings run the same way round, so it takes `evenodd` to leave the middle open.
  const wood = (paint: string, dy = 0) =>
    `<path d="${ring(0, 54)}${ring(27, 34)}" fill-rule="evenodd" fill="${paint}" transform="translate(0 ${dy})"/>`;
  // With paper, full plates may lie behind the wood. Without it the middle has to stay clear, so
  // the dark edge is a ring as well.
  const shapes = [
    paper && plate(0, y + 12, face, face, 54, `fill="${SHADOW}" opacity=".4" filter="${soft(7)}"`),
    paper && plate(0, y + 5, face, face, 54, 'fill="#7A4323"'),
    paper && plate(0, y, face - 10, face - 10, 50, `fill="${fade('#FFFDF3@.3', '#FCEBC6@.8')}"`),
    !paper && wood('#7A4323', 10),
    wood(fade('#E8AE6C', '#B56F38')),
    plate(0, y, face - 6, face - 6, 51, 'fill="none" stroke="#FFDDA6" stroke-width="3" opacity=".8"'),
    `<path d="${ring(27, 34)}" fill="none" stroke="#8A4F26" stroke-width="5"/>`,
  ];
  // The conditions leave `false` in the list, which `join` would write out as a word.
  return picture(size, size, shapes.filter(Boolean).join(''));
}

/** The coral plate that carries a window's title. */
export function titlePlate(): string {
  const shapes = [
    plate(0, 12, 236, 92, 24, `fill="#000000" opacity=".35" filter="${soft(5)}"`),
    plate(0, 4, 240, 101, 24, 'fill="#A82A33"'),
    plate(0, 0, 240, 93, 24, `fill="${fade('#FF8F7B', '#E0433F')}"`),
    plate(0, 0, 222, 75, 16, 'fill="none" stroke="#FFE0A8" stroke-width="3" opacity=".85"'),
  ];
  // The view lies off centre, from y -52 to 69, since the shadow reaches 58 even before its blur.
  return picture(260, 121, shapes.join(''), { x: -130, y: -52, width: 260, height: 121 });
}

/** The ribbon that carries the title of a window without a frame. */
export function titleRibbon(): string {
  const tail = [
    `<path d="M-100 -22H-190L-168 20L-190 62H-100Z" fill="${fade('#D23F3D', '#A82A33')}" stroke="#A82A33" stroke-width="5" stroke-linejoin="round"/>`,
    '<path d="M-104 48H-138L-104 62Z" fill="#7C1B26"/>',
  ].join('');
  // The tails come first, so the plate covers their inner ends; the right one is the left one
  // mirrored.
  const shapes = [
    tail,
    at({ scale: [-1, 1] }, tail),
    plate(0, 10, 270, 84, 22, `fill="#000000" opacity=".3" filter="${soft(4)}"`),
    plate(0, 4, 276, 92, 22, 'fill="#A82A33"'),
    plate(0, 0, 276, 84, 22, `fill="${fade('#FF8F7B', '#E0433F')}"`),
    plate(0, 0, 260, 68, 15, 'fill="none" stroke="#FFE0A8" stroke-width="3" opacity=".85"'),
  ];
  return picture(392, 118, shapes.join(''), { x: -196, y: -48, width: 392, height: 118 });
}

type Leaf = readonly [tipX: number, tipY: number, width: number];

/** Three leaves out of one stem at the middle of the picture's bottom, right or top edge. */
function tuft(
  width: number,
  height: number,
  stem: readonly [number, number],
  leaves: readonly Leaf[],
): string {
  const shapes = leaves.map(([x, y, size], index) => {
    // Halfway to the tip and 12 higher, which arches the leaf. From the stem 40, 46 to the tip
    // -50, 8 the bend is at -5, 15.
    const bend = [stem[0] + (x - stem[0]) * 0.5, stem[1] + (y - stem[1]) * 0.5 - 12] as const;
    // The first leaf lies behind the others and gets its own colours; the rest leave the choice to
    // `frond`.
    const colours = index ? undefined : (['#136650', '#1F8A62', '#4DB57C'] as const);
    return frond(stem, bend, [x, y], { width: size, leaflets: 20, colours, droop: 0.08 });
  });
  return picture(width, height, shapes.join(''));
}

export const LIANAS = {
  /** Behind the left end of the title plate; mirrored behind the right one. */
  title: () =>
    tuft(
      130,
      96,
      [40, 46],
      [
        [-50, 8, 30],
        [-34, -32, 32],
        [22, -40, 28],
      ],
    ),
  top: () =>
    tuft(
      130,
      110,
      [44, 34],
      [
        [-48, 36, 30],
        [-50, -8, 32],
        [-8, -42, 30],
      ],
    ),
  side: () =>
    tuft(
      110,
      130,
      [46, 10],
      [
        [-30, 52, 30],
        [-42, 6, 32],
        [-26, -46, 30],
      ],
    ),
  // The stem is above the middle and two of the tips far below it, so this tuft hangs, while the
  // one in `title` rises from near its lower edge.
  bottom: () =>
    tuft(
      140,
      140,
      [50, -46],
      [
        [-56, -14, 34],
        [-44, 40, 36],
        [14, 58, 34],
      ],
    ),
};

/** A row of carved notches, as long as the step at which the window repeats it. */
export function notches(isUpright: boolean): string {
  const [step, count] = [250, 6];
  let path = '';
  for (let index = 0; index < count; index++) {
    // Half a gap is left at both ends. The notches stand about 41.7 apart, the first and last
    // about 20.8 from the edge, so the distance stays the same across two joined strips.
    const place = -step / 2 + (index + 0.5) * (step / count);
    path += isUpright ? `M-5 ${place}h10` : `M${place} -5v10`;
  }
  const stroke = `<path d="${path}" stroke="#8A4F26" stroke-width="5" stroke-linecap="round" opacity=".55"/>`;
  return isUpright ? picture(18, step, stroke) : picture(step, 18, stroke);
}
