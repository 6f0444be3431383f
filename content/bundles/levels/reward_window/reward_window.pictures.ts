import { chest, openBox, openLid } from '../../../kit/chest';
import { fade, picture, plate } from '../../../kit/draw';
import { thing } from '../../../kit/drawing';
import { spark } from '../../../kit/sparkles';

/** One box for all three, so that they fit each other. */
const part = (shapes: string) => picture(390, 364, shapes, { x: -75, y: -70, width: 150, height: 140 });

/** The gift that the jar promises, cut where its lid ends. */
const gift = thing('gift', 200);
/** A clear edge all round keeps the cut smooth while the lid turns. */
function cut(from: number, to: number, shapes: string): string {
  const [width, height] = [170, to - from];
  const box = `viewBox="-85 ${from} ${width} ${height}" x="-85" y="${from}" width="${width}" height="${height}"`;
  const view = { x: -87, y: from - 2, width: width + 4, height: height + 4 };
  return picture(1.4 * view.width, 1.4 * view.height, `<svg ${box}>${shapes}</svg>`, view);
}
const inside = plate(0, 1, 134, 16, 0, `fill="${fade('#7A4312/.6', '#7A4312/0')}"`);

export default {
  reward_chest_png: part(chest()),
  reward_chest_lid_png: part(openLid()),
  reward_chest_box_png: part(openBox()),
  reward_chest_spark_png: spark(44),
  reward_gift_box_png: cut(-5, 91, gift + inside),
  reward_gift_lid_png: cut(-96, -6, gift),
};
