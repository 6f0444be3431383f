/*
 * Prints what a frame of moving sprites costs in the project's own engine and in PixiJS, what a
 * still scene costs, and how much garbage a frame makes. Each measurement opens a module page of
 * its own, calls a function which that page has put on its global object, and closes the page
 * again. The functions declared below exist only in those pages, so they can be called only inside
 * `evaluate`.
 */
import { spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { closeBrowser, openModule } from '../tests/browser';

declare const measureMoving: (count: number) => Promise<number>;
declare const warmUp: (count: number) => Promise<void>;
declare const runFrames: (frames: number) => void;
declare const measureStill: (count: number) => Promise<number>;

const SIZES = [1000, 5000, 20_000];
const STILL_NODES = 500;
/** Turn and turn about, so that a busy moment of the machine does not hit one engine alone. */
const ROUNDS = 3;

const folder = fileURLToPath(new URL('.', import.meta.url));
if (!existsSync(`${folder}node_modules/pixi.js`)) {
  spawnSync('npm', ['ci', '--no-fund', '--no-audit'], { cwd: folder, stdio: 'ignore' });
}

/**
 * `run` is sent to the page as source text, so it can use only its argument and the page's
 * globals. Errors of the page are thrown after closing, and no time is returned then.
 */
async function measure(
  page: string,
  run: (count: number) => Promise<number>,
  count: number,
): Promise<number> {
  const opened = await openModule(`bench/${page}`);
  const time = await opened.page.evaluate(run, count);
  await opened.close();
  if (opened.errors.length) throw new Error(opened.errors.join('\n'));
  return time;
}

/** Kilobytes that a frame leaves to the garbage collector. */
async function measureGarbage(sprites: number): Promise<number> {
  const frames = 300;
  const { page, close } = await openModule('bench/engine.page.ts');
  const session = await page.context().newCDPSession(page);
  await page.evaluate((count) => warmUp(count), sprites);
  // Collected before the first reading but not before the second, so that what the frames drop
  // still counts. Growth of 3,072,000 bytes over 300 frames gives 10 KB a frame.
  await session.send('HeapProfiler.collectGarbage');
  const before = await session.send('Runtime.getHeapUsage');
  await page.evaluate((count) => runFrames(count), frames);
  const after = await session.send('Runtime.getHeapUsage');
  await close();
  return (after.usedSize - before.usedSize) / 1024 / frames;
}

/**
 * Sorts the given array in place; of three rounds it takes index 1.
 */
const median = (times: number[]) => times.sort((a, b) => a - b)[times.length >> 1]!;

export async function benchSprites(): Promise<void> {
  for (const size of SIZES) {
    const own: number[] = [];
    const other: number[] = [];
    for (let round = 0; round < ROUNDS; round++) {
      own.push(await measure('engine.page.ts', (count) => measureMoving(count), size));
      other.push(await measure('pixi.page.js', (count) => measureMoving(count), size));
    }
    console.log(`frame with ${size} moving sprites: ${median(own).toFixed(3)} ms`);
    console.log(`frame with ${size} moving sprites, PixiJS 8: ${median(other).toFixed(3)} ms`);
  }
  const still = await measure('engine.page.ts', (count) => measureStill(count), STILL_NODES);
  console.log(`frame of a still scene with ${STILL_NODES} nodes: ${still.toFixed(4)} ms`);
  const garbage = await measureGarbage(SIZES[0]!);
  console.log(`garbage of a frame with ${SIZES[0]} moving sprites: ${garbage.toFixed(1)} KB`);
  await closeBrowser();
}
