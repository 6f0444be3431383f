import { CANDY } from './colours';
import { fade, picture, plate } from './draw';

/** The dark panel of a subscriber's or a VIP's window, to be stretched. It is sunk: `shade` lies along its top. */
export function goldFrame([shade, ground]: readonly [string, string]): string {
  const { face, lip } = CANDY.gold;
  return picture(
    160,
    160,
    [
      plate(0, 0, 158, 158, 54, `fill="${lip}"`),
      plate(0, -4, 158, 150, 54, `fill="${fade(`${face[0]}@0`, `${face[1]}@.4`)}"`),
      plate(0, -4, 134, 126, 42, `fill="${fade(`${shade}@0`, `${ground}@.2`)}"`),
    ].join(''),
  );
}
