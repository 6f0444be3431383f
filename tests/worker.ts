import type { Environment } from 'vitest/runtime';

/** What the runner's worker has around all its files of browser tests: a browser takes as long to start as the game. */
const worker: Environment = {
  name: 'browser',
  viteEnvironment: 'ssr',
  setup() {
    const kept: typeof globalThis.keptBrowser = {};
    globalThis.keptBrowser = kept;
    return { teardown: async () => (await kept.opened)?.close() };
  },
};

export default worker;
