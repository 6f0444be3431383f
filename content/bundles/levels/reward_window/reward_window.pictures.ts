/*
 * Draws the parts of chest and gift for the reward window's two skeletons. The chest's three
 * pictures share one box and can be swapped without a shift, while the gift's parts are cut to
 * boxes of their own and put together by the skeleton.
 */
import { chest, openBox, openLid } from '../../../kit/chest';
import { SHADOW } from '../../../kit/colours';
import { type Box, glow, picture, soft } from '../../../kit/draw';
import { giftBody, giftInside, giftLid } from '../../../kit/giftBox';
import { spark } from '../../../kit/sparkles';
import { GIFT_SCALE, GIFT_VIEWS } from './gift';

/** One box for all three, so that they fit each other. */
const part = (shapes: string) => picture(390, 364, shapes, { x: -75, y: -70, width: 150, height: 140 });

/**
 * Size and cut come from the same view: the body's 156 by 98 units give 195 by 122.5. The
 * skeleton's offsets count on this scale.
 */
const giftPart = (shapes: string, view: Box) =>
  picture(GIFT_SCALE * view.width, GIFT_SCALE * view.height, shapes, view);

export default {
  reward_chest_png: part(chest()),
  reward_chest_lid_png: part(openLid()),
  reward_chest_box_png: part(openBox()),
  reward_chest_spark_png: spark(44),
  reward_gift_shadow_png: picture(
    230,
    28,
    `<ellipse rx="104" ry="8" fill="${SHADOW}" opacity=".45" filter="${soft(3)}"/>`,
  ),
  reward_gift_inside_png: giftPart(giftInside(), GIFT_VIEWS.inside),
  reward_gift_light_png: picture(
    260,
    190,
    `<ellipse rx="128" ry="93" fill="${glow('#FFF6C4/.85', '#FFE680/.35@.4', '#FFE680/.08@.75', '#FFE680/0')}"/>`,
  ),
  reward_gift_box_png: giftPart(giftBody(), GIFT_VIEWS.body),
  reward_gift_lid_png: giftPart(giftLid(), GIFT_VIEWS.lid),
};
