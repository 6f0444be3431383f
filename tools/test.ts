import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync, rmSync } from 'node:fs';
import { check, checkSources, tally, tellTally } from './checkSources';
import { ensureChromium } from './chromium';
import { cache, root } from './paths';

/**
 * Everything, from types to the game in a real browser. The last line counts it. `npm test -- Name` runs the tests
 * with that name in their path and nothing else: each project of the runner prepares what its tests need.
 */
const wanted = process.argv.slice(2);
if (wanted.length) process.exit(runTests(...wanted) ? 0 : 1);

function runTests(...options: string[]): boolean {
  const runner = [`${root}node_modules/vitest/vitest.mjs`, 'run', ...options];
  return spawnSync(process.execPath, runner, { cwd: root, stdio: 'inherit' }).status === 0;
}

await check('a browser is there', () => {
  process.env.CHROMIUM = ensureChromium();
  return true;
});
await checkSources();

interface Report {
  numPassedTests: number;
  numFailedTests: number;
}

const reportFile = `${cache}tests.${process.pid}.json`;
rmSync(reportFile, { force: true });
const hasRunnerPassed = runTests(
  // A dot for each test, and what the game says for those that fail.
  '--reporter=dot',
  '--silent=passed-only',
  '--reporter=tools/secondTries.ts',
  '--reporter=json',
  `--outputFile.json=${reportFile}`,
);
const report = existsSync(reportFile) ? (JSON.parse(readFileSync(reportFile, 'utf8')) as Report) : undefined;
rmSync(reportFile, { force: true });
tally.passed += report?.numPassedTests ?? 0;
tally.failed += report?.numFailedTests ?? 0;
// No test fails for an error outside its assertions, for a file that does not load, or when the runner dies.
if (!report || (!hasRunnerPassed && !report.numFailedTests)) {
  console.log('✗ the test runner failed: see its errors above');
  tally.failed++;
}
tellTally();
