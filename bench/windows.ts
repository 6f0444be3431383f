import type { Node } from '../engine';
import type { Spot } from '../tests/eyes.page';
import { closeGame, Player } from '../tests/Player';
import { declineWindows, reachMap } from './arrive';
import { findPercentile, slowDown, traceFrames } from './frames';

/** Between the latest tap and the first frame with its window; undefined until then. */
declare const openingMs: number | undefined;

interface Door {
  /** Runs in the page: what is tapped on the map. */
  find(): Node | undefined;
  scrolls: boolean;
}

const DOORS: Record<string, Door> = {
  shop: {
    find: () => vandrel.ComponentUtils.findChildByName(vandrel.Scenes.GetRunningScene()!, 'plusButton'),
    scrolls: true,
  },
  'table of the cup': {
    find: () => vandrel.aims.getTarget(`mission${vandrel.Mission.TYPE_KINGSCUP}`),
    scrolls: true,
  },
  'table of the leagues': {
    find: () => vandrel.toolbar.getItem(vandrel.ToolbarItem.LEADER_BOARD.type)?.onGetView(),
    scrolls: true,
  },
  book: { find: () => vandrel.aims.getTarget('stickersBook'), scrolls: true },
  treasure: {
    find: () => vandrel.aims.getTarget(`mission${vandrel.Mission.TYPE_TREASURE_SEARCH}`),
    scrolls: false,
  },
};

const ROUNDS = 3;
const COMES_TO_REST_MS = 1500;
const STROKES = [-1, -1, -1, 1, 1, 1];
const STROKE_PIXELS = 120;
const MOVES_OF_STROKE = 12;
const GLIDE_MS = 300;

/** Runs in the page. From the finger's lifting to the end of the first frame that shows the window. */
function timeOpening(): void {
  const { director } = engineLibrary;
  const mainLoop = director.mainLoop.bind(director);
  let tapped = 0;
  addEventListener('pointerup', ({ timeStamp }) => (tapped = timeStamp), { capture: true, once: true });
  Object.assign(globalThis, { openingMs: undefined });
  director.mainLoop = (dtSeconds) => {
    mainLoop(dtSeconds);
    const window = vandrel.focusManager.currentWindow();
    if (!window?.visible || !vandrel.ComponentMap.get(window, vandrel.WindowComponent)?.isWindowLoaded())
      return;
    Object.assign(globalThis, { openingMs: performance.now() - tapped });
    director.mainLoop = mainLoop;
  };
}

async function measureOpening(player: Player, door: Door): Promise<number> {
  const { page } = player;
  const { x, y } = (await page.evaluate(`eyes.locate((${door.find})())`)) as Spot;
  await page.evaluate(timeOpening);
  await page.touchscreen.tap(x, y);
  return player.waitFor('waits for the window', () => openingMs, null);
}

/** Down the list and up again. The first way shows every row for the first time. */
async function scroll(player: Player): Promise<void> {
  const { width, height } = player.page.viewportSize()!;
  for (const way of STROKES) {
    const ends = [-way, way].map((side) => ({ x: width / 2, y: (height + side * STROKE_PIXELS) / 2 }));
    await player.swipes(ends, MOVES_OF_STROKE);
    await player.page.waitForTimeout(GLIDE_MS);
  }
}

/** At level 80 with all events running. Each window opens for the first time since the start, its files in the cache. */
export async function benchWindows(): Promise<void> {
  const player = await Player.create({ paints: true, server: { production: true } });
  const { page, game } = player;
  const doors = Object.entries(DOORS).map(([name, door]) => ({ name, door, openings: [] as number[] }));
  await reachMap(page, `${game.url}?goto=all-events`);
  for (const { name, door } of doors) {
    await measureOpening(player, door);
    await page.waitForTimeout(COMES_TO_REST_MS);
    if (door.scrolls) {
      const times = await traceFrames(page, () => scroll(player));
      const title = `scrolling the ${name} on a slow phone`;
      console.log(`${title}, median frame: ${findPercentile(times, 0.5).toFixed(1)} ms`);
      console.log(`${title}, 95th percentile: ${findPercentile(times, 0.95).toFixed(1)} ms`);
    }
    await declineWindows(page);
  }
  await slowDown(page);
  for (let round = 0; round < ROUNDS; round++) {
    await reachMap(page, game.url);
    for (const { door, openings } of doors) {
      openings.push(await measureOpening(player, door));
      await declineWindows(page);
    }
  }
  for (const { name, openings } of doors) {
    console.log(`tap to the open ${name} on a slow phone: ${findPercentile(openings, 0.5).toFixed(0)} ms`);
  }
  await player.close();
  await closeGame();
}
