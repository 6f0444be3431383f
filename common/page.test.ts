/*
 * Runs `loadSdk` against a made-up `document` and a fake clock to count its attempts and its
 * answers.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { loadSdk } from './page';

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('a script that never loads is tried three times', () => {
  vi.useFakeTimers();
  const scripts: { onerror?: () => void }[] = [];
  vi.stubGlobal('document', {
    createElement: () => ({ setAttribute() {}, remove() {} }),
    body: { appendChild: (script: object) => scripts.push(script) },
  });
  const heard: string[] = [];
  loadSdk('https://other/kit.js', { onSuccess: () => heard.push('yes'), onFailure: () => heard.push('no') });
  scripts[0]!.onerror!();
  // The second and third scripts stay silent for 30 seconds each, so failure is due at 60,000 ms;
  // one millisecond earlier nothing may be heard.
  vi.advanceTimersByTime(59_999);
  expect(heard).toEqual([]);
  vi.advanceTimersByTime(60_000);
  expect(heard).toEqual(['no']);
  expect(scripts).toHaveLength(3);
});
