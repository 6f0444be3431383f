/*
 * Draws a spark, two icons and a rounded background for notifications. The background is layered
 * from back to front: a blurred shadow, a rim down to 56 and a face down to 48. Rim and face share
 * their top, so 8 units of rim show below.
 */
import { IVORY, SHADOW } from '../../../kit/colours';
import { at, fade, picture, plate, soft } from '../../../kit/draw';
import { thing } from '../../../kit/drawing';
import { spark } from '../../../kit/sparkles';
import { drawTickBadge } from '../../../kit/tickBadge';

export default {
  notification_spark_png: spark(32),
  // Beside the goal's title, which alone reads like a task that is still to do.
  weekly_goals_icon_png: picture(90, 90, thing('target', 84) + at({ x: 25, y: 25 }, drawTickBadge(40))),
  rewardedpromo_notification_png: picture(84, 84, thing('medal', 78)),
  notification_bg: picture(
    130,
    130,
    [
      plate(0, 8, 108, 104, 32, `fill="${SHADOW}" opacity=".35" filter="${soft(5)}"`),
      plate(0, 0, 114, 112, 32, `fill="${IVORY.lip}"`),
      plate(0, -4, 114, 104, 32, `fill="${fade(`${IVORY.face[0]}@.35`, `${IVORY.face[1]}@.65`)}"`),
    ].join(''),
  ),
};
