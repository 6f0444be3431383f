import { type Motion, skeleton } from '../../../../tools/packer/skeleton';

/** Where the cookies come to lie, from the middle of the jar's bottom, in the order in which they fall in. */
const PILE = [
  [-22, 40],
  [26, 38],
  [-68, 42],
  [68, 43],
  [2, 74],
  [-48, 77],
  [50, 78],
  [-20, 106],
  [68, 110],
  [-68, 110],
  [26, 110],
  [-2, 140],
  [-52, 142],
  [52, 143],
  [4, 160],
] as const;

const cookies = PILE.map((at, index) => {
  const slot = { bone: 'cookies', picture: 'cookie_png', at, angle: index * 137, scale: 0.8 };
  return [`cookie_${index}`, slot] as const;
});

/** "holds_0" to "holds_15": still pictures, for a track of their own. */
const fillings = Array.from({ length: PILE.length + 1 }, (_, count) => {
  const motions = cookies.map(([name], index): [string, Motion] => [
    name,
    { show: [[0, index < count ? 'cookie_png' : null]] },
  ]);
  return [`holds_${count}`, Object.fromEntries(motions)] as const;
});

/** The jar opens its lid for each letter that flies in. */
export default skeleton<string, string, string>({
  width: 236,
  height: 268,
  bones: {
    jar: { at: [0, -122] },
    cookies: { parent: 'jar' },
    // The lid swings about its left end.
    lid: { parent: 'jar', at: [-78, 196] },
  },
  slots: {
    back: { bone: 'jar', picture: 'jar_back_png', at: [0, 122] },
    ...Object.fromEntries(cookies),
    front: { bone: 'jar', picture: 'jar_front_png', at: [0, 122] },
    lid: { bone: 'lid', picture: 'jar_lid_png', at: [78, 18] },
  },
  animations: {
    ...Object.fromEntries(fillings),
    idle: {
      jar: {
        scale: [
          [0, 1],
          [2, [0.995, 1.008]],
          [4, 1],
        ],
      },
    },
    collect: {
      lid: {
        turn: [
          [0, 0],
          [0.2, 42, 'out'],
          [0.75, 42],
          [0.95, 0, 'in'],
          [1.03, 5],
          [1.1, 0],
        ],
      },
      jar: {
        scale: [
          [0, 1],
          [0.12, [1.03, 0.96]],
          [0.3, 1],
          [0.82, 1],
          [0.95, [1.05, 0.94], 'out'],
          [1.15, 1, 'overshoot'],
        ],
      },
      cookies: {
        move: [
          [0, [0, 0]],
          [0.85, [0, 0]],
          [0.95, [0, 7], 'out'],
          [1.1, [0, 0], 'in'],
        ],
      },
    },
  },
});
