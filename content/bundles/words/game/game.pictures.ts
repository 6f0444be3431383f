import { coin } from '../../../kit/coin';
import { at, fade, glow, picture, sweep } from '../../../kit/draw';
import { thing } from '../../../kit/drawing';
import { hollow, TILE } from '../../../kit/letters';
import { magnifier } from '../../../kit/magnifier';
import { SIGNS } from '../../../kit/signs';
import { button } from '../../../kit/slab';
import { shine, spark } from '../../../kit/sparkles';
import { boltStar } from '../../../kit/storm';
import { wheel } from '../../../kit/wheel';

interface Water {
  top: string;
  bottom: string;
  edge: string;
  line: string;
}

const LAGOON: Water = { top: '#0B86A8', bottom: '#085F85', edge: '#06303E', line: '#FFF3D2' };
const EVENING: Water = { top: '#4C54AA', bottom: '#333887', edge: '#1B1D52', line: '#F3E3FC' };

/**
 * The band behind the board. Its thirds are stretched apart, so the water changes only in the middle one. Where the
 * screen is wider than the board, its ends may fade so that the beach frames it: they are drawn out to several times
 * their width, which a fade does not show.
 */
function band({ top, bottom, edge, line }: Water, width = 60, isFading = false): string {
  const rule = (y: number, paint: string, opacity: number) =>
    `<rect x="${-width / 2}" y="${y}" width="${width}" height="6" fill="${paint}" opacity="${opacity}"/>`;
  const shapes = [
    `<rect x="${-width / 2}" y="-75" width="${width}" height="150" fill="${fade(`${top}/.8`, `${top}/.8@.33`, `${bottom}/.84@.67`, `${bottom}/.84`)}"/>`,
    rule(-78, line, 0.9),
    rule(-72, edge, 0.3),
    rule(66, edge, 0.3),
    rule(72, line, 0.9),
  ].join('');
  if (!isFading) return picture(width, 156, shapes);
  const ends = sweep(
    '#FFFFFF/0',
    '#FFFFFF/.45@.15',
    '#FFFFFF@.333',
    '#FFFFFF@.667',
    '#FFFFFF/.45@.85',
    '#FFFFFF/0',
  );
  const mask = `<mask id="ends"><rect x="${-width / 2}" y="-78" width="${width}" height="156" fill="${ends}"/></mask>`;
  return picture(width, 156, `${mask}<g mask="url(#ends)">${shapes}</g>`);
}

const wrong = [
  '<circle cy="2" r="27" fill="#8C1F2C"/><circle r="27" fill="#FFFFFF"/><circle r="22" fill="#E5383B"/>',
  at({ scale: 0.68 }, SIGNS.cross),
].join('');

const round = { radius: 60, centred: true, sign: at({ scale: 1.05 }, SIGNS.shuffle) };

export default {
  placeholder_png: picture(TILE, TILE, hollow()),
  board_png: band(LAGOON),
  hard_board_png: band(EVENING),
  board_wide_png: band(LAGOON, 240, true),
  hard_board_wide_png: band(EVENING, 240, true),
  keypad_bg_png: picture(520, 560, wheel()),
  shuffle_png: button(106, 112, 'lagoon', round),
  shuffle_on_png: button(106, 112, 'lagoon', { ...round, pressed: true }),
  submit_icon_png: picture(60, 60, SIGNS.tick),
  cancel_icon_png: picture(60, 60, SIGNS.cross),
  word_wrong_png: picture(60, 62, wrong),
  hint_icon_png: picture(76, 84, thing('bulb', 84)),
  mission_star0_png: picture(76, 76, at({ scale: 0.76 }, boltStar())),
  delta_bg_png: picture(
    200,
    120,
    `<ellipse rx="100" ry="60" fill="${glow('#083442/.6', '#083442/.4@.5', '#083442/0')}"/>`,
  ),
  /** Lies in a cell and is what `coin_json` is made of. */
  coin_png: picture(66, 68, at({ scale: 0.67 }, coin())),
  coin_glint_png: spark(40),
  light_png: shine(150),
  // Its glass hangs over the middle of a letter, a quarter from the left and from the top.
  magnifier_png: picture(210, 210, at({ scale: 1.75 }, magnifier({ clear: true })), {
    x: -64.75,
    y: -64.75,
    width: 210,
    height: 210,
  }),
};
