import { closeGame, Player } from '../tests/Player';

const SLOW_DOWN = 4;
const FRAME_MS = 1000 / 60;

interface TraceEvent {
  name: string;
  /** Microseconds that the thread itself has worked, however busy the machine is. */
  tdur?: number;
}

/** Runs in the page. */
function turnPage(): Promise<void> {
  const map = vandrel.Scenes.GetSceneComponent(vandrel.HoseSceneComponent)!;
  return new Promise((done) => map.gotoNextStage(done, map.pagingScroll.getCurrentPosition() + 1));
}

/** What a frame costs while the map turns to its next page. */
export async function benchMap(): Promise<void> {
  const player = await Player.create({ level: 40, paints: true, server: { production: true } });
  const { page } = player;
  await player.opens();
  await player.isFree();
  const browser = page.context().browser()!;
  await browser.startTracing(page, { categories: ['devtools.timeline'] });
  await page.evaluate(turnPage);
  const { traceEvents } = JSON.parse(String(await browser.stopTracing())) as { traceEvents: TraceEvent[] };
  const frames = traceEvents.filter(({ name }) => name === 'FireAnimationFrame');
  const times = frames.map(({ tdur = 0 }) => (SLOW_DOWN * tdur) / 1000).sort((a, b) => a - b);
  const median = times[times.length >> 1]!;
  console.log(
    `turn of the map on a slow phone, median frame: ${median.toFixed(1)} ms of ${FRAME_MS.toFixed(1)}`,
  );
  await player.close();
  await closeGame();
}
