import { chest, openBox, openLid } from '../../../kit/chest';
import { picture } from '../../../kit/draw';
import { spark } from '../../../kit/sparkles';

/** One box for all three, so that they fit each other. */
const part = (shapes: string) => picture(390, 364, shapes, { x: -75, y: -70, width: 150, height: 140 });

export default {
  reward_chest_png: part(chest()),
  reward_chest_lid_png: part(openLid()),
  reward_chest_box_png: part(openBox()),
  reward_chest_spark_png: spark(44),
};
