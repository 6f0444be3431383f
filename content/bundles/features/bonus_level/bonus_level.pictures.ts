/*
 * Draws the pictures of the bonus level: the timer with its stopwatch, the cloud, the chest whole
 * and in two parts, and a spark.
 */
import { barHollow } from '../../../kit/bars';
import { chest, openBox, openLid } from '../../../kit/chest';
import { fade, picture, plate } from '../../../kit/draw';
import { spark } from '../../../kit/sparkles';

/**
 * Closed chest, lid and box share one frame, so they keep their places against each other when
 * laid at the same point.
 */
const part = (shapes: string) => picture(300, 280, shapes, { x: -75, y: -70, width: 150, height: 140 });

const PUFFS = [
  [-88, 10, 36],
  [-44, -8, 42],
  [8, -6, 42],
  [54, -4, 40],
  [92, 12, 32],
  [-40, 20, 30],
  [36, 20, 30],
] as const;
/**
 * Called twice for the cloud: blue puffs 5 down, then white ones 3 up, which leaves a blue rim 8
 * deep along the bottom.
 */
const puffs = (down: number, paint: string) =>
  PUFFS.map(([x, y, radius]) => `<circle cx="${x}" cy="${y + down}" r="${radius}" fill="${paint}"/>`).join(
    '',
  );

const GOLD = fade('#FFE680', '#F6A21B');
/**
 * Painted in order, from the dark rim up to the hands; the red sector covers a third of the dial.
 */
const stopwatch = [
  plate(0, -30, 22, 10, 4, 'fill="#D98A12"'),
  '<circle cy="6.5" r="29" fill="#B8620A"/>',
  `<circle cy="4" r="29" fill="${GOLD}"/>`,
  `<circle cy="4" r="21" fill="${fade('#FDEBC4', '#FFFDF4')}"/>`,
  '<path d="M0 4V-14A18 18 0 0 1 15.6 13Z" fill="#FF9A85"/>',
  '<path d="M0 -10V4L10 10" fill="none" stroke="#083442" stroke-width="4.5" stroke-linecap="round" stroke-linejoin="round"/>',
].join('');

export default {
  bonus_timer_bg_png: barHollow(60),
  bonus_timer_icon_png: picture(64, 74, stopwatch),
  bonus_cloud_png: picture(260, 116, puffs(5, '#BFE6F5') + puffs(-3, '#FFFFFF')),
  bonus_chest_png: part(chest()),
  bonus_chest_lid_png: part(openLid()),
  bonus_chest_box_png: part(openBox()),
  bonus_spark_png: spark(36),
};
