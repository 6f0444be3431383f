import { afterEach, expect, test, vi } from 'vitest';
import { SOURCES } from '../../connector/core/constants';
import { initServiceWorker } from './portals';

afterEach(() => vi.unstubAllGlobals());

const pages: [source: string, pathname: string, script: string | undefined][] = [
  [SOURCES.VK, '/quillery/index.html', 'http://game/quillery/serviceworker.js'],
  [SOURCES.MSSTART, '/quillery/msstart/', 'http://game/quillery/serviceworker.js'],
  [SOURCES.MSSTART, '/quillery-msstart/', 'http://game/quillery-msstart/serviceworker.js'],
  [SOURCES.VK, '/', undefined],
  [SOURCES.ANDROID, '/quillery/index.html', undefined],
];

test.each(pages)('on %s the page %s registers %s', (source, pathname, script) => {
  const register = vi.fn(async () => {});
  vi.stubGlobal('connector', { ...SOURCES, info: { source } });
  vi.stubGlobal('location', { origin: 'http://game', pathname });
  vi.stubGlobal('navigator', { serviceWorker: { register } });
  initServiceWorker();
  expect(register.mock.calls).toEqual(script ? [[script]] : []);
});
