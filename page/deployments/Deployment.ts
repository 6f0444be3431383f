/**
 * Where one deployment's servers stand, and what it is called elsewhere. This is all that differs between the pages;
 * an empty address switches its service off.
 */
export interface Deployment {
  /**
   * The server of the progress and of what is known of a player. It takes error reports too, and links that players
   * share lead there. No slash at its end, as with all addresses.
   */
  deployment: string;
  /** Where the resources lie; empty: beside the page. */
  staticUrl: string;
  payments: string;
  /** The payments servers of both regions: a page that talks to the other region's is reported. */
  regionPayments: { global: string; ru: string };
  metrics: string;
  notifications: string;
  /** The file of the push texts that are being tried out. */
  pushTexts: string;
  multiplayer: string;
  chat: string;
  remoteConfig: string;
  /** The address of the page for players of the other region. */
  ruDeployment: string;
  enDeployment?: string;
  enPublishUrl?: string;
  /** The app that opens the page: "android", unless it is the one that another store sells. */
  source?: 'android' | 'rustore';
  /** The source of a page that is not an app's. It gets scripts of its own, with the code for other platforms. */
  portal?: string;
  /** A debug build checks more, and fails loudly. */
  isDebug?: boolean;
  /** Ids and keys at outside platforms and stores, by platform. */
  platforms: Record<string, Record<string, unknown>>;
}

/** All services are off: the player's progress stays on the phone. */
export const withoutServers: Deployment = {
  deployment: '',
  staticUrl: '',
  payments: '',
  regionPayments: { global: '', ru: '' },
  metrics: '',
  notifications: '',
  pushTexts: '',
  multiplayer: '',
  chat: '',
  remoteConfig: '',
  ruDeployment: '',
  platforms: {},
};
