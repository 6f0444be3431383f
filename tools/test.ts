import { spawnSync } from 'node:child_process';
import { existsSync, mkdirSync, readFileSync, rmSync } from 'node:fs';
import { checkContent } from './checker';
import { checkHooks } from './checkHooks';
import { checkLayers } from './checkLayers';
import { checkStyle } from './checkStyle';
import { ensureChromium } from './chromium';
import { packContent } from './packer';
import { cache, root } from './paths';

/** Everything, from types to the game in a real browser. The last line counts it. */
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

mkdirSync(cache, { recursive: true });
await check('a browser is there', () => {
  process.env.CHROMIUM = ensureChromium();
  return true;
});
await check('the content packs', async () => {
  await packContent();
  return true;
});
await check('types', () => run('typescript/bin/tsc', '--noEmit'));
await check('what ships runs on older web views', () =>
  run('typescript/bin/tsc', '-p', 'tsconfig.shipped.json'),
);
await check("the page's style does too", checkStyle);
await check('format and lint', () =>
  run('@biomejs/biome/bin/biome', 'check', '--diagnostic-level=warn', '--error-on-warnings'),
);
await check('imports keep to their rooms', checkLayers);
await check('every hook of a component is called', checkHooks);
await check('the content has all that the game names', checkContent);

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
  ...process.argv.slice(2),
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
