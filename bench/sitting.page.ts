/** A long sitting in a short time: the page's clock runs as fast as its frames can be worked out. */
import '../tests/month/hands.page';
import type { Gesture, View } from '../tests/month/hands.page';

const PACE = 4;
const BETWEEN_MOVES_MS = 150;
const MOST_MOVES = 1000;
/** What leads on from a victory. Every other window is declined. */
const WAYS_ON = ['Tap to continue', 'OK', 'PLAY', 'Tap to claim', 'Claim', 'box1', 'play_button'];

/** Bytes of each texture on the GPU. */
const textures = new Map<WebGLTexture | null, number>();

/**
 * Wraps the upload and deletion of textures on the WebGL2 prototype, so that `textures` holds an
 * entry for each one uploaded and not yet deleted.
 */
function watchTextures(): void {
  const { prototype } = WebGL2RenderingContext;
  const { texImage2D, deleteTexture } = prototype;
  prototype.texImage2D = function (this: WebGL2RenderingContext, ...args: unknown[]) {
    // A call that ends in null only reserves room and has its size in the fourth and fifth
    // arguments; an image brings its own. At 4 bytes a pixel, 512 by 256 counts as 524,288 bytes.
    const { width, height } = (args.at(-1) ?? { width: args[3], height: args[4] }) as ImageBitmap;
    textures.set(this.getParameter(this.TEXTURE_BINDING_2D), 4 * width * height);
    Reflect.apply(texImage2D, this, args);
  };
  prototype.deleteTexture = function (texture) {
    textures.delete(texture);
    deleteTexture.call(this, texture);
  };
}

/**
 * The order decides: a forced spot goes before a word, and a word before any button. Undefined
 * means to make no move and look again, as on a map that is still unrestful.
 */
function chooseMove({ forced, words: [word], window, place, unrest }: View): Gesture | undefined {
  if (forced) return { spots: [forced] };
  if (word) return { word };
  if (!window && (place !== 'map' || unrest.length)) return undefined;
  if (vandrel.focusManager.currentWindow() instanceof vandrel.StickersRewardWindow) {
    return { spots: [{ x: innerWidth / 2, y: innerHeight / 2 }] };
  }
  for (const name of WAYS_ON) {
    const spot = eyes.findControl(name);
    if (spot) return { spots: [spot] };
  }
  return window ? 'back' : undefined;
}

/**
 * Each look carries out the gesture chosen from the view before it, so a choice takes effect one
 * round later. After more than 1000 moves it throws, with what is still unrestful and the texts on
 * the screen.
 */
async function moveUntil(isThere: (view: View) => unknown): Promise<void> {
  let gesture: Gesture | undefined;
  for (let move = 0; ; move++) {
    const view = await hands.look({ gesture, afterMs: BETWEEN_MOVES_MS, patienceMs: 0 });
    if (view.place === 'start') continue;
    if (isThere(view)) return;
    if (move > MOST_MOVES) throw new Error(`Stuck: ${view.unrest.join(', ')}. ${eyes.readAll().join(' | ')}`);
    eyes.hurry(PACE);
    testFrames.rehearse();
    gesture = chooseMove(view);
  }
}

const isFreeMap = ({ place, unrest }: View) => place === 'map' && !unrest.length;

async function visit(name: string): Promise<void> {
  const { focusManager } = vandrel;
  let isPrepared = false;
  // Not awaited at once: `moveUntil` keeps the game going meanwhile. The flag is also set on
  // failure, so the loop can end and the await below throws the error.
  const preparing = screens.prepare(name).finally(() => (isPrepared = true));
  await moveUntil((view) => isPrepared && isFreeMap(view));
  await preparing;
  screens.open(name);
  await pageTime.pass(1000);
  testFrames.rehearse();
  if (!focusManager.currentWindow()?.closed) focusManager.closeAllWindows();
  await moveUntil(isFreeMap);
}

const control = {
  /** Ends on the free map. */
  async play(levels: number): Promise<void> {
    await moveUntil(isFreeMap);
    const goal = vandrel.user.getVirtualLevel() + levels;
    // One level at a time, so that each has its own allowance of moves. From level 80, `play(20)`
    // waits for 81 up to 100; `play(0)` only reaches the free map.
    for (let next = goal - levels + 1; next <= goal; next++) await moveUntil(({ level }) => level >= next);
    await moveUntil(isFreeMap);
  },

  async openEveryWindow(except: readonly string[]): Promise<void> {
    for (const name of screens.listWindows()) {
      if (!except.includes(name) && !screens.findExcuse(name)) await visit(name);
    }
  },

  listTextureBytes: (): number[] => [...textures.values()],
};

declare global {
  var sitting: typeof control;
}

globalThis.sitting = control;
// No ledger is kept.
hands.isGuest = true;
// Has to run before the game uploads its first texture, or that one would be missing from the sum.
watchTextures();
