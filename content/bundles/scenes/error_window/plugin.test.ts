/*
 * Replaces getDebugInfo() with a fixed report, so the undefined args are not resolved, and expects
 * getLogText() to return just the five error lines, without console output before or the stack
 * after.
 */
import { expect, test, vi } from 'vitest';
import { ErrorWindowPropertySource } from './plugin';

const error = ['Message: no board', 'URL: game.js', 'Line: 3', 'Column: 5', 'Error: no board'];

test.each([
  ['after the console of the app', ['Console: started', 'loaded', 'playing', ...error, 'at draw']],
  ['at once', [...error, 'at draw']],
])("a tester's window shows the error that comes %s", (_, lines) => {
  const source = new ErrorWindowPropertySource({ args: undefined });
  vi.spyOn(source, 'getDebugInfo').mockReturnValue(lines.join('\n'));
  expect(source.getLogText()).toBe(error.join('\n'));
});
