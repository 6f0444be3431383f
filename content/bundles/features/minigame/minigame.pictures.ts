import { CANDY, type Candy } from '../../../kit/colours';
import { picture } from '../../../kit/draw';
import { wovenBox, wovenLid } from '../../../kit/wovenBox';

const box = (ribbon: Candy) => picture(190, 140, wovenBox(ribbon));
const lid = (ribbon: Candy) => picture(196, 110, wovenLid(ribbon));

export default {
  minigame_box1_png: box(CANDY.red),
  minigame_box2_png: box(CANDY.blue),
  minigame_box3_png: box(CANDY.purple),
  minigame_lid1_png: lid(CANDY.red),
  minigame_lid2_png: lid(CANDY.blue),
  minigame_lid3_png: lid(CANDY.purple),
};
