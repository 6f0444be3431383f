import { spawn, spawnSync } from 'node:child_process';
import { once } from 'node:events';
import { existsSync, mkdirSync, readFileSync, rmSync } from 'node:fs';
import { text } from 'node:stream/consumers';
import { checkContent } from './checker';
import { checkHooks } from './checkHooks';
import { checkLayers } from './checkLayers';
import { checkStyle } from './checkStyle';
import { ensureChromium } from './chromium';
import { packContent } from './packer';
import { cache, root } from './paths';

/**
 * Everything, from types to the game in a real browser. The last line counts it. `npm test -- Name` runs the tests
 * with that name in their path and nothing else: each project of the runner prepares what its tests need.
 */
const wanted = process.argv.slice(2);
if (wanted.length) process.exit(run('vitest/vitest.mjs', 'run', ...wanted) ? 0 : 1);

let passed = 0;
let failed = 0;

async function check(
  name: string,
  run: () => string[] | boolean | Promise<string[] | boolean>,
): Promise<void> {
  const started = Date.now();
  let faults: string[] | boolean;
  try {
    faults = await run();
  } catch (error) {
    faults = [String((error as Error).stack ?? error)];
  }
  const isFine = Array.isArray(faults) ? !faults.length : faults;
  if (isFine) passed++;
  else failed++;
  console.log(`${isFine ? '✓' : '✗'} ${name} (${((Date.now() - started) / 1000).toFixed(1)} s)`);
  if (Array.isArray(faults)) for (const fault of faults) console.log(`  ${fault}`);
}

function run(command: string, ...args: string[]): boolean {
  return (
    spawnSync(process.execPath, [`${root}node_modules/${command}`, ...args], { cwd: root, stdio: 'inherit' })
      .status === 0
  );
}

/** Gives what it prints when it fails. */
async function listFaults(command: string, ...args: string[]): Promise<string[]> {
  const tool = spawn(process.execPath, [`${root}node_modules/${command}`, ...args], { cwd: root });
  const [output, errors, [status]] = await Promise.all([
    text(tool.stdout),
    text(tool.stderr),
    once(tool, 'close'),
  ]);
  return status === 0 ? [] : [`${output}${errors}`.trim() || `${command} ended with ${status}`];
}

mkdirSync(cache, { recursive: true });
await check('a browser is there', () => {
  process.env.CHROMIUM = ensureChromium();
  return true;
});

/** Side by side: most keep one core busy. Those that need no process of their own wait until the others have begun. */
async function checkSources(): Promise<void> {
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

await checkSources();

interface Report {
  numPassedTests: number;
  numFailedTests: number;
}

const reportFile = `${cache}tests.${process.pid}.json`;
rmSync(reportFile, { force: true });
const hasRunnerPassed = run(
  'vitest/vitest.mjs',
  'run',
  '--reporter=default',
  '--reporter=tools/secondTries.ts',
  '--reporter=json',
  `--outputFile.json=${reportFile}`,
);
const report = existsSync(reportFile) ? (JSON.parse(readFileSync(reportFile, 'utf8')) as Report) : undefined;
rmSync(reportFile, { force: true });
passed += report?.numPassedTests ?? 0;
failed += report?.numFailedTests ?? 0;
// No test fails for an error outside its assertions, for a file that does not load, or when the runner dies.
if (!report || (!hasRunnerPassed && !report.numFailedTests)) {
  console.log('✗ the test runner failed: see its errors above');
  failed++;
}

console.log(`${passed} passed, ${failed} failed`);
process.exitCode = failed ? 1 : 0;
