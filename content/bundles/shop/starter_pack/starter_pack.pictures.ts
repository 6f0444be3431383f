/*
 * Pairs each picture key with its drawing: a half stage in golden light, three enlarged wares, a
 * plain backing and a spark.
 */
import { at, picture } from '../../../kit/draw';
import { LIGHTS } from '../../../kit/scene';
import { spark } from '../../../kit/sparkles';
import { halfStage } from '../../../kit/stage';
import { beachBag, crate, hollow, seaChest } from '../../../kit/wares';
import { STAGE } from './packOnStage';

/**
 * One size and scale for the three wares keeps them alike.
 */
const large = (shapes: string) => picture(310, 300, at({ y: 8, scale: 2.9 }, shapes));

export default {
  beach_png: halfStage({ ...STAGE, light: LIGHTS.golden, sun: 20, shore: -70, shadow: [-134, 150] }),
  bag_png: large(beachBag()),
  crate_png: large(crate()),
  sea_chest_png: large(seaChest()),
  rewards_bg_png: hollow('#F6DCA2'),
  spark_png: spark(44),
};
