import { type Motion, type Pair, skeleton } from '../../tools/packer/skeleton';
import { LAGOON, SHADOW } from './colours';
import { fade, picture, plate, soft } from './draw';

/** Sizes of the wood. */
export const BOARDS = {
  wide: { width: 1160, height: 800 },
  upright: { width: 830, height: 1240 },
};

type Board = (typeof BOARDS)['wide'];

/** The title's plate stands out above the wood by this much. */
const CREST = 50;
/** From the wood's edges to the well of the table. */
const [HEAD, RIM] = [176, 30];

const NOTCH_STEP = 42;

/** The notches down one side of the frame. */
function carve(x: number, height: number): string {
  const count = Math.floor(height / NOTCH_STEP) - 2;
  const notches = Array.from(
    { length: count },
    (_, index) => `M${x - 5} ${(index - (count - 1) / 2) * NOTCH_STEP}h10`,
  );
  return `<path d="${notches.join('')}" stroke="#8A4F26" stroke-width="5" stroke-linecap="round" opacity=".55"/>`;
}

/** All columns between the corners are alike: the picture is so wide, and the skeleton stretches its middle. */
const DRAWN_WIDTH = 200;
/** Around the wood, for its shadow. */
const MARGIN = 20;

/** The frame and paper of every window, with a sunk well for a table. */
export function boardPicture({ height }: Board): string {
  const width = DRAWN_WIDTH;
  const paper = { width: width - 2 * RIM, height: height - 2 * RIM };
  const well = { y: (HEAD - RIM) / 2, height: height - HEAD - RIM };
  const shapes = [
    plate(0, 14, width, height, 58, `fill="${SHADOW}" opacity=".4" filter="${soft(7)}"`),
    plate(0, 10, width, height, 58, 'fill="#7A4323"'),
    plate(0, 0, width, height, 58, `fill="${fade('#E8AE6C', '#B56F38')}"`),
    plate(0, 0, width - 8, height - 8, 54, 'fill="none" stroke="#FFDDA6" stroke-width="3" opacity=".8"'),
    plate(0, 0, paper.width, paper.height, 34, `fill="${fade('#FFFDF3', '#FCEBC6')}"`),
    plate(0, well.y, paper.width, well.height, 34, `fill="${fade('#E3BE84', '#F3D9A8@.04', '#F3D9A8')}"`),
    plate(0, 0, paper.width, paper.height, 34, 'fill="none" stroke="#8A4F26" stroke-width="5"'),
    ...[-1, 1].map((side) => carve((side * (width - RIM)) / 2, paper.height)),
  ];
  return picture(width + 2 * MARGIN, height + 2 * CREST, shapes.join(''));
}

/** The coral plate of its title. */
export function titlePicture(): string {
  const shapes = [
    plate(0, 14, 496, 104, 26, `fill="#000000" opacity=".3" filter="${soft(5)}"`),
    plate(0, 5, 500, 112, 26, 'fill="#A82A33"'),
    plate(0, 0, 500, 104, 26, `fill="${fade('#FF8F7B', '#E0433F')}"`),
    plate(0, 0, 482, 86, 18, 'fill="none" stroke="#FFE0A8" stroke-width="3" opacity=".85"'),
  ];
  return picture(540, 168, shapes.join(''));
}

/** The leaves beside the title unfold, and then sway. */
export function boardSkeleton({ width, height }: Board, boardKey: string, moreBoxes: Boxes = {}) {
  const top = height / 2;
  const unfold: Motion = {
    scale: [
      [0, 0.3],
      [0.45, 1, 'overshoot'],
    ],
  };
  const sway = (degrees: number): Motion => ({
    turn: [
      [0, 0],
      [1.8, degrees],
      [3.6, 0],
    ],
  });
  return skeleton({
    width,
    height: height + CREST,
    bones: {
      board: { at: [0, -CREST / 2] },
      left: { parent: 'board', at: [-235, top - 12] },
      right: { parent: 'board', at: [235, top - 12] },
    },
    slots: {
      leftLeaves: { bone: 'left', picture: 'leaves_png', at: [-40, 46] },
      rightLeaves: { bone: 'right', picture: 'leaves_png', at: [40, 46], scale: [-1, 1] },
      wood: { bone: 'board', picture: boardKey, width: width + 2 * MARGIN },
      title: { bone: 'board', picture: 'title_png', at: [0, top - 10] },
    },
    boxes: lower(CREST / 2, {
      slot_title: { at: [32, top - 10], size: [370, 80] },
      slot_help: { at: [-198, top - 10], size: [90, 90] },
      slot_close: { at: [width / 2 - 42, top - 30], size: [90, 90] },
      slot_timer_bg: { at: [10, top - 122], size: [280, 60] },
      slot_timer: { at: [25, top - 122], size: [210, 48] },
      slot_clock: { at: [-125, top - 122], size: [70, 70] },
      slot_table: { at: [0, (RIM - HEAD) / 2], size: [width - 2 * RIM - 30, height - HEAD - RIM - 8] },
      ...moreBoxes,
    }),
    animations: { open: { left: unfold, right: unfold }, idle: { left: sway(5), right: sway(-5) } },
  });
}

type Boxes = Record<`slot_${string}`, { at: Pair; size: Pair }>;

function lower(by: number, boxes: Boxes): Boxes {
  return Object.fromEntries(
    Object.entries(boxes).map(([name, { at, size }]) => [name, { at: [at[0], at[1] - by] as const, size }]),
  );
}

/** What rows stand on, where a board has a place of its own for it. */
export const groundPicture = () => picture(72, 72, plate(0, 0, 72, 72, 34, `fill="${fade(...LAGOON)}"`));
