import { vandrel } from '../vandrel';
import { getRequestParameters } from './addresses';

/** From which level on, and under which conditions, a feature is open. */
export interface Availability {
  /** The level number as the player counts; 0 and 1 are open from the start. */
  actualLevel?: number;
  knockoutLevel?: number;
  /** Open that long after the player's first start. */
  registered?: string;
  disabled?: boolean;
  debugMode?: boolean;
  feature?: string;
  /** On a source or in a project of that name the nested row replaces the whole one. */
  [sourceOrProject: string]: Availability | number | string | boolean | undefined;
}

/**
 * The rules by name. Whoever reads one names it here from its own file, and the page's table must then have it: an
 * absent rule would mean "open".
 */
// biome-ignore lint/suspicious/noEmptyInterface: its members come from their owners
export interface Availables {}

export interface AdTier {
  disabled?: boolean;
  limit?: number | 'unlimited';
  timeout?: string;
}

export interface AdsLimitTable {
  adTiers: string[];
  [type: string]: string[] | Record<string, AdTier | Availability>;
}

/** What the page says about this build and its deployment. */
export interface BootConfig {
  name: string;
  version: string;
  title: string;
  type: string;
  subtype?: string;
  ui: string;
  regime?: string;
  orientation: 'both' | 'vertical' | 'horizontal';
  vibration: boolean;
  debugMode: number | boolean;
  launch: boolean;
  buildTime: string;
  languages: string[];
  features: string[];
  availables: Availables;
  adslimits: AdsLimitTable;
  persons: Record<string, Record<string, string>>;
  personsMinimal: Record<string, string>;
  deployment: string;
  staticUrl: string;
  restApiURL: string;
  metricsApiURL: string;
  crmApiURL: string;
  scoringURL: string;
  /** Its addresses of photos say when they expire. */
  facebookPhotoHost?: string;
  /** The payments servers of the two regions, whichever this page talks to. */
  globalPayApiURL?: string;
  ruPayApiURL?: string;
  /** Every file is asked for past all caches. */
  noCache?: boolean;
  ruDeployment?: string;
  enDeployment?: string;
  enPublishUrl?: string;
  webpSupport?: boolean;
  /** Platform user ids whose console is always copied to the server's log. */
  debugUsers?: string[];
  sendLoadingTime?: number | boolean;
  norest?: boolean;
  nologin?: boolean;
  /** User ids whose game tells of every step of the synchronizer. */
  syncDebugUsers?: string[];
  importMode?: boolean;
  /** Partners of one portal that show some of the maker's games in English only. */
  englishOnlyHosts?: string[];
  [key: string]: unknown;
}

declare global {
  interface Document {
    /** Set by the page before any script runs. */
    quillery?: BootConfig;
  }
  /** The kind of engine that runs the game. */
  var engine: string | undefined;
}

/** Runs while the game script loads, before anything reads `vandrel.config`. */
export function readBootConfig(): BootConfig {
  const config = globalThis.document?.quillery ?? ({} as BootConfig);
  config.availables ??= {} as Availables;
  if (config.debugMode && 'dropDebugMode' in getRequestParameters(location.hash)) config.debugMode = false;
  globalThis.engine ??= 'html5';
  return config;
}

vandrel.config = readBootConfig();
