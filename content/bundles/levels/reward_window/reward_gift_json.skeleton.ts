/*
 * Animates a gift in the same three phases as the chest: open, idle and close. The motions come
 * from unwrap, while this code places the parts and fades the light and the shadow of the lid.
 * Places are worked out from the views by which the pictures are cut, so both follow a change in
 * the drawing.
 */
import { skeleton } from '../../../../tools/packer/skeleton';
import { fly } from '../../../kit/burst';
import { LID_LANDS, LID_OPENS, unwrap } from '../../../kit/unwrap';
import { GIFT_SCALE, GIFT_VIEWS, rise } from './gift';

/** Heights in the drawing: where it stands, and what the lid turns on. */
const FOOT = 94;
/**
 * Drawings count downwards, so this lies above the foot: the lid's bone stands 1.25 * (94 + 13) =
 * 133.75 over the box's.
 */
const PIVOT = -13;

/**
 * Five sparks leave as the lid opens, fan out to 124 on either side and rise to 110 or 150 by
 * turns.
 */
const sparks = fly(
  Array.from({ length: 5 }, (_, index) => ({
    picture: 'reward_chest_spark_png',
    from: [16 * (index - 2), -10],
    to: [62 * (index - 2), 110 + 40 * (index % 2)],
    start: LID_OPENS,
    seconds: 0.45,
    turn: 90,
    size: 0.8,
    colour: 'ffe680',
  })),
);

/**
 * Holds the first value until "start" and reaches the second at "end", so start mustn't lie after
 * end. The lid's shadow uses it to stay hidden until 0.15 seconds before the lid lands.
 */
const shows = (from: number, to: number, start: number, end: number) =>
  ({
    alpha: [
      [0, from],
      [start, from],
      [end, to],
    ],
  }) as const;

/** For small prizes, which would look lost above a chest full of gold. */
export default skeleton({
  width: 290,
  height: 290,
  bones: {
    ground: { at: [0, -140] },
    box: { at: [0, -140] },
    lid: { parent: 'box', at: [0, GIFT_SCALE * (FOOT - PIVOT)] },
    ...sparks.bones,
  },
  slots: {
    shadow: { bone: 'ground', picture: 'reward_gift_shadow_png' },
    lidShadow: { bone: 'ground', picture: 'reward_gift_shadow_png', at: [148, 2], scale: [0.55, 1] },
    inside: { bone: 'box', picture: 'reward_gift_inside_png', at: [0, rise(FOOT, GIFT_VIEWS.inside)] },
    light: { bone: 'box', picture: 'reward_gift_light_png', at: [0, GIFT_SCALE * FOOT + 24] },
    ...sparks.slots,
    body: { bone: 'box', picture: 'reward_gift_box_png', at: [0, rise(FOOT, GIFT_VIEWS.body)] },
    cover: { bone: 'lid', picture: 'reward_gift_lid_png', at: [0, rise(PIVOT, GIFT_VIEWS.lid)] },
  },
  animations: {
    open: {
      ...unwrap.open,
      ...sparks.motions,
      light: shows(0, 1, LID_OPENS - 0.1, LID_LANDS),
      lidShadow: shows(0, 1, LID_LANDS - 0.15, LID_LANDS),
    },
    idle: {
      ...unwrap.idle,
      light: {
        alpha: [
          [0, 1],
          [1.2, 0.7],
          [2.4, 1],
        ],
      },
      lidShadow: { alpha: [[0, 1]] },
    },
    close: { ...unwrap.close, light: shows(1, 0, 0, 0.3), lidShadow: { alpha: [[0, 1]] } },
  },
});
