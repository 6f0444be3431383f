/*
 * Describes a kite that flies in, sways and leaves, with a skin for each offer and state. The tail
 * hangs on the kite's bone, so it grows, turns and shrinks to nothing along with it. In `idle` the
 * tail swings twice while the kite swings once, and both end at 2.4 seconds where they began, so
 * the loop has no jump.
 */
import { skeleton } from '../../../../tools/packer/skeleton';

/**
 * Three offers by two states give six skins. `hint_normal` and `hint_hover` differ only in the
 * sail; the tail and the video sign are in no skin and keep the pictures of their slots.
 */
const skins = ['hint', 'cards', 'replaceall'].flatMap((offer) => [
  [`${offer}_normal`, { sail: 'flying_kite_png', load: `flying_${offer}_png` }],
  [`${offer}_hover`, { sail: 'flying_kite_hover_png', load: `flying_${offer}_png` }],
]);

/** A kite that carries what the video pays. */
export default skeleton({
  width: 200,
  height: 200,
  bones: { kite: { at: [0, 10], angle: -10 }, tail: { parent: 'kite', at: [0, -66] } },
  slots: {
    tail: { bone: 'tail', picture: 'flying_tail_png', at: [-44, 0] },
    sail: { bone: 'kite', picture: 'flying_kite_png' },
    load: { bone: 'kite', picture: 'flying_hint_png', at: [0, 6] },
    video: { bone: 'kite', picture: 'flying_video_png', at: [44, -34], angle: 10 },
  },
  skins: Object.fromEntries(skins),
  animations: {
    appearance: {
      kite: {
        scale: [
          [0, 0],
          [0.5, 1, 'overshoot'],
        ],
        turn: [
          [0, 40],
          [0.5, 0, 'out'],
        ],
      },
    },
    idle: {
      kite: {
        turn: [
          [0, 0],
          [1.2, 12],
          [2.4, 0],
        ],
      },
      tail: {
        turn: [
          [0, 0],
          [0.6, -18],
          [1.2, 0],
          [1.8, -18],
          [2.4, 0],
        ],
      },
    },
    application: {
      kite: {
        scale: [
          [0, 1],
          [0.12, 1.15, 'out'],
          [0.4, 0, 'in'],
        ],
        turn: [
          [0, 0],
          [0.4, -50, 'in'],
        ],
      },
    },
  },
});
