import { IVORY } from '../../../kit/colours';
import { picture, plate } from '../../../kit/draw';
import table from '../../hud/table/table.pictures';

const { table_avatar_frame: _rim, table_avatar_frame2: _ownRim, ...common } = table;

/** A shallow hollow under the number of a place. */
const hollow = (colour: string) => picture(74, 74, plate(0, 0, 72, 66, 33, `fill="${colour}" opacity=".25"`));

/** The rows of all races look alike. */
export default {
  ...common,
  row_player_bg_vertical_png: table.row_player_png,
  row_you_bg_vertical_png: table.row_you_png,
  substrate_player_png: hollow(IVORY.lip),
  substrate_you_png: hollow('#D88A14'),
};
