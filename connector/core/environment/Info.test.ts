/*
 * Checks how the page's address, the configuration and the browser decide the source, the device
 * flags, the language, the price country and the store page. The tests are tables whose rows pair
 * inputs with the expected outcome. Where detection reads the browser, openPage first fakes its
 * globals and refills the shared connector; the country and store page tables hand their inputs
 * straight to the code under test.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { connector } from '../connector';
import type { ConnectorConfig } from '../start/ConnectorConfig';
import { CountryManager } from './CountryManager';
import { guessPlatformURL } from './guessPlatformURL';
import { Info } from './Info';

afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

/**
 * The parent gets the same address as the page, as in a page without a frame, so a mark is found
 * in both places. Info is emptied because all tests share one connector, and a source left by an
 * earlier row would leak into the next.
 */
function openPage(
  href: string,
  config: Partial<ConnectorConfig> = {},
  browser: Partial<Navigator> = {},
): void {
  const location = new URL(href);
  vi.stubGlobal('location', location);
  vi.stubGlobal('window', { parent: { location } });
  vi.stubGlobal('navigator', { userAgent: 'Desktop', language: 'en-US', ...browser });
  Object.assign(connector, { config, info: {} });
}

/**
 * The rows follow the order of detection. With vk_platform=mobile_ok and source=ios together the
 * answer is ok, since vk_platform is read first and ends in _ok.
 */
const sources: [name: string, href: string, config: Partial<ConnectorConfig>, source: string][] = [
  ['the page says it', 'https://game/?source=ios', { source: 'android' }, 'android'],
  ['a portal without its own kit', 'https://game/', { source: 'msstart' }, 'pwa'],
  ['a portal with it', 'https://game/?msstart_sdk_init', { source: 'msstart' }, 'msstart'],
  ['one network inside another', 'https://game/?vk_platform=mobile_ok&source=ios', {}, 'ok'],
  ['the address names it', 'https://game/?source=ios', {}, 'ios'],
  ['the address names nonsense', 'https://game/?source=moon', {}, 'vandrel'],
  ['the portal for Russia', 'https://game/page-ru.html', {}, 'ombrisk'],
  ['nothing at all', 'https://game/', {}, 'vandrel'],
];

test.each(sources)('finds the source: %s', (_name, href, config, source) => {
  openPage(href, config);
  expect(Info._detectSource()).toBe(source);
});

// The faked user agent is a desktop one, so mobile depends on the source alone: microsoft is
// native without being mobile.
test.each([
  ['android', true, true],
  ['vandrel', false, false],
  ['microsoft', false, true],
])('on %s mobile is %s and native is %s', (source, isMobile, isNative) => {
  openPage('https://game/', { source });
  Info.initialize();
  expect(connector.info).toMatchObject({ source, isMobile, isNative });
});

test.each([
  ['pt-BR', 'pt'],
  ['de_DE', 'de'],
  ['du-NL', 'nl'],
  ['', 'en'],
])('the browser\'s language "%s" is "%s"', (language, short) => {
  openPage('https://game/', {}, { language });
  expect(Info._detectLanguage()).toBe(short);
});

/**
 * A forced country beats the currency, and RUB beats the IP country: RUB with DE gives RU, USD
 * with DE gives DE.
 */
const countries: [
  currency: string | undefined,
  ip: string | undefined,
  forced: string | undefined,
  code: string,
][] = [
  [undefined, undefined, undefined, 'UNKNOWN'],
  ['RUB', 'DE', undefined, 'RU'],
  ['USD', 'DE', undefined, 'DE'],
  ['USD', undefined, undefined, 'OTHER'],
  ['RUB', 'DE', 'OTHER', 'OTHER'],
];

test.each(countries)('prices in %s from %s, forced to %s: %s', (currency, ipCode, forcedCountry, code) => {
  const fields = { currency, ipCode, forcedCountry };
  // The method runs on a plain object with just these three fields, so no CountryManager is
  // constructed.
  expect(CountryManager.prototype.calculateCode.call(fields as CountryManager)).toBe(code);
});

const pages: [source: string, config: object, end: string | undefined][] = [
  ['android', { android: { package: 'a.b' } }, 'details?id=a.b'],
  ['android', {}, undefined],
  ['rustore', { rustore: {} }, undefined],
  ['draugiem', { draugiem: { appId: 'abc' } }, '.lv/abc'],
  ['draugiem', { draugiem: { appId: '15' } }, '/applications/15'],
  ['msstart', { msstart: { name: 'Word Game', appId: 'AB1' } }, '/word-game/cg-ab1'],
  ['ombrisk', { deployment: 'https://game' }, 'https://game/web/page-ru.html?source=ombrisk'],
];

test.each(pages)('the page on %s of %j ends in %s', (source, config, end) => {
  openPage('https://game/');
  const page = guessPlatformURL({ source, config });
  if (end) expect(page?.endsWith(end)).toBe(true);
  else expect(page).toBeUndefined();
});
