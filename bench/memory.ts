import type { CDPSession } from 'playwright-core';
import { buildScreens, listWindowFiles } from '../game/scenes/testing/openScreens';
import { closeGame, Player } from '../tests/Player';
import { buildScript } from '../tools/scripts';
import { NO_ADS } from './arrive';
import type {} from './sitting.page';

/** Levels after which every window is opened, and the memory is looked at. */
const STOPS = [20, 110, 200];
const SEED = 1;

interface HeapSnapshot {
  snapshot: { meta: { node_fields: string[]; node_types: [string[]] } };
  /** The fields of one node after another; its type is the first. */
  nodes: number[];
}

/** What the browser keeps for itself, and compiles for hours as more and more functions have run often. */
const BROWSERS_OWN = ['code', 'native', 'hidden', 'object shape'];

async function measureDataBytes(devtools: CDPSession): Promise<number> {
  const chunks: string[] = [];
  devtools.on('HeapProfiler.addHeapSnapshotChunk', ({ chunk }) => chunks.push(chunk));
  await devtools.send('HeapProfiler.takeHeapSnapshot');
  const { snapshot, nodes } = JSON.parse(chunks.join('')) as HeapSnapshot;
  const { node_fields: fields, node_types: types } = snapshot.meta;
  const sizeField = fields.indexOf('self_size');
  let bytes = 0;
  for (let at = 0; at < nodes.length; at += fields.length) {
    if (!BROWSERS_OWN.includes(types[0][nodes[at]!]!)) bytes += nodes[at + sizeField]!;
  }
  return bytes;
}

async function report({ page }: Player, title: string): Promise<void> {
  const devtools = await page.context().newCDPSession(page);
  await page.evaluate(() => {
    // The notes of the local phone and of the tools are no part of the game.
    phone.calls.splice(0);
    phone.controls.clearJournals();
    screens.log.length = 0;
    // Few frames are drawn, and the last one still holds its nodes.
    testFrames.rehearse();
  });
  await devtools.send('HeapProfiler.collectGarbage');
  const { usedSize } = await devtools.send('Runtime.getHeapUsage');
  const sizes = await page.evaluate(() => sitting.listTextureBytes());
  const bytes = sizes.reduce((sum, size) => sum + size, 0);
  console.log(`${title}, heap: ${(usedSize / 1e6).toFixed(1)} MB`);
  console.log(
    `${title}, heap without compiled code: ${((await measureDataBytes(devtools)) / 1e6).toFixed(2)} MB`,
  );
  console.log(`${title}, textures: ${(bytes / 1e6).toFixed(1)} MB in ${sizes.length}`);
}

/** What a long sitting leaves in memory, from level 80 on with all events running. */
export async function benchMemory(): Promise<void> {
  const player = await Player.create({ isBlind: true, server: { production: true } });
  const { page, game } = player;
  const script = await buildScript('bench/sitting.page.ts');
  await page.addInitScript(`${script}\npageTime.install(${SEED}, ${Date.now()});`);
  await page.goto(`${game.url}?goto=all-events&${NO_ADS}`);
  await page.evaluate(() => sitting.play(0));
  await page.evaluate(await buildScreens());
  const { elsewhere } = listWindowFiles();
  for (const [index, stop] of STOPS.entries()) {
    await page.evaluate((levels) => sitting.play(levels), stop - (STOPS[index - 1] ?? 0));
    await page.evaluate((names) => sitting.openEveryWindow(names), elsewhere);
    await report(player, `after ${stop} levels and every window`);
  }
  await player.close();
  await closeGame();
}
