import { LAGOON } from '../../../kit/colours';
import { picture, plate } from '../../../kit/draw';

export default {
  veil_png: picture(
    120,
    120,
    plate(0, 0, 114, 114, 50, `fill="${LAGOON[0]}" stroke="#FFE27A" stroke-width="4"`),
  ),
};
