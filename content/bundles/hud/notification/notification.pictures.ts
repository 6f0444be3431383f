import { IVORY, SHADOW } from '../../../kit/colours';
import { fade, picture, plate, soft } from '../../../kit/draw';
import { thing } from '../../../kit/drawing';
import { spark } from '../../../kit/sparkles';

export default {
  notification_spark_png: spark(32),
  weekly_goals_icon_png: picture(90, 90, thing('target', 84)),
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
