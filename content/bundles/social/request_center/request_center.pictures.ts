import { coin } from '../../../kit/coin';
import { IVORY } from '../../../kit/colours';
import { at, picture } from '../../../kit/draw';
import { slab } from '../../../kit/slab';

const coinAt = (x: number, y: number, scale: number) => at({ x, y, scale }, coin());

export default {
  // As high as the card that it is stretched to, so that its colour fades over the whole of it.
  friend_message_bg_png: picture(
    110,
    270,
    at({ y: -9 }, slab({ width: 100, height: 246, radius: 36, lip: 10 }, { ...IVORY, gloss: 0 })),
  ),
  send_coins_icon: picture(72, 72, coinAt(0, 0, 0.7)),
  accept_stuck_coins_icon: picture(104, 72, coinAt(-25, 4, 0.52) + coinAt(25, 4, 0.52) + coinAt(0, 0, 0.7)),
};
