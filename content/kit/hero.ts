/*
 * Turns the groups of one SVG drawing into parts, each with a pivot, perhaps a parent, and its
 * looks, once on loading. From these parts it makes either a separate picture for each look, cut
 * to its box, or the whole figure in a pose as one string. Poses hold differences from the drawing
 * as it stands; the names of bones and looks tie poses, boxes and drawing together.
 */
import { type Box, picture, round } from './draw';
import { readDrawing } from './drawing';

/** Penna, cut into one picture for each bone of `hero.svg`, and her poses. */

type Pair = readonly [number, number];

/** What a pose changes: clockwise turn, shift to the right and down, stretch across and up, other picture. */
export interface Change {
  turn?: number;
  shift?: Pair;
  stretch?: Pair;
  look?: string;
}

export interface Part {
  bone: string;
  parent?: string;
  /**
   * In the coordinates of the whole drawing, not relative to the parent, so whoever needs a
   * distance between bones has to subtract.
   */
  pivot: Pair;
  /** The usual drawing has an empty name. */
  looks: ReadonlyMap<string, string>;
}

/** Where each drawing lies in `hero.svg`. */
const BOXES: Record<string, readonly [x: number, y: number, width: number, height: number]> = {
  tail: [48, 322, 109, 71],
  leg_left: [143, 389, 50, 50],
  leg_right: [207, 389, 50, 50],
  body: [110, 225, 180, 186],
  wing_left: [79, 263, 70, 113],
  'pen.held': [256, 284, 85, 192],
  wing_right: [254, 263, 71, 113],
  quill: [105, -45, 109, 216],
  tuft: [178, 45, 73, 60],
  head: [83, 85, 234, 186],
  beak_lower: [193, 218, 36, 25],
  'beak_lower.open': [189, 215, 44, 43],
  beak: [183, 195, 56, 36],
  'beak.sad': [180, 202, 62, 31],
  eye_left: [153, 166, 38, 48],
  'eye_left.shut': [149, 178, 46, 26],
  'eye_left.low': [148, 163, 48, 52],
  eye_right: [231, 166, 38, 48],
  'eye_right.shut': [227, 178, 46, 26],
  'eye_right.low': [226, 163, 48, 52],
  'tear.on': [146, 205, 24, 37],
  brow_left: [149, 139, 41, 17],
  brow_right: [232, 139, 41, 17],
};

export type PoseName = 'idle' | 'happy' | 'sad' | 'talking' | 'pointing';

/**
 * A bone that a pose leaves out stays as drawn. Naming a look that has no drawing hides the part:
 * the quill has none called `hidden`, so it vanishes while the pen appears as `held`.
 */
export const POSES: Record<PoseName, Record<string, Change>> = {
  idle: {},
  happy: {
    root: { shift: [0, -26] },
    body: { turn: -2 },
    tail: { turn: 14 },
    leg_left: { turn: 16 },
    leg_right: { turn: -14 },
    wing_left: { turn: 128, shift: [-4, 4] },
    wing_right: { turn: -130, shift: [4, 4] },
    head: { turn: -5, shift: [0, -4] },
    tuft: { stretch: [1, 1.12] },
    quill: { turn: -12 },
    eye_left: { look: 'shut' },
    eye_right: { look: 'shut' },
    brow_left: { turn: -6, shift: [0, -9] },
    brow_right: { turn: 6, shift: [0, -9] },
    beak_lower: { look: 'open' },
  },
  sad: {
    body: { shift: [0, 4], stretch: [1.03, 0.95] },
    tail: { turn: -18 },
    wing_left: { turn: -14, shift: [6, 6] },
    wing_right: { turn: 12, shift: [-6, 6] },
    head: { turn: 7, shift: [4, 14] },
    tuft: { turn: 18, shift: [0, 6], stretch: [1, 0.8] },
    quill: { turn: -62, shift: [-12, 8] },
    eye_left: { look: 'low' },
    eye_right: { look: 'low' },
    brow_left: { turn: -24, shift: [4, 2] },
    brow_right: { turn: 24, shift: [-4, 2] },
    beak_lower: { shift: [0, -4], stretch: [0.7, 0.5] },
    beak: { look: 'sad' },
    tear: { look: 'on' },
  },
  talking: {
    wing_left: { turn: 8 },
    wing_right: { turn: -84, shift: [2, -2] },
    head: { turn: 4 },
    quill: { turn: 6 },
    brow_left: { shift: [0, -2] },
    brow_right: { shift: [0, -8] },
    beak_lower: { look: 'open' },
  },
  pointing: {
    body: { turn: 2 },
    wing_left: { turn: 18, shift: [4, 0] },
    wing_right: { turn: -84, shift: [2, -2] },
    head: { turn: 5, shift: [2, 0] },
    quill: { look: 'hidden' },
    pen: { look: 'held' },
    eye_left: { shift: [4, 1] },
    eye_right: { shift: [4, 1] },
    brow_left: { shift: [0, -4] },
    brow_right: { shift: [0, -8] },
  },
};

/** Back to front. */
export const PARTS: readonly Part[] = readParts();

function readParts(): Part[] {
  // Relies on the indentation of the drawing: a group starts and ends at two spaces, so the
  // closing tags of groups nested deeper do not end it early.
  const groups = readDrawing('hero').matchAll(/^ {2}<g id="(\w+)"([^>/]*)(?:\/>|>\n(.*?)^ {2}<\/g>)/gms);
  return Array.from(groups, ([, bone = '', attributes = '', content = '']) => {
    const looks = new Map<string, string>();
    // Takes the hidden looks out and keeps their shapes without the group around them, because its
    // display="none" would hide them in a picture too. What is left is the usual look.
    const usual = content.replace(
      /^ {4}<g id="\w+\.(\w+)" display="none">\n(.*?)^ {4}<\/g>\n/gms,
      (_, look, shapes) => {
        looks.set(look, shapes);
        return '';
      },
    );
    // A part such as the pen has a look of its own but no usual one; an empty entry here would
    // make `heroPictures` ask for a box that does not exist.
    if (usual.trim()) looks.set('', usual);
    const [x, y] = attributes
      .match(/data-pivot="(\S+) (\S+)"/)!
      .slice(1)
      .map(Number);
    return { bone, parent: attributes.match(/data-parent="(\w+)"/)?.[1], pivot: [x!, y!], looks };
  });
}

export const lookKey = (bone: string, look = '') => (look ? `${bone}.${look}` : bone);
export const pictureKey = (bone: string, look = '') => `hero_${lookKey(bone, look).replace('.', '_')}_png`;

export function boxOf(bone: string, look = ''): Box {
  const [x, y, width, height] = BOXES[lookKey(bone, look)]!;
  return { x, y, width, height };
}

const definitions = () => readDrawing('hero').match(/<defs>.*?<\/defs>/s)![0];

/** One picture for each drawing, for the skeleton. */
export function heroPictures(): Record<string, string> {
  const pictures: Record<string, string> = {};
  for (const { bone, looks } of PARTS) {
    for (const [look, shapes] of looks) {
      const box = boxOf(bone, look);
      pictures[pictureKey(bone, look)] = picture(box.width, box.height, definitions() + shapes, box);
    }
  }
  return pictures;
}

/** The whole of her in a pose, her feet at 0, 0; she is 490 high with her quill. A skeleton may add parts itself. */
export function hero(poseName: PoseName, without: readonly string[] = []): string {
  const pose = POSES[poseName];
  // SVG applies a list of transforms from the right: the pivot goes to 0, 0, the part is
  // stretched, turned, and put back with its shift. The parents' transforms stand to the left, so
  // a part follows whatever its parents do.
  const way = (bone: string): string => {
    const { parent, pivot } = PARTS.find((part) => part.bone === bone)!;
    const { turn = 0, shift = [0, 0], stretch = [1, 1] } = pose[bone] ?? {};
    const own = `translate(${pivot[0] + shift[0]} ${pivot[1] + shift[1]}) rotate(${turn}) scale(${stretch.join(' ')}) translate(${-pivot[0]} ${-pivot[1]})`;
    return parent ? `${way(parent)} ${own}` : own;
  };
  const shapes = PARTS.map(({ bone, looks }) => {
    // Leaving a part out drops only its own shapes; parts that hang on it keep their place, since
    // `way` still passes through it.
    const drawn = without.includes(bone) ? '' : looks.get(pose[bone]?.look ?? '');
    return drawn ? `<g transform="${way(bone)}">${drawn}</g>` : '';
  });
  return `<g transform="translate(${round(-200)} -434)">${definitions()}${shapes.join('')}</g>`;
}
