/*
 * Paints a boulder as three paths, body, lit top and cracks, from a table of outlines and a set of
 * three tones.
 */
import { fade } from '../draw';

/** Boulders of three shapes, about 200 wide, their foot at 0, 0. `tones`: the lit top, the face, its foot. */

export type Stone = readonly [top: string, face: string, foot: string];

/**
 * `top` shares a stretch of the upper outline with its `body`, in the first shape from -52 -70 to
 * 38 -78, so an edit there has to be made in both. The `shape` type of `rock` lists the indices
 * and must grow with this table.
 */
const SHAPES = [
  {
    body: 'M-100 8C-112 -28 -84 -62 -52 -70C-34 -100 18 -104 38 -78C74 -72 106 -34 100 8Q0 22 -100 8Z',
    top: 'M-84 -38C-76 -56 -66 -66 -52 -70C-34 -100 18 -104 38 -78C56 -75 74 -62 86 -44C62 -56 48 -58 28 -56C2 -74 -22 -66 -40 -50C-58 -52 -70 -48 -84 -38Z',
    crack: 'M34 -52Q24 -30 40 -14T34 8M-44 -44Q-56 -22 -46 -4',
  },
  {
    body: 'M-104 8C-106 -16 -92 -34 -70 -38C-58 -58 -20 -62 -4 -48C22 -62 60 -52 68 -34C94 -32 106 -14 104 8Q0 18 -104 8Z',
    top: 'M-94 -22C-88 -32 -80 -37 -70 -38C-58 -58 -20 -62 -4 -48C22 -62 60 -52 68 -34C80 -33 90 -28 96 -20C76 -24 66 -24 54 -20C38 -38 14 -38 -2 -28C-20 -42 -44 -38 -56 -24C-72 -28 -84 -26 -94 -22Z',
    crack: 'M6 -26Q-4 -10 6 6M60 -16Q54 -6 62 6',
  },
  {
    body: 'M-62 8C-76 -30 -62 -92 -42 -128C-26 -156 8 -158 22 -130C44 -116 74 -50 66 8Q0 20 -62 8Z',
    top: 'M-54 -92C-50 -106 -47 -119 -42 -128C-26 -156 8 -158 22 -130C34 -122 46 -102 54 -78C40 -96 28 -104 14 -106C4 -128 -18 -126 -28 -108C-38 -106 -46 -100 -54 -92Z',
    crack: 'M14 -102Q2 -66 18 -40T12 6M-32 -98Q-42 -62 -34 -34',
  },
] as const;

/**
 * `top` gets an opacity appended and `foot` also serves as a plain stroke, so both have to be bare
 * colours without a `/` or `@` suffix.
 */
export function rock(shape: 0 | 1 | 2, [top, face, foot]: Stone): string {
  const { body, top: lit, crack } = SHAPES[shape];
  return [
    `<path d="${body}" fill="${fade(face, foot)}"/>`,
    `<path d="${lit}" fill="${fade(top, `${top}/.55`)}"/>`,
    `<path d="${crack}" fill="none" stroke="${foot}" stroke-width="5" stroke-linecap="round" opacity=".6"/>`,
  ].join('');
}
