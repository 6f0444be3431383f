/*
 * Runs the benchmarks named on the command line one after another, or the whole table in its order
 * when none is named. An unknown name stops the run before anything is prepared or measured.
 */
import { benchLevel } from '../bench/level';
import { benchMap } from '../bench/map';
import { benchMemory } from '../bench/memory';
import { benchSprites } from '../bench/sprites';
import { benchStart } from '../bench/start';
import { benchWindows } from '../bench/windows';
import { prepareForMeasuring } from '../tests/browser';

const BENCHMARKS: Record<string, () => Promise<void>> = {
  start: benchStart,
  level: benchLevel,
  map: benchMap,
  windows: benchWindows,
  memory: benchMemory,
  sprites: benchSprites,
};

/** Prints `name: number unit` lines: all benchmarks, or those that are named. */
const named = process.argv.slice(2);
const unknown = named.filter((name) => !BENCHMARKS[name]);
if (unknown.length)
  throw new Error(`No benchmark "${unknown}". Known: ${Object.keys(BENCHMARKS).join(', ')}`);
prepareForMeasuring();
for (const name of named.length ? named : Object.keys(BENCHMARKS)) await BENCHMARKS[name]!();
// Ends the process even if a benchmark has left a handle open that would keep Node running.
process.exit(0);
