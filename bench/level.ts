/*
 * Plays one late level with swipes in a slowed-down browser and prints how long the script of its
 * drag frames takes, and how many draw calls the resting level needs. `measureLevel` brings a
 * player to the level, lets `timeDragFrames` wrap the main loop inside the page, swipes the words
 * and reads the times back from the page's global `dragFrames`. `report` turns them into printed
 * lines.
 */
import type { Spot } from '../tests/eyes.page';
import { goesTo } from '../tests/goesTo';
import { closeGame, LAYOUTS, Player } from '../tests/Player';
import { NO_ADS, reachMap } from './arrive';
import { findPercentile, slowDown } from './frames';

/** Milliseconds of script of each frame under a finger, with the touches that came before it. */
declare const dragFrames: number[];

type Layout = keyof typeof LAYOUTS;

/** A late one: a large board and a full wheel. */
const LEVEL = 1003;
const BUDGET_MS = 8;
const COMES_TO_REST_MS = 3000;
const FRAMES_BETWEEN_LETTERS = 8;

/** Runs in the page. A touch counts from the first listener that hears of it to the last. */
function timeDragFrames(): void {
  const { director } = engineLibrary;
  const mainLoop = director.mainLoop.bind(director);
  const times: number[] = [];
  let isDown = false;
  let touchStart = 0;
  let touchesMs = 0;
  for (const type of ['pointerdown', 'pointermove']) {
    // Capturing on the window comes before the listeners further down, so the clock starts here;
    // the bubbling listener below comes after them and stops it.
    addEventListener(
      type,
      (event) => {
        isDown ||= event.type === 'pointerdown';
        touchStart = performance.now();
      },
      true,
    );
    addEventListener(type, () => {
      touchesMs += performance.now() - touchStart;
    });
  }
  addEventListener('pointerup', () => {
    isDown = false;
  });
  // Touches since the last frame are added to this one: two moves of 1 ms and a loop of 5 ms give
  // 7. The sum is cleared even when no finger is down, so nothing carries over into the next drag.
  director.mainLoop = (dtSeconds) => {
    const started = performance.now();
    mainLoop(dtSeconds);
    if (isDown) times.push(performance.now() - started + touchesMs);
    touchesMs = 0;
  };
  Object.assign(globalThis, { dragFrames: times });
}

/** Solves a level. Each word begins as soon as the wheel takes it, while the last one is still in the air. */
async function measureLevel(
  layout: Layout,
  hasRaces: boolean,
): Promise<{ times: number[]; drawCalls: number }> {
  const player = await Player.create({ layout, level: LEVEL, paints: true, server: { production: true } });
  const { page } = player;
  if (hasRaces) await reachMap(page, `${player.game.url}?goto=both-races&level=${LEVEL}&${NO_ADS}`);
  else await player.opens();
  await goesTo(player, LEVEL);
  await player.isFree();
  const words = await player.waitFor('waits for the wheel', () => eyes.listNextWords(), null);
  // Slowed only now, so that loading runs at full speed. The page's own clock measures the slowed
  // script, so these times need no factor, unlike those of `traceFrames`.
  await slowDown(page);
  await page.evaluate(timeDragFrames);
  let drawCalls = 0;
  for (const word of words) {
    // The last word would finish the level, so the pause and the count of draw calls come before
    // it is swiped.
    if (word === words.at(-1)) {
      await page.waitForTimeout(COMES_TO_REST_MS);
      drawCalls = await page.evaluate(() => eyes.countDrawCalls());
    }
    const find = (letters: string) => eyes.findLetters(letters);
    const spots: Spot[] = await player.waitFor(`joins "${word}"`, find, word);
    await player.swipes(spots, FRAMES_BETWEEN_LETTERS);
  }
  const times = await page.evaluate(() => dragFrames);
  await player.close();
  return { times, drawCalls };
}

async function report(layout: Layout, hasRaces: boolean): Promise<void> {
  const { times, drawCalls } = await measureLevel(layout, hasRaces);
  const at = (share: number) => findPercentile(times, share).toFixed(1);
  // Strictly under the budget: 190 of 200 frames below 8 ms print as 95.0 %.
  const inBudget = (100 * times.filter((ms) => ms < BUDGET_MS).length) / times.length;
  const setting = hasRaces ? `${layout} with both races` : layout;
  const drag = `drag on a slow phone, ${setting}`;
  console.log(`${drag}, frames under ${BUDGET_MS} ms: ${inBudget.toFixed(1)} % of ${times.length}`);
  console.log(`${drag}, median frame: ${at(0.5)} ms`);
  console.log(`${drag}, 95th percentile: ${at(0.95)} ms`);
  console.log(`level at rest before its last word, ${setting}: ${drawCalls} draw calls`);
}

export async function benchLevel(): Promise<void> {
  for (const layout of Object.keys(LAYOUTS) as Layout[]) await report(layout, false);
  await report('upright', true);
  await closeGame();
}
