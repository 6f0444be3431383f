/*
 * Runs the detectors against stub service classes whose fitness each case dictates, and compares
 * the chosen plugins by name. Each case calls `register` to fill the registries and `start` to put
 * a source and config on the shared `connector`, and the detectors read both. The platform
 * registry is neither stubbed nor emptied, so the last test works with the classes that the build
 * itself enters.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AdsPlugin } from '../../ads/AdsPlugin';
import { Payments } from '../../payments/Payments';
import { Social } from '../../social/Social';
import { connector } from '../connector';
import { builtInConfig } from '../start/builtInConfig';
import type { BasePlugin } from './BasePlugin';
import { AdsDetector, PaymentsDetector, PlatformDetector, SocialDetector } from './detectors';
import { ADS, PAYMENTS, SOCIALS } from './registry';

/** A build in which every service has several plugins, each fitting or not. */
function register(fitting: string[]): void {
  for (const name of ['RuStorePayments', 'YooKassaPayments', 'WebViewPayments']) {
    PAYMENTS[name] = class extends Payments {
      /**
       * Asks the list at call time. A registered name outside `fitting` therefore tests a plugin
       * that refuses, not one that is absent.
       */
      static isAppropriate = () => fitting.includes(name);
      constructor() {
        super(name);
      }
    };
  }
  for (const name of ['YandexAppAds', 'AppLovinAds', 'AdMobAds', 'VideoAds']) {
    ADS[name] = class extends AdsPlugin {
      static isAppropriate = () => fitting.includes(name);
      constructor() {
        super(name);
      }
    };
  }
  for (const name of ['AndroidSocial', 'WebViewFacebook', 'SelectSocial']) {
    SOCIALS[name] = class extends Social {
      static isAvailable = () => fitting.includes(name);
      constructor() {
        super(name);
      }
    };
  }
}

function start(source: string, config: object = {}): void {
  const platform = { oneOf: (...names: (string | string[])[]) => names.flat().includes(source) };
  // The spread gives each start its own top level, so what `PlatformDetector` may write to
  // `adsense` or `xsolla` stays out of `builtInConfig`. It is shallow: `{ ok: { bridge: true } }`
  // replaces the whole `ok` section.
  Object.assign(connector, { platform, info: { source }, config: { ...builtInConfig, ...config } });
}

beforeEach(() => {
  vi.stubGlobal('location', { href: 'https://game/' });
});

afterEach(() => {
  vi.unstubAllGlobals();
  for (const registry of [ADS, PAYMENTS, SOCIALS]) {
    // Keys are deleted in place because the detectors hold these same objects.
    for (const name of Object.keys(registry)) delete registry[name];
  }
});

const names = (classes: (new () => BasePlugin)[]) => classes.map((Type) => new Type().pluginName);

/**
 * The order inside `fitting` does not matter: the third row gives VideoAds, AppLovinAds,
 * YandexAppAds and still expects YandexAppAds before VideoAds, since the result follows the
 * preference list. The first row expects AndroidSocial although it is unavailable, because the
 * last lookup in `SocialDetector` does not ask.
 */
const cases: [
  name: string,
  source: string,
  fitting: string[],
  services: { social: string; payments: string; ads: string[] },
  config?: object,
][] = [
  ['nothing fits', 'android', [], { social: 'AndroidSocial', payments: 'none', ads: ['none'] }],
  [
    'two logins are offered together',
    'android',
    ['AndroidSocial', 'WebViewFacebook'],
    { social: 'SelectSocial', payments: 'none', ads: ['none'] },
  ],
  [
    'the first that fits sells, and one mobile network shows ads beside the others',
    'android',
    ['RuStorePayments', 'WebViewPayments', 'VideoAds', 'AppLovinAds', 'YandexAppAds'],
    { social: 'AndroidSocial', payments: 'RuStorePayments', ads: ['YandexAppAds', 'VideoAds'] },
  ],
  [
    'a shop that is switched off stays off',
    'rustore',
    ['RuStorePayments', 'AndroidSocial', 'WebViewFacebook'],
    { social: 'none', payments: 'none', ads: ['none'] },
    { paymentsDisabled: true },
  ],
];

test.each(cases)('%s', (_name, source, fitting, services, config) => {
  register(fitting);
  start(source, config);
  expect({
    social: names(SocialDetector())[0],
    payments: names(PaymentsDetector())[0],
    ads: names(AdsDetector()),
  }).toEqual(services);
});

test('a source without a platform of its own stops the start', () => {
  start('rustore');
  expect(names(PlatformDetector())).toEqual(['rustore']);
  start('ok', { ok: { bridge: true } });
  expect(() => PlatformDetector()).toThrow('No platform for source "okbridge" in this build');
});
