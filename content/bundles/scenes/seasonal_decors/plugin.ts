/** The winter and the autumn ornaments. A window that names one of them in its `decors` loads this bundle. */
import type { FrameHandle } from '#engine';
import { bundles, type Decorator, Decors, type SceneDecor, styles } from '#game';

/**
 * Read once when the module loads, so the bundle must be present in the table by then.
 */
const { frames, jsons } = bundles.seasonal_decors!;

type Across = [align: 'left' | 'center' | 'right', dx: number];
type Up = [align: 'top' | 'center' | 'bottom', dy: number];

/**
 * Spread into a decorator after its type and image, this gives the ornaments of both seasons the
 * same layer and the same attachment.
 */
const onFrame = ([x, dx]: Across, [y, dy]: Up): Decorator => ({
  x: { align: x, dx },
  y: { align: y, dy },
  zOrder: 1,
  lovesBackgroundAndForeground: true,
});

/**
 * The extra settings are spread last and therefore win: the pumpkin's zOrder of 2 replaces the 1
 * from onFrame() and puts it in front of its neighbours.
 */
function autumn(image: FrameHandle | undefined, x: Across, y: Up, more?: Decorator): Decorator {
  return { type: Decors.TYPE_IMAGE, image, ...onFrame(x, y), ...more };
}

/**
 * The animation name picks the corner: 'up_left' and 'down_right' are the two animations of the
 * same skeleton, and each hides the parts that belong to the other.
 */
function winter(animation: string, x: Across, y: Up): Decorator {
  return { type: Decors.TYPE_ANIMATION, json: jsons.xmas_window, animation, looped: true, ...onFrame(x, y) };
}

/**
 * One candle picture serves both sides, flipped for the right one.
 */
const MIRRORED = { scale: { x: -1, y: 1 } };

/**
 * The keys are the names by which a window asks for an ornament, so renaming one here also means
 * changing the windows that list it.
 */
const DECORATORS: Record<string, Decorator> = {
  xmas_window_left_top: winter('up_left', ['left', -50], ['top', 20]),
  xmas_window_right_bottom: winter('down_right', ['right', 10], ['bottom', 0]),
  xmas_window_snowfall: {
    type: Decors.TYPE_ANIMATION,
    json: jsons.xmas_window_snowfall,
    animation: 'animation',
    looped: true,
    x: { align: 'center' },
    y: { align: 'center' },
    zOrder: -1,
    lovesWindow: true,
  },
  halloween_window_lian_left: autumn(frames.halloween_lian, ['left', -145], ['center', 0], { rotation: 90 }),
  halloween_window_lian_right: autumn(frames.halloween_lian, ['right', 145], ['center', 0], {
    rotation: -90,
  }),
  halloween_window_lian_top: autumn(frames.halloween_lian, ['left', 0], ['top', 28]),
  halloween_window_lian_bottom: autumn(frames.halloween_lian, ['center', 0], ['bottom', -20]),
  halloween_window_candle_left: autumn(frames.halloween_candle, ['left', -10], ['bottom', 0]),
  halloween_window_candle_right: autumn(frames.halloween_candle, ['right', -105], ['bottom', 0], MIRRORED),
  halloween_window_decor_bg_right: autumn(frames.halloween_web, ['right', -30], ['top', -30]),
  halloween_window_pumpkin: autumn(frames.halloween_pumpkin, ['right', 20], ['bottom', -5], { zOrder: 2 }),
  halloween_window_spider: autumn(frames.halloween_spider, ['left', 30], ['top', -25]),
};

const SCENE_DECORS: Record<string, SceneDecor> = {
  xmas_menubar: {
    image: frames.xmas_menubar,
    x: { align: 'center' },
    y: { align: 'top', dy: 38 },
    zOrder: 1,
  },
};

/**
 * Install and uninstall both walk these pairs, so an entry added to either record is registered
 * and removed without further code.
 */
const TABLES = [
  [styles.Decorators as object, DECORATORS],
  [styles.SceneDecors as object, SCENE_DECORS],
] as const;

export function install(): void {
  // Writes into the shared style tables themselves instead of replacing them, so code that already
  // holds a table sees the new entries.
  for (const [table, entries] of TABLES) Object.assign(table, entries);
}

export function uninstall(): void {
  for (const [table, entries] of TABLES) {
    // Deletes by name and restores nothing, so the names must not be used by other entries of the
    // same table.
    for (const name of Object.keys(entries)) Reflect.deleteProperty(table, name);
  }
}
