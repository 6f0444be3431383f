import { skeleton } from '../../../tools/packer/skeleton';

/** The jar opens its lid for each letter that flies in. */
export default skeleton({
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
    cookies: { bone: 'cookies', picture: 'jar_cookies_png', at: [0, 102] },
    front: { bone: 'jar', picture: 'jar_front_png', at: [0, 122] },
    lid: { bone: 'lid', picture: 'jar_lid_png', at: [78, 18] },
  },
  animations: {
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
