/**
 * Describes the globals that the portals' scripts put on the page, and gives typed access to them
 * through one object. That object is the global object itself, so setting a member sets a page
 * global. The cast checks nothing at run time: a member not marked optional is still undefined
 * until its script has run. Where a kit has to be constructed or awaited first, the result's type
 * is found under another member of the same interface.
 */
type Values = Record<string, unknown>;
type Continue = () => void;

/**
 * Shared by the two kits with an initializeAsync. Reading needs the list of wanted keys, and the
 * values come back unchecked.
 */
export interface PlayerData {
  setDataAsync(values: Values): Promise<unknown>;
  getDataAsync(keys: string[]): Promise<Values>;
}

/**
 * Unlike the keyed form above, reading takes no list of keys.
 */
export interface YandexPlayer {
  getData(): Promise<Values>;
  setData(values: Values): Promise<unknown>;
}

/** As much of each portal's library as the connector relies on. A member is there once its script has run. */
export interface Kits {
  CrazyGames: { SDK: { init(): Promise<unknown>; environment: string } };
  draugiem_callback_url: string;
  draugiem_domain: unknown;
  /**
   * A constructor whose instances have the type of the FSClient member; DiscordSDK and PogoSDK are
   * tied to their instances in the same way.
   */
  fsapi: new (appId: unknown, privateKey: unknown) => Kits['FSClient'];
  FSClient: { init(onError: () => void): void };
  GD_OPTIONS: { gameId?: string; onEvent(event: { name?: string }): void };
  redditsdk?: unknown;
  onRedditSDKReady?: Continue;
  /**
   * The id may be null, so it needs a check before use.
   */
  FBInstant: { initializeAsync(): Promise<unknown>; player: PlayerData & { getID(): string | null } };
  kongregateAPI: { loadAPI(done: Continue): void; getAPI(): unknown };
  kongregate: unknown;
  mailru: { loader: { require(name: string, done: Continue): void }; app: { init(key: unknown): void } };
  API_callback(method: string, result: unknown, data: unknown): void;
  FAPI: {
    Util: { getRequestParameters(): { api_server: string; apiconnection: string } };
    init(server: string, connection: string, onSuccess: Continue, onFailure: Continue): void;
  };
  easyXDM: { DomHelper: { requiresJSON(address?: string): void } };
  plingaRpc: { init(done: Continue): void };
  GSInstant: { initializeAsync(): Promise<unknown>; player: PlayerData };
  mobage: { init(options: { clientId: string; redirectUri: string }): void };
  vkBridge: {
    send(method: string, parameters: Values): Promise<unknown>;
    subscribe(listener: (event: { detail?: { type?: string; data?: unknown } }) => void): void;
    isWebView(): boolean;
    donate(code: number): void;
  };
  YaGames?: { init?(): Promise<Kits['ysdk']> };
  ysdk: { getPlayer(options: { signed: boolean }): Promise<YandexPlayer> };
  /**
   * A plain array until Google's script takes it over: the page may create it and push requests
   * before the script has loaded.
   */
  adsbygoogle?: object[];
  googleadsReady?: boolean;
  googleadsOnReady?: Continue;
  yaContextCb?: unknown[];
  DiscordSDK: new (appId?: string) => Kits['discordSdk'];
  discordSdk: { ready(): Promise<unknown> };
  TTMinis?: unknown;
  /**
   * Each part is optional, so the page can set up the queue and the passive mode itself before the
   * script arrives.
   */
  ramp?: { que?: Continue[]; passiveMode?: boolean; spaNewPage?(path: string): void };
  ArkadiumGameSDK?: { getInstance(): Promise<Kits['ArkadiumSDK']> };
  /**
   * The type that getInstance() above resolves to. Its storage takes one key and one text at a
   * time, and what it reads is unknown until checked.
   */
  ArkadiumSDK: {
    persistence: {
      setRemoteStorageItem(key: string, text: string): Promise<unknown>;
      getRemoteStorageItem(key: string): Promise<unknown>;
    };
  };
  PogoSDK: new (options: { gameId: unknown; gameCode: unknown }) => Kits['pogoSdk'];
  pogoSdk: { ready(): Promise<unknown> };
  /**
   * Nobody signed in and nothing saved may both come as null, and either id may be missing from a
   * user. Saved values may be null too, which is how a removed key is sent.
   */
  $msstart: {
    getSignedInUserAsync(): Promise<{ publisherPlayerId?: string; playerId?: string } | null>;
    cloudSave: {
      getDataAsync(options: { gameId: string }): Promise<Values | null>;
      saveDataAsync(options: { gameId: string; data: Values }): Promise<unknown>;
    };
  };
}

/** The page's globals. */
export const kits = globalThis as unknown as Kits;
