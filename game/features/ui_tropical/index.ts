// The tables that are dressed here must be there before.
import '../../core/config';
import '../../hud/persons';
import '../../scenes/windows/WindowPersons';
import '../../scenes/windows/WindowTitle';
import { overrideColors, overrideFonts, overrideStyles } from '../../bundles/styleOverrides';
import { MissionWindow } from '../../missions';
import { WINDOW_STYLE } from '../../scenes/windows/windowStyles';
import { Offers } from '../../shop/offers';
import { COLORS } from '../../ui/styles/colors';
import { DECORATORS } from '../../ui/styles/decorators';
import { FONTS } from '../../ui/styles/fonts';
import { styles } from '../../ui/styles/styles';
import { IMAGE_FONT_STYLE } from '../../ui/text/imageFonts';
import { PALETTE, TITLE_STROKE } from './palette';
import { SPARE_COLORS, SPARE_DECORATORS, SPARE_FONTS } from './spareStyles';
import { TropicalMissionView } from './TropicalMissionView';
import { OPTIONAL_DECORATIONS, WINDOW_DECORATIONS } from './windowDecorations';

/**
 * The look of this game. Views read their tables when they are built, so a skin changes tables, not code. A feature that
 * brings tables of its own gives them their final values itself.
 */

MissionWindow.View = TropicalMissionView;

Object.assign(styles.Decorators as object, WINDOW_DECORATIONS, OPTIONAL_DECORATIONS);
Object.assign(DECORATORS, SPARE_DECORATORS);
overrideColors(COLORS, { ...PALETTE, ...SPARE_COLORS });

overrideStyles(WINDOW_STYLE, {
  border: { x: 25, top: 30, bottom: 30 },
  padding: { x: 60, top: 70, bottom: 40 },
  // Leaves and the cross stick out of the frame.
  Background: { padding: { x: 34, y: 40 } },
  HelpButton: { lovesTitle: true },
  windowShowUpAnimation: { name: 'defaultTropic' },
  decors: Object.fromEntries(Object.keys(WINDOW_DECORATIONS).map((name) => [name, true])),
});

overrideStyles(styles.UI, { Avatar: { padding: { x: 10, top: 10, bottom: 10 } } });

const titlePlace = (dy: number) => ({ x: { align: 'center' }, y: { align: 'top', anchor: false, dy } });
overrideStyles(styles.WindowTitle as object, {
  Types: {
    bg_window: {
      scale: [0.7, 1, 1],
      background: { height: 121, padding: { x: 60 } },
      // An upright plate is small, and may come nearer to the cross: a long title stays readable.
      titleSideOffset: { xVertical: 95 },
      text: { y: { dy: 9 } },
      position: [titlePlace(8), titlePlace(14), titlePlace(14)],
      helpButton: { position: { x: { dx: 22 }, y: { dy: 8 } } },
    },
    nobg_window: {
      scale: [1, 1, 1.25],
      fontSize: [50, 50, 50],
      background: { padding: { x: 130 } },
      text: { y: { dy: 13 } },
    },
  },
});

// The hero is small, and stands there whole.
const onTheGround = { y: { dy: 10 } };
overrideStyles(styles.WindowPersons as object, { position: { left: onTheGround, right: onTheGround } });

overrideStyles(styles.MinimalDialogue as object, {
  person: { onBackground: true },
  // The bubble's rim and round corner take some of it.
  padding: { upright: { right: 34 } },
});

overrideStyles(styles.PackOfferComponent as object, {
  [Offers.TYPES.STICKERS_PACK]: {
    // Where the edge of the screen would cut the pack or its badge, the button shows.
    pack: { offsetX: 90, offsetY: 420, spaceRequired: 120, badge: { x: { dx: 30 }, y: { dy: 125 } } },
    tap: { y: { dy: -80 } },
  },
});

overrideFonts(FONTS, {
  ...SPARE_FONTS,
  WINDOW_TITLE_TEXT: { size: 60, color: COLORS.WHITE, stroke: TITLE_STROKE },
  NOBG_WINDOW_TITLE_TEXT: { size: 50, color: COLORS.WHITE, stroke: TITLE_STROKE },
  // It stands on sand and on leaves.
  CLOSE_TEXT: { stroke: { color: PALETTE.DARK_TEXT_COLOR, size: 3 } },
  // On the light green of a bar as on its dark bed. No family of drawn digits has this outline.
  PRIZE_BAR_TEXT: { stroke: { color: PALETTE.DARK_BLUE_TEXT_COLOR, size: 3 }, name: 'lagoon' },
  // An upright screen shows the speech box's text at five eighths of this.
  FORCE_MESSAGE_TEXT: { size: 58 },
  MINIMAL_DIALOGUE_HIGHLIGHT_TEXT: { size: 58, color: PALETTE.COLOR_BONUS },
  WINDOW_TEXT: { color: COLORS.DARK_TEXT_COLOR, name: 'nostroke' },
  RATE_WINDOW_TEXT: { size: FONTS.WINDOW_TEXT.size, color: COLORS.DARK_TEXT_COLOR, name: 'nostroke' },
  WINDOW_SMALL_TEXT: { color: COLORS.DARK_TEXT_COLOR, name: 'nostroke' },
  REWARDS_LIST_TEXT: { size: FONTS.WINDOW_TEXT.size, color: COLORS.DARK_TEXT_COLOR, name: 'nostroke' },
});

// Drawn digits stand on the line of the letters beside them: the outline of the first family reaches below it.
overrideStyles(IMAGE_FONT_STYLE, {
  SKIP_RESOLUTION: { DESCENTS: { 'fonts/roundedmplus-black': 0.07 } },
  lettersOffset: { 'fonts/roundedmplus-nostroke': -1 },
});
