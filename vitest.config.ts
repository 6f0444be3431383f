import { defineConfig } from 'vitest/config';

export default defineConfig({
  test: {
    include: ['**/*.test.ts'],
    exclude: ['**/node_modules/**', 'dist/**', '.cache/**'],
    testTimeout: 60_000,
    hookTimeout: 60_000,
    // One browser and one game a worker: more of them than cores would only measure the queue.
    maxWorkers: 6,
  },
});
