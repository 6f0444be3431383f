import { type AlignmentRule, color, type FrameHandle } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { DECORATORS } from '../styles/decorators';
import { FONTS, type FontStyle, type Fonts } from '../styles/fonts';
import { defineUiStyles } from '../styles/styles';

interface Sides {
  left: number;
  right: number;
  top: number;
  bottom: number;
}

/** The look of a button. */
export interface ButtonSkin {
  button_png?: FrameHandle;
  button_on_png?: FrameHandle;
  /** Without one the normal picture stands for a button that is off. */
  button_off_png?: FrameHandle;
  /** Where the badge sits. */
  mark?: AlignmentRule;
  /** The padding is in shares of the button's height. */
  SKIP_RESOLUTION?: { padding?: Sides; markScale?: number };
  textVariant?: string;
  /** The button is as wide as its text. */
  widthByContent?: boolean;
  keepRadius?: boolean;
  maxFontSize?: number;
}

const equalPadding = (side: number) => ({ padding: { left: side, right: side, top: side, bottom: side } });

function skin(bundle: string, normal: string, pressed: string, off?: string, more?: ButtonSkin): ButtonSkin {
  const frames: Record<string, FrameHandle | undefined> = bundles[bundle]?.frames ?? {};
  return {
    button_png: frames[normal],
    button_on_png: frames[pressed],
    ...(off ? { button_off_png: frames[off] } : {}),
    ...more,
  };
}

const CONTROL: ButtonSkin = {
  // Upright, the last of these buttons stands at the very edge of the screen.
  mark: { x: { align: 'right', dx: -4 }, y: { align: 'top', dy: 0 } },
  // The badge is as large as the one on the coin, at the other end of the same row.
  SKIP_RESOLUTION: { ...equalPadding(0.05), markScale: 0.7 },
};
const TIMER: ButtonSkin = { SKIP_RESOLUTION: { padding: { left: 0.15, right: 0.1, top: 0.1, bottom: 0.1 } } };
const OFF = 'button_disabled_png';

export const IMAGES = {
  button_green: skin('buttons', 'button_png', 'button_on_png', OFF),
  button_blue: skin('buttons', 'blue_button_png', 'blue_button_on_png', OFF),
  button_red: skin('buttons', 'red_button', 'red_button_on', OFF),
  button_purple: skin('buttons', 'purple_button_png', 'purple_button_on_png', OFF),
  small_button_blue: skin('buttons', 'small_blue_button', 'small_blue_button_on', 'small_button_off'),
  small_button_green: skin('buttons', 'small_button', 'small_button_on', 'small_button_off'),
  chat: skin('chat', 'accept_button', 'accept_button_on'),
  field_button_green: skin('buttons', 'field_green_button', 'field_green_button_on', 'field_button_off'),
  field_button_blue: skin('buttons', 'field_blue_button', 'field_blue_button_on', 'field_button_off'),
  control_button: skin('controlbuttons', 'control_button_png', 'control_button_on_png', undefined, CONTROL),
  back_button: skin('controlbuttons', 'back_button_png', 'back_button_on_png', undefined, CONTROL),
  timer_button_blue: skin('buttons', 'timer_button', 'timer_button_on', 'timer_button', TIMER),
  help_button: skin('help_button', 'help_button_png', 'help_button_on_png'),
  help_button_light: skin('help_button', 'help_button_light_png', 'help_button_light_on_png'),
  help_button_return: skin('help_button', 'help_button_return_png', 'help_button_return_on_png'),
  help_button_transparent: skin(
    'help_button',
    'help_button_transparent_png',
    'help_button_transparent_on_png',
  ),
  booster_button: skin(
    'buttons',
    'booster_button_png',
    'booster_button_on_png',
    'booster_button_disabled_png',
  ),
  blue_round_button: skin('buttons', 'blue_round_button', 'blue_round_button_on'),
  green_triangular_button: skin(
    'buttons',
    'green_triangular_button',
    'green_triangular_button_on',
    'green_triangular_button_off',
  ),
} satisfies Record<string, ButtonSkin>;

// Skins replace a look as a whole: a picture left over from the old one would not fit the new ones.
for (const look of Object.values(IMAGES)) Object.assign(look, { tmplt: true });

export const BUTTON_STYLE = defineUiStyles('Button', {
  interactiveScale: 6,
  keepRadius: false,
  maxFontSize: 65,
  SKIP_RESOLUTION: {
    padding: { left: 0.3, right: 0.3, top: 0.05, bottom: 0.05 },
    /**
     * Shares of the picture's own height: how far its face stands above its middle, since lip and shadow are below,
     * and how far the face goes down when it is pressed.
     */
    lift: 0.07,
    sink: 0.05,
  },
  defaultSize: 90,
  /** On the pale picture of a button that is off. */
  textOffColor: color(125, 109, 80),
  tooltipSize: { width: 300, height: 80 },
  mark: { x: { align: 'right', dx: 15 }, y: { align: 'top', dy: 10 } } as AlignmentRule,
  Images: IMAGES as Record<string, ButtonSkin>,
});

const VARIANTS: Record<string, keyof Fonts> = {
  regular: 'BUTTON_TEXT',
  secondary: 'BUTTON_TEXT_SECONDARY',
  tiny: 'BUTTON_TEXT',
  emphasis: 'BUTTON_TEXT_RED',
  strict: 'STRICT_TEXT',
  strict_white: 'STRICT_WHITE_TEXT',
  strict_black: 'STRICT_BLACK_TEXT',
  strict_blue: 'STRICT_BLUE_TEXT',
  strict_red: 'STRICT_RED_TEXT',
};

let fonts: Record<string, FontStyle> | undefined;

/** Made on first use, when every skin has had its say about the fonts. */
export function buttonFonts(): Record<string, FontStyle> {
  if (fonts) return fonts;
  fonts = {};
  for (const [variant, name] of Object.entries(VARIANTS)) {
    fonts[variant] = { ...FONTS[name]!, fnt: true };
  }
  fonts.tiny!.stroke = DECORATORS.TRANSPARENT_BLACK_2PX;
  return fonts;
}
