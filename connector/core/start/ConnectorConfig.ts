import type { AdjustTable } from '../../metrics/loggers/adjustTable';

/** Ad units of one network, by the kind of ad. */
export interface AdUnits {
  rewarded?: string;
  interstitial?: string;
  banner?: string;
}

/** What the operator has registered at one store or portal. */
export interface SourceSection {
  id?: string;
  appId?: string;
  name?: string;
  shortname?: string;
  package?: string;
  groupId?: string;
  groupUrl?: string;
  /** The publishing entity there: a key of `terms`. */
  business?: string;
  bridge?: boolean;
  /** The portal's own host name, where its library has to be told it or is loaded from it. */
  host?: string;
  adMob?: AdUnits;
  appLovin?: AdUnits;
  yandexAds?: AdUnits;
  rustore?: { appId: string };
  adsense?: object;
  xsolla?: object;
  [key: string]: unknown;
}

export interface Company {
  name: string;
  legalName: string;
  address: string;
  registration: string;
  jurisdiction: string;
  privacyEmail: string;
  supportEmail: string;
}

export interface Terms {
  privacy: string;
  terms: string;
  company: Company;
}

export interface TesterList {
  ids?: string[];
  deviceIds?: string[];
}

type SectionName =
  | 'android'
  | 'rustore'
  | 'amazon'
  | 'ios'
  | 'instant'
  | 'ok'
  | 'vk'
  | 'mm'
  | 'mbga'
  | 'draugiem'
  | 'fotostrana'
  | 'yandex'
  | 'gdcom'
  | 'gdcomhybrid'
  | 'pogo'
  | 'plinga'
  | 'msstart'
  | 'kongregate'
  | 'crazy'
  | 'microsoft'
  | 'discord'
  | 'telegram'
  | 'samsung';

/** A configuration file's content, or the built-in table. */
export interface ConfigFile extends Partial<Record<SectionName, SourceSection>> {
  business?: string;
  terms?: Record<string, Terms>;
  title?: string;
  name?: string;
  orientation?: string;
  testers?: Record<string, TesterList>;
  facebookLogin?: boolean;
  /** Set by the game: the progress lives in the portal's player storage. */
  platformsync?: boolean;
  deployment?: string;
  ruDeployment?: string;
  debugMode?: boolean;
  testPlatform?: boolean;
  /** Ads connect only after the game has asked for the player's consent. */
  manualPermissions?: boolean;
  /** The game starts the metrics itself. */
  manualStartMetrics?: boolean;
  migrateLocalStorage?: boolean;
  cloudStorage?: boolean;
  /** The scripts of the portals' libraries, by the names in `portals/sdk/loaders.ts`. A library without one fails. */
  sdkAddresses?: Record<string, string>;
  disableReconnect?: boolean;
  /** The address of the file that replaces this table. */
  remote?: string;
  adsense?: object;
  xsolla?: object;
  /** Set once the attribution table has loaded. */
  adjust?: AdjustTable;
  robokassa?: { merchantLogin: string };
  yandexWebAds?: { banner: string; rewarded: { touch: string; desktop: string } };
  debug?: {
    adMob?: AdUnits & { devices?: Record<string, string[]> };
    yandex?: Record<string, string>;
    samsung?: SourceSection;
  };
  notificationsApiURL?: string;
  multiApiURL?: string;
  syncApiURL?: string;
}

/** What the page tells the connector. An address that is not there means that the service is off. */
export interface StartValues {
  projectId: string;
  source?: string;
  payApiURL?: string;
  metricsApiURL?: string;
  multiApiURL?: string;
  notificationsApiURL?: string;
  syncApiURL?: string;
  remoteConfigURL?: string;
  appVersion?: string;
  manualLogPayments: boolean;
  paymentsDisabled: boolean;
  norest: boolean;
  hybrid: boolean;
}

export type ConnectorConfig = Omit<ConfigFile, keyof StartValues> & StartValues;

/** The section of the source that the page runs on. */
export function findSection(config: ConfigFile, source: string): SourceSection | undefined {
  const section = (config as Record<string, unknown>)[source];
  return typeof section === 'object' && section !== null ? (section as SourceSection) : undefined;
}
