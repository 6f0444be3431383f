import type { Page } from 'playwright-core';
import { openProfile } from '../tests/browser';
import { closeGame, LAYOUTS, PATIENCE_MS, Player } from '../tests/Player';
import { startGameServer } from '../tools/gameServer';
import { buildScript } from '../tools/scripts';
import { reachMap } from './arrive';

interface Start {
  totalMs: number;
  /** Duration of each step, by the mark that ends it. */
  steps: [name: string, ms: number][];
  megabytes: number;
}

interface Surroundings {
  slowDown: number;
  network?: { latency: number; downloadThroughput: number; uploadThroughput: number };
}

const MEGABIT = 1_000_000 / 8;
const PLACES = {
  'this machine': { slowDown: 1 },
  'a slow phone': {
    slowDown: 4,
    network: { latency: 100, downloadThroughput: 10 * MEGABIT, uploadThroughput: 10 * MEGABIT },
  },
} satisfies Record<string, Surroundings>;
const ROUNDS = 7;
/** The browser is still clearing the last round's page away, which no player's start has to share the machine with. */
const SETTLE_MS = 1000;
const NAMED_STEPS = 3;
/** The browser keeps a script's compiled code from its third run on. */
const EARLIER_VISITS = 3;

/** What a start waits for, and how the page sees it. */
interface Goal {
  name: string;
  isReached: () => unknown;
}

const FIRST_LEVEL: Goal = { name: 'the level takes words', isReached: () => eyes.findLetters('tea') };
const MAP: Goal = { name: 'the map takes a tap', isReached: () => eyes.findControl('Level 80') };

/** The driver's own way to wait brings a script of its own, which a slow phone would compile in the middle of the start. */
function lookEachFrame({ name, isReached }: Goal): string {
  return `new Promise((done, fail) => {
    const giveUp = setTimeout(() => fail(new Error('In vain: ${name}')), ${PATIENCE_MS});
    (function look() {
      if (!(${isReached})()) return requestAnimationFrame(look);
      clearTimeout(giveUp);
      done(performance.mark('${name}').startTime);
    })();
  })`;
}

/** From the tap on the icon. */
async function measureStart(
  page: Page,
  url: string,
  { slowDown, network }: Surroundings,
  goal: Goal,
): Promise<Start> {
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: slowDown });
  if (network) await devtools.send('Network.emulateNetworkConditions', { offline: false, ...network });
  await page.waitForTimeout(SETTLE_MS);
  await page.goto(url);
  const totalMs = await page.evaluate<number>(lookEachFrame(goal));
  const { marks, bytes } = await page.evaluate((endMs) => {
    const files = performance.getEntriesByType('resource') as PerformanceResourceTiming[];
    return {
      marks: performance.getEntriesByType('mark').map(({ name, startTime }) => ({ name, startTime })),
      bytes: files.reduce((sum, file) => sum + (file.responseEnd <= endMs ? file.transferSize : 0), 0),
    };
  }, totalMs);
  const steps = marks.map(({ name, startTime }, index): [string, number] => [
    name,
    startTime - (marks[index - 1]?.startTime ?? 0),
  ]);
  return { totalMs, steps, megabytes: bytes / 1_000_000 };
}

/** Prints the middle one of the rounds, and gives it. */
async function report(title: string, measure: () => Promise<Start>): Promise<Start> {
  const starts: Start[] = [];
  for (let round = 0; round < ROUNDS; round++) starts.push(await measure());
  const median = starts.sort((a, b) => a.totalMs - b.totalMs)[ROUNDS >> 1]!;
  console.log(`${title}: ${median.totalMs.toFixed(0)} ms`);
  const slowest = median.steps.sort((a, b) => b[1] - a[1]).slice(0, NAMED_STEPS);
  for (const [name, ms] of slowest) console.log(`${title}, until ${name}: ${ms.toFixed(0)} ms`);
  return median;
}

/** With nothing in any cache. */
async function benchNewPlayer(place: keyof typeof PLACES): Promise<void> {
  const { megabytes } = await report(`start on ${place}`, async () => {
    const player = await Player.create({ paints: true, server: { production: true } });
    return measureStart(player.page, player.game.url, PLACES[place], FIRST_LEVEL).finally(() =>
      player.close(),
    );
  });
  console.log(`start on ${place}, loaded by then: ${megabytes.toFixed(2)} MB`);
}

/** At level 80 with all events running. The files are in the cache; each start has a new process, as the app's has. */
async function benchReturningPlayer(place: keyof typeof PLACES): Promise<void> {
  const game = await startGameServer({ production: true });
  const profile = await openProfile({
    viewport: LAYOUTS.upright,
    locale: 'en',
    hasTouch: true,
    isMobile: true,
  });
  await profile.addInitScript(await buildScript('tests/eyes.page.ts'));
  const visit = async <T>(run: (page: Page) => Promise<T>) => {
    const page = await profile.newPage();
    return run(page).finally(() => page.close());
  };
  for (let earlier = 0; earlier < EARLIER_VISITS; earlier++) {
    await visit((page) => reachMap(page, earlier ? game.url : `${game.url}?goto=all-events`));
  }
  await report(`return at level 80 on ${place}`, () =>
    visit((page) => measureStart(page, game.url, PLACES[place], MAP)),
  );
  await profile.close();
  await game.close();
}

export async function benchStart(): Promise<void> {
  await benchNewPlayer('this machine');
  await benchNewPlayer('a slow phone');
  await closeGame();
  await benchReturningPlayer('a slow phone');
}
