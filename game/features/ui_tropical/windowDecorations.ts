import { bundles } from '../../bundles/catalogue';
import { type Decorator, Decors } from '../../scenes/windows/Decors';
import { HORIZONTAL, VERTICAL } from '../../ui/layout/fitting';

const frame = (key: string) => bundles.windows?.frames[key];

/** One at the left, and its mirror image at the right. */
function pair(
  name: string,
  key: string,
  x: number,
  y: Decorator['y'],
  more: Decorator,
): Record<string, Decorator> {
  const common = { type: Decors.TYPE_IMAGE, image: frame(key), y, ...more };
  return {
    [`${name}_left`]: { ...common, x: { align: 'left', dx: -x } },
    [`${name}_right`]: { ...common, scale: { x: -1, y: 1 }, x: { align: 'right', dx: x } },
  };
}

/** Carved into the wood along one edge, in its middle. */
function notches(side: 'top' | 'bottom' | 'left' | 'right', distance: number): Decorator {
  const isRow = side === 'top' || side === 'bottom';
  const inwards = side === 'top' || side === 'right' ? -distance : distance;
  return {
    type: Decors.TYPE_REPEATABLE,
    image: frame(`window_notch_${side}`),
    direction: isRow ? HORIZONTAL : VERTICAL,
    step: 250,
    x: isRow ? 0 : { align: side as 'left', dx: inwards },
    y: isRow ? { align: side as 'top', dy: inwards } : 0,
    lovesBackgroundAndForeground: true,
  };
}

const ON_TITLE = { zOrder: -2, lovesTitle: 'bg_window' };
const ON_RIBBON = { zOrder: -2, lovesTitle: 'nobg_window' };
const BEHIND_FRAME = { zOrder: -1, lovesBackground: true };

/** What grows on the frame of every window: distances go with the pictures of the bundle "windows". */
export const WINDOW_DECORATIONS: Record<string, Decorator> = {
  ...pair('decor_title', 'window_title_decor', 62, { align: 'center', dy: 34 }, ON_TITLE),
  ...pair('decor_ribbon', 'window_title_decor', -8, { align: 'center', dy: 40 }, ON_RIBBON),
  window_notch_top: notches('top', 25),
  window_notch_bottom: notches('bottom', 37),
  window_notch_left: notches('left', 31),
  window_notch_right: notches('right', 31),
  ...pair('window_liana_top', 'window_top_liana', 40, { align: 'top', dy: 35 }, BEHIND_FRAME),
  ...pair('window_liana', 'window_side_liana', 45, { align: 'center' }, BEHIND_FRAME),
  ...pair('window_liana_bottom', 'window_bottom_liana', 50, { align: 'bottom', dy: -30 }, BEHIND_FRAME),
};

/** Over the content, where a narrow window has little room for them. */
function inFront(name: string): Decorator {
  const { x, y, image } = WINDOW_DECORATIONS[name]!;
  const side = name.endsWith('right') ? -1 : 1;
  const scale = [0.7, 1, 1].map((size) => ({ x: side * size, y: size }));
  return { type: Decors.TYPE_IMAGE, image, x, y, scale, zOrder: 5 };
}

const marquee = (image: Decorator['image']): Decorator => ({
  type: Decors.TYPE_IMAGE,
  image,
  x: { align: 'center' },
  y: { align: 'top', dy: 20 },
  zOrder: 5,
});

/** Off, unless a window names one in its own `decors`. Those of the seasons come with the bundle "seasonal_decors". */
export const OPTIONAL_DECORATIONS: Record<string, Decorator> = {
  window_notch_bottom_background: {
    ...notches('bottom', 37),
    lovesBackgroundAndForeground: false,
    lovesBackground: true,
  },
  window_liana_left_front: inFront('window_liana_left'),
  window_liana_right_front: inFront('window_liana_right'),
  window_liana_bottom_left_front: inFront('window_liana_bottom_left'),
  window_liana_bottom_right_front: inFront('window_liana_bottom_right'),
  shop_marquise_coins: marquee(bundles.tile_shop?.frames.marquise_png),
  shop_marquise_lives: marquee(bundles.tile_shop?.frames.marquise_png),
  shop_marquise_prem: marquee(bundles.tile_shop?.frames.prem_marquise_png),
};
