import { closeGame, Player } from '../tests/Player';
import { reachMap } from './arrive';
import { findPercentile, traceFrames } from './frames';

const FRAME_MS = 1000 / 60;
/** Icons blink and wave now and then. */
const LOOKS_AT_REST = 20;
const BETWEEN_LOOKS_MS = 250;

/** Runs in the page. */
function turnPage(): Promise<void> {
  const map = vandrel.Scenes.GetSceneComponent(vandrel.HoseSceneComponent)!;
  return new Promise((done) => map.gotoNextStage(done, map.pagingScroll.getCurrentPosition() + 1));
}

/** What a frame costs while the map turns to its next page, and how the fullest map is drawn. */
export async function benchMap(): Promise<void> {
  const player = await Player.create({ level: 40, paints: true, server: { production: true } });
  const { page } = player;
  await player.opens();
  await player.isFree();
  const median = findPercentile(await traceFrames(page, () => page.evaluate(turnPage)), 0.5);
  console.log(
    `turn of the map on a slow phone, median frame: ${median.toFixed(1)} ms of ${FRAME_MS.toFixed(1)}`,
  );
  await reachMap(page, `${player.game.url}?goto=all-events`);
  let drawCalls = 0;
  for (let look = 0; look < LOOKS_AT_REST; look++) {
    await page.waitForTimeout(BETWEEN_LOOKS_MS);
    drawCalls = Math.max(drawCalls, await page.evaluate(() => eyes.countDrawCalls()));
  }
  console.log(`map at rest with all events running: ${drawCalls} draw calls`);
  await player.close();
  await closeGame();
}
