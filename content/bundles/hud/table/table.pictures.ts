import { CANDY, type Candy, IVORY, LAGOON, SHADOW } from '../../../kit/colours';
import { at, fade, picture, plate, soft } from '../../../kit/draw';
import { portraitRim } from '../../../kit/portrait';

const HEIGHT = 135;

/** Stretched in its middle. The player's own is the wider one. */
function row({ face, lip }: Candy, width: number, height: number): string {
  return picture(
    140,
    HEIGHT,
    [
      plate(0, 7, width - 4, height - 4, 36, `fill="${SHADOW}" opacity=".25" filter="${soft(1.5)}"`),
      plate(0, 3, width, height + 2, 36, `fill="${lip}"`),
      plate(0, -1, width, height, 36, `fill="${fade(...face)}"`),
      plate(
        0,
        -1,
        width - 6,
        height - 6,
        33,
        `fill="none" stroke="${fade('#FFFFFF', '#FFFFFF/0')}" stroke-width="3"`,
      ),
    ].join(''),
  );
}

const amount = (...colours: string[]) =>
  picture(
    76,
    74,
    plate(0, 1, 74, 66, 33, 'fill="#FFFFFF" opacity=".7"') +
      plate(0, -1, 74, 64, 32, `fill="${fade(...colours)}"`),
  );

function medal(place: number, { face, lip }: Candy): string {
  return picture(
    80,
    104,
    [
      '<path d="M-26 -44H-8L8 -12H-10Z" fill="#1F7FD0" stroke="#1F7FD0" stroke-width="7" stroke-linejoin="round"/>',
      '<path d="M26 -44H8L-8 -12H10Z" fill="#5CC4F5" stroke="#5CC4F5" stroke-width="7" stroke-linejoin="round"/>',
      `<circle cy="15" r="34" fill="${lip}"/>`,
      `<circle cy="11" r="34" fill="${fade(...face)}"/>`,
      `<circle cy="11" r="27" fill="none" stroke="${fade('#FFFFFF/.9', '#FFFFFF/.1')}" stroke-width="3"/>`,
      `<text y="25" text-anchor="middle" font-family="M PLUS Rounded 1c" font-weight="900" font-size="38" fill="#562F21">${place}</text>`,
    ].join(''),
  );
}

/** A present: the better the place, the larger. */
function present({ face, lip }: Candy, ribbon: Candy, scale: number): string {
  const band = `fill="${fade(...ribbon.face)}"`;
  const loop = `<path d="M0 -24C-10 -52 -38 -46 -30 -30C-26 -23 -12 -23 0 -24Z" ${band} stroke="${ribbon.lip}" stroke-width="3" stroke-linejoin="round"/>`;
  const shapes = [
    plate(0, 20, 68, 50, 10, `fill="${lip}"`),
    plate(0, 17, 68, 46, 10, `fill="${fade(...face)}"`),
    plate(0, 17, 16, 46, 0, band),
    loop,
    at({ scale: [-1, 1] }, loop),
    plate(0, -9, 80, 26, 9, `fill="${lip}"`),
    plate(0, -12, 80, 24, 9, `fill="${fade(...face)}"`),
    plate(0, -12, 74, 18, 6, `fill="none" stroke="${fade('#FFFFFF/.8', '#FFFFFF/0')}" stroke-width="2"`),
    plate(0, -12, 18, 24, 2, band),
  ];
  return picture(100, 100, at({ scale }, ...shapes));
}

export default {
  prize_1: present(CANDY.purple, CANDY.gold, 1),
  prize_2: present(CANDY.red, CANDY.gold, 0.92),
  prize_3: present(CANDY.blue, CANDY.gold, 0.85),
  prize_4: present(CANDY.green, CANDY.gold, 0.78),
  prize_5: present(CANDY.green, IVORY, 0.7),
  row_player_png: row({ face: IVORY.face, lip: '#E2BE86' }, 116, 108),
  row_you_png: row({ face: ['#FFEE9E', '#FFC83D'], lip: '#D88A14' }, 136, 114),
  row_you_frame_png: picture(
    140,
    HEIGHT,
    plate(0, -1, 134, 112, 35, 'fill="none" stroke="#FFFBE0" stroke-width="3"'),
  ),
  table_avatar_frame: portraitRim(IVORY),
  table_avatar_frame2: portraitRim(CANDY.purple),
  amount_bg_png: amount(...LAGOON),
  amount_bg_you_png: amount('#9A3A0C', '#BC4E12'),
  badge_1: medal(1, CANDY.gold),
  badge_2: medal(2, { face: ['#F7FAFF', '#BCC8DC'], lip: '#7F8DA8' }),
  badge_3: medal(3, { face: ['#F7C79A', '#D98A4A'], lip: '#9A5524' }),
};
