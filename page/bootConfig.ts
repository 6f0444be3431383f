/*
 * Turns a build and a deployment into the two descriptions that a page carries: the configuration
 * object for the game and the string attributes for the connector. Both are worked out from the
 * same deployment, so their addresses and their source agree. Fixed facts about the game stand
 * here as literals, while level and advertising tables come from `tables`. The deployments `ru`
 * and `global` are read directly as well, because every page names the other region's servers
 * whichever deployment it is built for.
 */
import { builtInConfig } from '../connector/core/start/builtInConfig';
import type { BootConfig } from '../game/core/config';
import type { Deployment } from './deployments/Deployment';
import { global } from './deployments/global';
import { ru } from './deployments/ru';
import { adslimits, availables } from './tables';

/** Offered to the player, the default one first. */
export const LANGUAGES = ['en', 'fr', 'ru', 'de', 'es', 'it', 'ja', 'nl'];

/** The order is the order in which start-up runs the features' hooks. */
const features = [
  'common',
  'starter_pack',
  'loading_scene',
  'crosspromo',
  'synchronizer',
  'noads',
  'location_hose',
  'type_board',
  'levels',
  'piggybank',
  'oldpiggybank',
  'kingscup',
  'kingscup_tropicalui',
  'kingscup_board',
  'lighting_rush',
  'lighting_rush_board',
  'dailylevel',
  'treasure_search',
  'treasure_search_tropicalui',
  'minigame',
  'flyingad',
  'playbutton',
  'stickers_book',
  'stickers_book_tropicalui',
  'daily_cup',
  'chainsale',
  'suppliessale',
  'promotionsale',
  'score_bar',
  'leagues',
  'editprofile',
  'avatar_menubar',
  'ui_tropical',
  'weekly_goals',
  'bonus_level',
  'legacy_coins',
  'rewarded_promo_tracker',
];

/** Which build this is. */
export interface Build {
  /**
   * Goes to the game as `version` and to the connector as `app-version`.
   */
  version: string;
  /** In ISO 8601. For three months from then on, products that the store does not list are reported. */
  buildTime: string;
}

/**
 * A portal wins over a store: with `portal` "crazy" the result is "crazy" whatever `source` says.
 * Both descriptions must take it from here, or game and connector could disagree about the page.
 */
const findSource = (at: Deployment) => at.portal ?? at.source ?? 'android';

/**
 * Order matters among the spreads. An entry of `platforms` replaces a field of the same name above
 * it, but is itself replaced by the fields below it and by those of `describeProject`. The two
 * `en` addresses are tested against undefined, not for emptiness: `ru` sets them to empty strings
 * and so still gets both keys, while a deployment that leaves `enDeployment` out gets neither.
 */
export function bootConfig({ version, buildTime }: Build, at: Deployment): BootConfig {
  // The `&&` before a path keeps a switched-off service empty. Without it, an empty `metrics`
  // would become "/quillery", which a browser would resolve against the page's own host.
  return {
    availables,
    adslimits,
    version,
    name: 'quillery',
    orientation: 'both',
    vibration: true,
    type: 'board',
    ui: 'tropical',
    personsMinimal: { hero: 'pinmarl_brellick_minimal' },
    persons: { main: { hero: 'pinmarl_brellick' } },
    features,
    products: { noAds: { disabled: ['ios'] } },
    business: 'vandrel',
    facebookLogin: true,
    facebookPhotoHost: 'platform-lookaside.fbsbx.com',
    ...at.platforms,
    deployment: at.deployment,
    staticUrl: at.staticUrl,
    restApiURL: at.deployment && `${at.deployment}/quillery-rest`,
    metricsApiURL: at.metrics && `${at.metrics}/quillery`,
    crmApiURL: at.chat && `${at.chat}/quillery`,
    scoringURL: at.metrics && `${at.metrics}/scoring`,
    globalPayApiURL: at.regionPayments.global,
    ruPayApiURL: at.regionPayments.ru,
    ruDeployment: at.ruDeployment,
    title: 'Quillery',
    debugMode: at.isDebug ? 1 : 0,
    buildTime,
    launch: false,
    languages: LANGUAGES,
    ...describeProject(at),
    ...(at.enDeployment === undefined
      ? {}
      : { enDeployment: at.enDeployment, enPublishUrl: at.enPublishUrl }),
  };
}

/** What the maker's tools read off the page of each game. The game itself takes nothing from here. */
function describeProject(at: Deployment): Record<string, unknown> {
  // The fields with the prefix `ru` are read from the `ru` deployment and not from `at`, so they
  // are the same on every page; `ruEnPublishUrl` comes from `global` and gains a closing slash
  // when it is set.
  return {
    projectName: 'quillery',
    longTitle: 'Quillery: Word Puzzle & Crossword',
    msTags: 'word puzzle, crossword, letters',
    source: findSource(at),
    libraries: ['vandrel', 'connector', 'features'],
    bundles: '/vandrel/topack/bundles',
    uiPath: 'vandrel/res/ui/',
    locationsPath: 'res/locations/',
    levelsPath: 'features/res/levels/quillery/',
    restPort: 3005,
    soft: false,
    showFPS: false,
    terms: builtInConfig.terms,
    payApiURL: at.payments && `${at.payments}/quillery`,
    syncApiURL: at.deployment && `${at.deployment}/quillery-rest`,
    multiApiURL: at.multiplayer,
    notificationsApiURL: at.notifications,
    remoteConfigURL: at.remoteConfig,
    notificationsJsonURL: at.pushTexts,
    adminMetricsUrl: at.metrics,
    ruMultiApiURL: ru.multiplayer,
    ruNotificationsApiURL: ru.notifications,
    ruRemoteConfigURL: ru.remoteConfig,
    ruStaticUrl: ru.staticUrl,
    ruRestApiURL: ru.deployment && `${ru.deployment}/quillery-rest`,
    ruSyncApiURL: ru.deployment && `${ru.deployment}/quillery-rest`,
    ruCrmApiURL: ru.chat && `${ru.chat}/quillery`,
    ruMetricsApiURL: ru.metrics && `${ru.metrics}/quillery`,
    ruEnPublishUrl: global.deployment && `${global.deployment}/`,
  };
}

/** The connector reads these from its own script element. */
export function connectorAttributes(version: string, at: Deployment): Record<string, string> {
  // Every value is a string, because `renderPage` writes each pair as a `data-` attribute. With
  // `payments` empty, `pay-api-url` is empty and `payments-disabled` is "true".
  return {
    'project-id': 'quillery',
    'app-version': version,
    'pay-api-url': at.payments && `${at.payments}/quillery`,
    // The store would take the money, and nobody could confirm it.
    'payments-disabled': String(!at.payments),
    'metrics-api-url': at.metrics && `${at.metrics}/quillery`,
    'manual-log-payments': 'true',
    'notifications-api-url': at.notifications,
    'multi-api-url': at.multiplayer,
    'sync-api-url': at.deployment && `${at.deployment}/quillery-rest`,
    'remote-config-url': at.remoteConfig,
    source: findSource(at),
  };
}
