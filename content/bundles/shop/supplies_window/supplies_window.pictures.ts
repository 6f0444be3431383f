import { CANDY, IVORY } from '../../../kit/colours';
import { at, fade, picture, plate } from '../../../kit/draw';
import { spark } from '../../../kit/sparkles';
import { tickBadge } from '../../../kit/tickBadge';
import { card, parcelBox, parcelLid, supplyBoat } from '../../../kit/wares';

const large = (shapes: string) => picture(130, 130, at({ scale: 1.25 }, shapes));

const sheet =
  plate(0, 0, 552, 222, 32, `fill="${IVORY.lip}"`) +
  plate(0, -5, 552, 212, 32, `fill="${fade('#FBEBC6@0', '#F8E6BC@.17')}"`) +
  plate(0, -5, 544, 204, 28, `fill="none" stroke="${fade('#FFFFFF/.9', '#FFFFFF/0@.17')}" stroke-width="3"`);

const sea = `<path d="M-96 62q16 -14 32 0t32 0t32 0t32 0t32 0t32 0Q96 94 66 94H-66Q-96 94 -96 62Z" fill="${fade('#7FDDE0', '#2AA6C6')}"/>`;

export default {
  box_png: large(parcelBox()),
  lid_png: large(parcelLid()),
  boat_png: picture(200, 200, at({ y: -8, scale: 1.75 }, supplyBoat()) + sea),
  // Its corners are those of the card that covers it when the day is chosen.
  day_bg_png: picture(76, 76, plate(0, 0, 74, 74, 32, 'fill="#BFEBEA"')),
  selected_png: card(110, ['#FFF3AE', CANDY.gold.face[0]], CANDY.gold.face[1]),
  paper_png: picture(560, 230, sheet),
  ribbon_png: picture(260, 56, plate(0, 0, 256, 52, 26, `fill="${fade('#EC5B55', '#C9353F')}"`)),
  strike_png: picture(12, 4, plate(0, 0, 12, 4, 0, 'fill="#C80000"')),
  tick_png: tickBadge(60),
  spark_png: spark(44),
};
