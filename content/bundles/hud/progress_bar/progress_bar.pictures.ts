/*
 * Draws hollow backgrounds and coloured fills for bars of four heights, plus delimiters and a
 * light. The keys are put together from colour and size ending, and the sets are spread into one
 * object, so a repeated key would silently replace the earlier picture.
 */
import { barFill, barHollow, type Fill } from '../../../kit/bars';
import { glow, picture, plate } from '../../../kit/draw';

const NORMAL = 44;
const SMALL = 28;
const LARGE = 60;
/** Holds the digits of a countdown. */
const VIP = 84;

/**
 * Blue with the ending '_small' becomes bar_blue_small.
 */
const fills = (colours: readonly Fill[], height: number, ending = '') =>
  Object.fromEntries(colours.map((colour) => [`bar_${colour}${ending}`, barFill(colour, height)]));

/**
 * Fits the normal bar only: a canvas 34 high with a line of 32, inside a bar of 44.
 */
const delimiter = (paint: string) =>
  picture(6, NORMAL - 10, plate(0, 0, 4, NORMAL - 12, 2, `fill="${paint}"`));

/** Bars that count steps. The cut end of a fill is straight: a delimiter stands there. */
function sections(height: number, ending: string): Record<string, string> {
  // Each of these colours gets a fill with a cut end; the uncut section fill exists in blue alone.
  const colours: readonly Fill[] = ['red', 'orange', 'blue'];
  return {
    [`bg_section${ending}`]: barHollow(height),
    [`bar_blue_section${ending}`]: barFill('blue', height),
    ...Object.fromEntries(
      colours.map((colour) => [
        `bar_${colour}_section_cut${ending}`,
        barFill(colour, height, undefined, true),
      ]),
    ),
    [`delimiter_section${ending}`]: picture(6, height - 6, plate(0, 0, 4, height - 8, 2, 'fill="#083442"')),
  };
}

export default {
  bg_dark: barHollow(NORMAL),
  bg_green: barHollow(NORMAL),
  bg_dark_small: barHollow(SMALL),
  bg_dark_large: barHollow(LARGE),
  bg_green_large: barHollow(LARGE),
  bg_menu_bar_level: barHollow(SMALL),
  ...fills(['blue', 'green', 'red', 'orange'], NORMAL),
  ...fills(['blue', 'green', 'red', 'orange'], SMALL, '_small'),
  ...fills(['blue', 'green', 'red', 'orange'], LARGE, '_large'),
  ...fills(['blue', 'green'], SMALL, '_menu_bar_level'),
  bar_blue_large_round: barFill('blue', LARGE),
  bg_vip: barHollow(VIP),
  bar_vip: barFill('purple', VIP),
  ...sections(NORMAL, ''),
  ...sections(SMALL, '_small'),
  bar_flash_png: picture(
    80,
    60,
    `<ellipse rx="38" ry="24" fill="${glow('#FFFFFF/.95', '#FFFFFF/.5@.4', '#FFFFFF/0')}"/>`,
  ),
  delimiter_red: delimiter('#B02F3C'),
  delimiter_orange: delimiter('#B8620A'),
  delimiter_blue: delimiter('#175A9E'),
};
