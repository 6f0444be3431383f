import { afterEach, expect, test, vi } from 'vitest';
import { WebViewConsole } from './WebViewConsole';

afterEach(() => vi.unstubAllGlobals());

test('the host gets each line of the console, but none that holds a part of the page', () => {
  class Node {}
  const calls: unknown[] = [];
  vi.stubGlobal('Node', Node);
  vi.stubGlobal('console', {});
  vi.stubGlobal('connector', { platform: { callNative: (...call: unknown[]) => calls.push(call) } });
  WebViewConsole.init();
  console.warn('slow', 3, 'frames');
  console.log('touched', new Node());
  expect(calls).toEqual([['ConsolePlugin.warn', { message: 'slow', params: [3, 'frames'] }]]);
});
