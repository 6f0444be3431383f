import { readFileSync } from 'node:fs';
import { availableParallelism } from 'node:os';
import { defineConfig } from 'vitest/config';
import { BaseSequencer, type TestSpecification } from 'vitest/node';

const BROWSER_TESTS = '**/*.browser.test.ts';
const exclude = ['**/node_modules/**', 'dist/**', '.cache/**'];
/** They only end what hangs: a busy machine takes ten times as long as a quiet one. */
const timeouts = {
  testTimeout: 240_000,
  hookTimeout: 240_000,
  expect: { poll: { timeout: 60_000 } },
};

const STARTS_THE_GAME = /\b(play|openScreens|testEveryWindow)\(/;

/**
 * A long file that begins last keeps one worker busy while the others idle. The runner orders by the times of its last
 * run; where it has none it goes by size, and the files that start the whole game are short to read and long to run.
 * All browser tests come first: a worker keeps its browser until a file of the other project is next.
 */
class LongestFirst extends BaseSequencer {
  override async sort(files: TestSpecification[]): Promise<TestSpecification[]> {
    const sorted = await super.sort(files);
    const inBrowser = sorted.filter(({ project }) => project.name === 'browser');
    const long = inBrowser.filter(({ moduleId }) => STARTS_THE_GAME.test(readFileSync(moduleId, 'utf8')));
    return [...new Set([...long, ...inBrowser, ...sorted])];
  }
}

export default defineConfig({
  test: {
    // One browser and one game a worker: more of them than cores would only measure the queue.
    maxWorkers: Math.min(availableParallelism(), 8),
    sequence: { sequencer: LongestFirst },
    // Half of a single test's time would go into compiling the game anew.
    experimental: { fsModuleCache: true, fsModuleCachePath: '.cache/tests' },
    projects: [
      {
        test: { ...timeouts, name: 'unit', include: ['**/*.test.ts'], exclude: [...exclude, BROWSER_TESTS] },
      },
      {
        test: {
          ...timeouts,
          name: 'browser',
          include: [BROWSER_TESTS],
          exclude,
          globalSetup: 'tests/build.ts',
          // What these tests try lives in their pages, so their files can share a worker with its modules and browser.
          isolate: false,
          environment: './tests/worker.ts',
          setupFiles: 'tests/closing.ts',
          // A real browser on a crowded machine can miss a moment. `tools/secondTries.ts` names each test that needed it.
          retry: 1,
        },
      },
    ],
  },
});
