import { parseCLI, startVitest } from 'vitest/node';
import { root } from './paths';

/**
 * `npm run soak`, or `npm run soak -- sync` for the files with "sync" in their path, and `-t` for the names of tests. Hours
 * of play, for a quiet machine.
 */
const { filter, options } = parseCLI(['vitest', ...process.argv.slice(2)]);
const vitest = await startVitest('test', filter, {
  ...options,
  root,
  config: false,
  run: true,
  maxWorkers: 6,
  reporters: ['verbose'],
  hideSkippedTests: true,
  include: ['**/*.soak.ts'],
  setupFiles: 'tests/closing.ts',
  testTimeout: 60 * 60_000,
  hookTimeout: 60_000,
});
await vitest.close();
