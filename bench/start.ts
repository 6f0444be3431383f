import { closeGame, PATIENCE_MS, Player } from '../tests/Player';

interface Start {
  totalMs: number;
  /** Of each step, by the mark that ends it. */
  steps: [name: string, ms: number][];
  megabytes: number;
}

interface Surroundings {
  slowDown: number;
  network?: { latency: number; downloadThroughput: number; uploadThroughput: number };
}

const MEGABIT = 1_000_000 / 8;
const PLACES: Record<string, Surroundings> = {
  'this machine': { slowDown: 1 },
  'a slow phone': {
    slowDown: 4,
    network: { latency: 100, downloadThroughput: 10 * MEGABIT, uploadThroughput: 10 * MEGABIT },
  },
};
const ROUNDS = 7;
/** The browser is still clearing the last round's page away, which no player's start has to share the machine with. */
const SETTLE_MS = 1000;
const NAMED_STEPS = 3;

/** From the tap on the icon to a first level that takes words, with nothing in any cache. */
async function measureStart({ slowDown, network }: Surroundings): Promise<Start> {
  const player = await Player.create({ paints: true, server: { production: true } });
  const { page } = player;
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: slowDown });
  if (network) await devtools.send('Network.emulateNetworkConditions', { offline: false, ...network });
  await page.waitForTimeout(SETTLE_MS);
  await player.opens();
  const marks = await page.waitForFunction(
    () => {
      if (!eyes.findLetters('tea')) return undefined;
      performance.mark('the level takes words');
      const bytes = performance.getEntriesByType('resource') as PerformanceResourceTiming[];
      return {
        marks: performance.getEntriesByType('mark').map(({ name, startTime }) => ({ name, startTime })),
        bytes: bytes.reduce((sum, { transferSize }) => sum + transferSize, 0),
      };
    },
    null,
    { timeout: PATIENCE_MS },
  );
  const { marks: list, bytes } = (await marks.jsonValue())!;
  await player.close();
  let last = 0;
  const steps = list.map(({ name, startTime }): [string, number] => {
    const step: [string, number] = [name, startTime - last];
    last = startTime;
    return step;
  });
  return { totalMs: last, steps, megabytes: bytes / 1_000_000 };
}

export async function benchStart(): Promise<void> {
  for (const [place, surroundings] of Object.entries(PLACES)) {
    const starts: Start[] = [];
    for (let round = 0; round < ROUNDS; round++) starts.push(await measureStart(surroundings));
    const { totalMs, steps, megabytes } = starts.sort((a, b) => a.totalMs - b.totalMs)[ROUNDS >> 1]!;
    console.log(`start on ${place}: ${totalMs.toFixed(0)} ms`);
    const slowest = steps.sort((a, b) => b[1] - a[1]).slice(0, NAMED_STEPS);
    for (const [name, ms] of slowest) console.log(`start on ${place}, until ${name}: ${ms.toFixed(0)} ms`);
    console.log(`start on ${place}, loaded by then: ${megabytes.toFixed(2)} MB`);
  }
  await closeGame();
}
