/*
 * Draws the pictures of a race table: rows, amount plates, medals, avatar rims and the presents
 * for the prizes. Small helpers stack plates from back to front and take only colours and sizes,
 * so the player's own versions differ from the others just in what is passed in. The cup's table
 * spreads these pictures into its own set, so a change here shows there as well.
 */
import { CANDY, type Candy, IVORY, LAGOON, SHADOW } from '../../../kit/colours';
import { fade, picture, plate, soft } from '../../../kit/draw';
import { giftBox } from '../../../kit/giftBox';
import { portraitRim } from '../../../kit/portrait';

/**
 * Shared by both rows and the frame, which are also equally wide, so the frame lies over the
 * player's row without an offset.
 */
const HEIGHT = 135;

/** Stretched in its middle. The player's own is the wider one. */
function row({ face, lip }: Candy, width: number, height: number): string {
  // From back to front: a blurred shadow, the lip, the face and a fading inner rim. The lip is 2
  // higher than the face and sits 4 lower, so 5 of it show below. For a height of 108 the face
  // ends at 53 and the lip at 58, within the picture's 67.5.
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

/**
 * The pale plate under the coloured one leaves a rim of 3 along the bottom.
 */
const amount = (...colours: string[]) =>
  picture(
    76,
    74,
    plate(0, 1, 74, 66, 33, 'fill="#FFFFFF" opacity=".7"') +
      plate(0, -1, 74, 64, 32, `fill="${fade(...colours)}"`),
  );

/**
 * The ribbons come first so that the disc covers their lower ends. The lip is the same circle as
 * the face, 4 lower, and reaches 49 of the 52 below the middle.
 */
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

/** The better the place, the larger. */
const present = (paper: Candy, ribbon: Candy, height: number) =>
  picture(100, 100, giftBox(height, { paper, ribbon }));

/**
 * The numbers in the keys are places counted from 1; the cup's start window builds badge_1 to
 * badge_3 from its own places, counted from 0.
 */
export default {
  prize_1: present(CANDY.purple, CANDY.gold, 96),
  prize_2: present(CANDY.red, CANDY.gold, 88),
  prize_3: present(CANDY.blue, CANDY.gold, 81),
  prize_4: present(CANDY.green, CANDY.gold, 74),
  prize_5: present(CANDY.green, IVORY, 67),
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
