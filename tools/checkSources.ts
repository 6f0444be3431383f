/*
 * Runs the checks of the sources side by side, prints the outcome of each as it ends and counts it
 * in a shared tally. A check that throws counts as failed and does not stop the others. tellTally
 * belongs after checkSources has finished, since it turns the counts into the last line and the
 * exit code.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdirSync } from 'node:fs';
import { text } from 'node:stream/consumers';
import { checkContent } from './checker';
import { checkHooks } from './checkHooks';
import { checkLayers } from './checkLayers';
import { checkStyle } from './checkStyle';
import { packContent } from './packer';
import { cache, root } from './paths';

/**
 * Lives as long as the module and is not reset, so repeated runs in one process add up.
 */
export const tally = { passed: 0, failed: 0 };

/** Runs one, and tells at once how it went. */
export async function check(
  name: string,
  run: () => string[] | boolean | Promise<string[] | boolean>,
): Promise<void> {
  const started = Date.now();
  let faults: string[] | boolean;
  // A thrown error becomes a fault like others, so this promise does not reject and the
  // Promise.all in checkSources waits for every check.
  try {
    faults = await run();
  } catch (error) {
    faults = [String((error as Error).stack ?? error)];
  }
  // An empty list means passed, while a boolean speaks for itself.
  const isFine = Array.isArray(faults) ? !faults.length : faults;
  if (isFine) tally.passed++;
  else tally.failed++;
  console.log(`${isFine ? '✓' : '✗'} ${name} (${((Date.now() - started) / 1000).toFixed(1)} s)`);
  if (Array.isArray(faults)) for (const fault of faults) console.log(`  ${fault}`);
}

/** Gives what it prints when it fails. */
async function listFaults(command: string, ...args: string[]): Promise<string[]> {
  const tool = spawn(process.execPath, [`${root}node_modules/${command}`, ...args], { cwd: root });
  // Both streams are read while the tool runs, for a full pipe would make it wait forever. The
  // status is null when a signal ended the tool, which counts as a failure.
  const [output, errors, [status]] = await Promise.all([
    text(tool.stdout),
    text(tool.stderr),
    once(tool, 'close'),
  ]);
  return status === 0 ? [] : [`${output}${errors}`.trim() || `${command} ended with ${status}`];
}

/** Side by side: most keep one core busy. Those that need no process of their own wait until the others have begun. */
export async function checkSources(): Promise<void> {
  mkdirSync(cache, { recursive: true });
  // Only an error thrown while packing fails this one. The check of the content waits for it, and
  // runs even if it failed.
  const packed = check('the content packs', async () => {
    await packContent();
    return true;
  });
  await Promise.all([
    check('types', () => listFaults('typescript/bin/tsc', '--noEmit')),
    check('what ships runs on older web views', () =>
      listFaults('typescript/bin/tsc', '-p', 'tsconfig.shipped.json'),
    ),
    check('format and lint', () =>
      listFaults('@biomejs/biome/bin/biome', 'check', '--diagnostic-level=warn', '--error-on-warnings'),
    ),
    check("the page's style suits older web views", checkStyle),
    check('imports keep to their rooms', checkLayers),
    check('every hook of a component is called', checkHooks),
    packed.then(() => check('the content has all that the game names', checkContent)),
  ]);
}

/** The last line, which CI reads. */
export function tellTally(): void {
  console.log(`${tally.passed} passed, ${tally.failed} failed`);
  // Setting the code instead of calling process.exit lets Node write pending output before it
  // ends.
  process.exitCode = tally.failed ? 1 : 0;
}
