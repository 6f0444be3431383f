import { at, picture } from '../../../kit/draw';
import { rays, spark } from '../../../kit/sparkles';
import { beachBag, crate, groundShadow, hollow, seaChest } from '../../../kit/wares';

const large = (shapes: string) => picture(340, 340, at({ scale: 3.1 }, groundShadow(46, 44), shapes));

export default {
  bag_png: large(beachBag()),
  crate_png: large(crate()),
  sea_chest_png: large(seaChest()),
  rewards_bg_png: hollow('#F6DCA2'),
  rays_png: rays(260, '#FFD24A'),
  spark_png: spark(44),
};
