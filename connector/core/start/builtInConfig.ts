/*
 * Holds the settings used when no fetched file takes their place: accounts by source, legal terms,
 * testers, feature switches and ad units for debugging. `findSection` looks a section up by the
 * source's name, so those keys must match the source values exactly. A `business`, at the top or
 * in a section, refers to a key of `terms`: `samsung` points to `crostwell` and `instant` to
 * `gristmoor`. Both sides are plain strings to the compiler, so renaming an entry of `terms` means
 * changing its references by hand.
 */
import type { Company, ConfigFile, Terms } from './ConnectorConfig';

/**
 * Only a type is declared here; no value is created. It has to be `var`, because `let` and `const`
 * do not become properties of `globalThis`. As the two tables are not merged, a setting added only
 * to the built-in one is absent on a page that did fetch its file.
 */
declare global {
  /** The configuration of a page that cannot fetch its file. A fetched file replaces it whole. */
  var CONNECTOR_CONFIG: ConfigFile | undefined;
}

/**
 * One object serves every entry of `testers`, arrays included. Pushing an id into the list of
 * `android` would make it appear under `vk`, `ios` and the rest as well, so a source that gets
 * testers needs an object of its own.
 */
const NO_TESTERS = { ids: [], deviceIds: [] };

function createTerms(site: string, company: Omit<Company, 'privacyEmail' | 'supportEmail'>): Terms {
  // The legal pages have fixed paths, so a new site has to serve both documents under `/legal/`.
  // The mailboxes come after the spread and would win over any that a caller slipped past the
  // `Omit` type.
  return {
    privacy: `https://${site}/legal/privacy.html`,
    terms: `https://${site}/legal/terms.html`,
    company: { ...company, privacyEmail: `privacy@${site}`, supportEmail: `support@${site}` },
  };
}

/** One company under two names. */
const vandrelTerms = createTerms('vandrel.example', {
  name: 'Vandrel',
  legalName: 'Vandrel Games Ltd',
  address: '1 Harbour Row, Vandrel',
  registration: '000000',
  jurisdiction: 'Cyprus',
});

/**
 * The operator's accounts at stores, portals and ad networks. The ids here belong to nobody: they have the right form,
 * and a deployment puts its own in their place.
 */
export const builtInConfig: ConfigFile = {
  adsense: { client: 'ca-pub-0000000000000000', slot: '0000000000' },
  amazon: {
    id: 'B000000000',
    package: 'example.vandrel.quillery.amazon',
    appLovin: { rewarded: '00000000000000a1', interstitial: '00000000000000a2', banner: '00000000000000a3' },
  },
  instant: {
    appId: '000000000000000',
    groupId: 'quillery',
    rewarded: '000000000000000_000000000000001',
    interstitial: '000000000000000_000000000000002',
    banner: '000000000000000_000000000000003',
    business: 'gristmoor',
  },
  ok: { appId: '000000000000', groupId: '00000000000000', bridge: false },
  vk: { appId: '0000000', shortname: 'quillery', groupId: 'quillery' },
  mm: { appId: '000000', groupId: 'quillery' },
  mbga: { appId: '00000000', groupId: '00000000' },
  fotostrana: { appId: 'quillery', groupId: '00000000' },
  yandex: { appId: '000000', counter: 0 },
  gdcom: { appId: '00000000000000000000000000000000' },
  msstart: { appId: '000000000000', name: 'Quillery' },
  crazy: { name: 'quillery', appId: '00000' },
  microsoft: { appId: '000000000000', uetTagId: false },
  discord: { appId: '0000000000000000000', groupUrl: 'https://discord.example/quillery' },
  telegram: { botName: 'quillery_bot' },
  android: {
    adMob: { rewarded: 'ca-app-pub-0000000000000000/0000000001' },
    appLovin: { rewarded: '0000000000000001', interstitial: '0000000000000002', banner: '0000000000000003' },
    yandexAds: { rewarded: 'R-M-0000000-1', interstitial: 'R-M-0000000-2', banner: 'R-M-0000000-3' },
    package: 'example.vandrel.quillery',
    business: 'vandrel',
    rustore: { appId: '0000000000' },
  },
  rustore: { appId: '0000000000', package: 'example.vandrel.quillery' },
  ios: {
    id: '0000000000',
    package: 'example.vandrel.quillery',
    adMob: { rewarded: 'ca-app-pub-0000000000000000/0000000002' },
    appLovin: { rewarded: '00000000000000b1', interstitial: '00000000000000b2', banner: '00000000000000b3' },
  },
  robokassa: { merchantLogin: 'quillery' },
  yandexWebAds: { banner: 'R-A-0000000-1', rewarded: { touch: 'R-A-0000000-2', desktop: 'R-A-0000000-3' } },
  business: 'vandrel',
  terms: {
    crostwell: createTerms('crostwell.example', {
      name: 'Crostwell',
      legalName: 'Crostwell LLC',
      address: '2 Mill Lane, Crostwell',
      registration: '000001',
      jurisdiction: 'United States',
    }),
    hollimar: vandrelTerms,
    vandrel: vandrelTerms,
    gristmoor: createTerms('gristmoor.example', {
      name: 'Gristmoor',
      legalName: 'Gristmoor Ltd',
      address: '3 Moor Street, Gristmoor',
      registration: '000002',
      jurisdiction: 'United Kingdom',
    }),
  },
  title: 'Quillery',
  orientation: 'both',
  testers: {
    draugiem: NO_TESTERS,
    fotostrana: NO_TESTERS,
    microsoft: NO_TESTERS,
    mygames: NO_TESTERS,
    mm: NO_TESTERS,
    mbga: NO_TESTERS,
    sp_mbga: NO_TESTERS,
    msstart: NO_TESTERS,
    ios: NO_TESTERS,
    macos: NO_TESTERS,
    android: NO_TESTERS,
    rustore: NO_TESTERS,
    vk: NO_TESTERS,
    samsung: NO_TESTERS,
  },
  facebookLogin: true,
  deployment: '',
  debugMode: false,
  testPlatform: false,
  manualPermissions: true,
  manualStartMetrics: true,
  migrateLocalStorage: true,
  cloudStorage: true,
  debug: {
    adMob: {
      rewarded: 'ca-app-pub-3940256099942544/5224354917',
      devices: { ios: [] },
    },
    yandex: {
      rewarded_yandex: 'demo-rewarded-yandex',
      interstitial_yandex: 'demo-interstitial-yandex',
      banner_yandex: 'demo-banner-yandex',
    },
    samsung: { interstitial: 'test-interstitial', rewarded: 'test-rewarded' },
  },
  samsung: {
    interstitial: '000000000000001',
    rewarded: '000000000000002',
    adMob: {
      interstitial: 'ca-app-pub-0000000000000000/0000000003',
      rewarded: 'ca-app-pub-0000000000000000/0000000004',
    },
    business: 'crostwell',
  },
  notificationsApiURL: '',
  multiApiURL: '',
  syncApiURL: '/quillery-rest',
  remote: 'remoteconfig://quillery/config.json',
};
