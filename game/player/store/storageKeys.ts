/** What follows the store's prefix in each key. The texts stand on players' devices: never change one. */
const SUFFIXES = {
  /** The user record. Its full key is the bare prefix, so it is also the beginning of every other key. */
  ID: '',
  DATA_VERSION: '_data_version',
  /** Raw text. */
  CLIENT_SESSION: '_client_session',
  CHECKSUM: '_checksum',
  SETTINGS: '_settings',
  DAILY_CHEST: '_periodicBonus',
  /** Continues with the product's id. */
  PRODUCT_VIDEO_PROGRESS: '_v_p_',
  GAME_SAVE: '_game_save',
  USER_IDS_HISTORY: '_ids_history',
  PROMOCODES: '_promocodes',
  LOCALIZATION_MANAGER: '_localization_manager',
  BOOSTERS: '_boosters_counter',
  /** Without a "_" of its own, as `CUP_RULES`: players' devices hold it like this. */
  VIP_LEVEL: 'vip_level',
  SERVER_FLAGS: '_server_flags',
  FORCES: '_forces',
  SORTER: '_sorter',
  CROSSPROMO: '_crosspromo',
  VERSION_CHECKER: '_version_checker',
  FRIEND_REQUESTS: '_friend_requests',
  FRIEND_REQUESTS_SEND_TIME: '_friend_requests_send_time',
  FAKE_REQUESTS: '_fake_request_time',
  ASKED_LIVES: '_asked_lives',
  ASKED_STARS: '_asked_stars',
  SEND_GIFT: '_send_gift',
  PACK: '_pack',
  PLAY_SESSION: '_play_session',
  LAST_VIEWED_FRIEND_REQUEST: '_last_viewed_friend_request',
  MISSIONS: '_missions',
  OFFERS: '_offers_data',
  /** Continues with "_" and the type. */
  COMPETITION: '_competition',
  COMPETITION_PLAYERS: '_competition_players',
  COMPETITION_STATISTICS: '_competition_statistics',
  MISSIONS_DAILY_REWARD: '_missions_daily_reward',
  PLACEMENTS: '_placements',
  SUBSCRIPTION: '_subscription',
  /** Continues with the type, as `CUP_RULES`. */
  CUP: '_cup',
  CUP_RULES: 'cup_rules',
  INFORMATION: '_info',
  HOSE: '_hose',
  META: '_meta',
  /** Continues with the slot's id, "_" and the value's name. */
  LOCATION: '_location',
  /** Continues with "_" and the name. */
  SYSTORE: '_systore',
  COOKIE_JAR: '_cookie_jar',
  RATED: '_rated',
  CHAT: '_chat',
  CONSOLE_STREAM_START_TIME: '_console_stream_start_time',
  ADS_LIMITS_DATA: '_ads_limits_data',
  GAME_DATA: '_game_data',
  ABTEST: '_abtest',
  USER_DELETE: '_user_delete',
  /** Only read, from older releases, as `PACK`. Continues with the offer type's id. */
  OFFER_PURCHASE_TIME: '_offer_purchase_time_',
  GAME_MODES: '_game_modes',
  INSTANT_TOURNAMENT: '_instcup',
  SCORE: '_score',
  CANVAS_USER_ID: '_canvas_user_id',
  /** For tests by hand, as the other `TEST_` keys. */
  THROWERROR: '_debug_throwerror',
  TEST_SOUNDS: '_test_sounds',
  LAST_SUCCESSFUL_SHARE: '_last_successful_share',
  GIT: '_git',
  AD_FROZEN: '_ad_frozen',
  KPI_LOGGER: '_kpi_logger',
  FRAUD_DETECTOR: '_fraud_detector',
  STICKERS_BOOK_INFO: '_stickers_book_info',
  STICKERS_BOOK_ATTENTION: '_stickers_book_attention',
  NO_ADS: '_noads',
  NO_ADS_NUDGE_TIME: '_noads_nudge_time',
  COUNTRY: '_country',
  FRIENDS: '_friends',
  PAYMENTS_HISTORY: '_my_payments',
  PAYMENTS_DELIVERED: '_delivered_payments',
  PAYMENTS_AHEAD: '_payments_ahead',
  AD_WATCH_COUNTER: '_adviews',
  INVITE_ICON: '_invite_icon',
  WEEKLY_GOALS: '_weekly_goals',
  WEEKLY_GOALS_LOGIN: '_weekly_goals_login',
  WEEKLY_GOALS_UNLOCKS: '_weekly_goals_unlocks',
  PERSONAL_BEST: '_personal_best',
  TEST_CORRUPTED: '_test_corrupted',
  CORRUPTED: '_corrupted',
  BORROWED_PROGRESS: '_borrowed_progress',
  LEFT_ACCOUNTS: '_left_accounts',
  AD_BLOCK_WINDOW_LAST_SHOWN: '_ad_block_window_last_shown',
  METRICS: '_metrics',
  METRICS_BACKLOG: '_metrics_backlog',
  SCORING: '_scoring',
  UET_CONSENT: '_uet_consent',
} as const;

export type KeyName = keyof typeof SUFFIXES;

/** Full keys, once the store is made: read them when you use them, never while a file loads. */
export const TYPES: Record<KeyName, string> = { ...SUFFIXES };

/** Called by the store alone. */
export function prefixKeys(prefix: string): void {
  for (const name of Object.keys(SUFFIXES) as KeyName[]) TYPES[name] = prefix + SUFFIXES[name];
}
