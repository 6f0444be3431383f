import { spawnSync } from 'node:child_process';
import { mkdirSync, readFileSync } from 'node:fs';
import { checkContent } from './checker';
import { checkLayers } from './checkLayers';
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
await check('format and lint', () =>
  run('@biomejs/biome/bin/biome', 'check', '--diagnostic-level=warn', '--error-on-warnings'),
);
await check('imports keep to their rooms', checkLayers);
await check('the content has all that the game names', checkContent);

const report = `${cache}tests.json`;
const filters = process.argv.slice(2);
run(
  'vitest/vitest.mjs',
  'run',
  '--reporter=default',
  '--reporter=json',
  `--outputFile.json=${report}`,
  ...filters,
);
const results = JSON.parse(readFileSync(report, 'utf8')) as {
  numPassedTests: number;
  numFailedTests: number;
  testResults: { status: string; assertionResults: unknown[] }[];
};
// A file that does not even load has no tests to fail.
const broken = results.testResults.filter(
  (file) => file.status === 'failed' && !file.assertionResults.length,
).length;
passed += results.numPassedTests;
failed += results.numFailedTests + broken;

console.log(`${passed} passed, ${failed} failed`);
process.exitCode = failed ? 1 : 0;
