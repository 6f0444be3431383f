/** The first days of a player, for which what they bring is added up under a name of its own. */
export interface PredictionWindow {
  /**
   * Part of the event names and of the saved once-only marks. With a length of 7, `payments` gives
   * `d7a_payments` for the total and `d7r_payments_5` for a reached value of 5. Windows with the
   * same name and length share their marks, and a renamed one starts with none.
   */
  name: string;
  /** Days since the registration. */
  conversion_window: number;
  /**
   * With `sum` the value itself is logged, with `count` a 1 whatever the value is. Without it the
   * window keeps no total, and only `reach` can make it report.
   */
  accumulate?: 'sum' | 'count';
  /** Values that are reported once each. */
  reach?: readonly number[];
}

/**
 * Lengths in days for what is summed. On day 5 the windows of 1 and 3 are closed, so one payment
 * counts in the other six; it logs up to twelve events, as each window adds its mark the first
 * time.
 */
const REVENUE_DAYS = [1, 3, 7, 14, 30, 90, 180, 365];
/**
 * Lengths for ad views, which are counted. From day 7 on none of these windows is open, so a view
 * logs nothing through them.
 */
const VIEW_DAYS = [1, 3, 7];

/**
 * Makes one window for each length, alike in name and mode and without `reach`. From `adrewarded`,
 * `count` and 1, 3, 7 come three windows, which log under `d1a_adrewarded`, `d3a_adrewarded` and
 * `d7a_adrewarded`.
 */
function listWindows(name: string, accumulate: 'sum' | 'count', lengths: number[]): PredictionWindow[] {
  return lengths.map((days) => ({ name, conversion_window: days, accumulate }));
}

/** What the connector counts. A name that ends in "_" or "-" is completed by whoever logs it. */
export const EVENTS = {
  STATS: {
    REGISTERED: 'registered',
    TRANSIT: 'transit',
    DAU: 'dau',
    MAU: 'mau',
    RETENTION_1: 'retention_1',
    RETENTION_2: 'retention_2',
    RETENTION_3: 'retention_3',
    RETENTION_7: 'retention_7',
    RETENTION_14: 'retention_14',
    RETENTION_30: 'retention_30',
    ACTIVE_TIME: 'atime',
    SESSION_TIME: 'stime',
    UPDATE_DEVICE_ID: 'update_device_id',
    UPDATE_USER_ID: 'update_user_id',
    CONNECTOR_VERSION: 'connector_version_',
    CONNECTOR_INITIALIZE: 'connector_initialize',
    /** A host's answer that nobody waited for. */
    NATIVE_CALLBACK_DROPPED: 'native_callback_dropped',
    ERROR_AMOUNT: 'error_amount',
    PAYMENTS: 'c_payments',
    PAYMENTS_ERROR: 'c_payments_error_',
    PAYMENTS_CANCEL: 'c_payments_cancel',
    PAYMENTS_LATE: 'c_payments_late_',
    PURCHASE: 'c_purchase',
    PAYMENTS_MISSING_PRODUCTS_RECOVERED: 'payments_missing_products_recovered-',
    SAMSUNG_LOAD_PRODUCTS: 'samsung_load_products',
    SAMSUNG_LOAD_PRODUCTS_SUCCESS: 'samsung_load_products_success',
    SAMSUNG_LOAD_PRODUCTS_FAILURE: 'samsung_load_products_failure',
    INSTANT_PAYMENT: 'instant_payment-',
    INSTANT_PAYMENT_DISABLED_READY: 'instant_payment-disabled_ready',
    INSTANT_SUBSCRIPTION_SUPPORTED: 'instant_subscription_supported',
    UET_INITIALIZE: 'uet_initialize',
    UET_SET_CONSENT: 'uet_set_consent',
  },
  ADS: {
    START: 'ad_start_',
    FINISH: 'ad_finish_',
    CLOSED: 'ad_closed_',
    TYPE_COST: 'adcost-',
    ERROR_REWARDED: 'ad_error_r',
    ERROR_INTERSTITIAL: 'ad_error_i',
  },
  CONVERSIONS: {
    VISIT: 'visit',
    LEVEL_REACH: 'levelreach',
    LEVEL_UP: 'levelup',
    PAYMENT: 'payment',
  },
  CLOUD_STORAGE: {
    CONNECT: 'cloud_connect-start',
    CONNECT_RESULT: 'cloud_connect-',
    CONNECT_SUCCESS: 'cloud_connect-success',
    LOAD: 'cloud_load',
    LOAD_SUCCESS: 'cloud_load_success',
    SAVE: 'cloud_save',
    SAVE_SUCCESS: 'cloud_save_success',
    DATA_SIZE_BUCKET: 'cloud_data_size_bucket-',
    RESOLVE: 'cloud_resolve-',
    RESOLVE_INITIALIZE: 'cloud_resolve_init-',
    RESOLVE_DISABLE: 'cloud_resolve_disable-',
    RESOLVE_EQUALS_DATA: 'cloud_resolve-equalsdata',
    CONFLICT: 'cloud_conflict',
    CONFLICT_RESOLVED: 'cloud_conflict_resolved',
  },
  SYNC_STORAGE: {
    LOAD: 'sync_load',
    LOAD_SUCCESS: 'sync_load_success',
    SAVE: 'sync_save',
    SAVE_SUCCESS: 'sync_save_success',
    SAVE_SESSION: 'sync_save_session',
    SAVE_SESSION_SUCCESS: 'sync_save_session_success',
    DATA_SIZE_BUCKET: 'sync_data_size_bucket-',
    RESOLVE: 'sync_resolve-',
  },
  PREDICTIONS: {
    PAYMENTS: listWindows('payments', 'sum', REVENUE_DAYS),
    AD_REVENUE: listWindows('adrevenue', 'sum', REVENUE_DAYS),
    AD_REWARDED: listWindows('adrewarded', 'count', VIEW_DAYS),
    AD_INTERSTITIAL: listWindows('adinterstitial', 'count', VIEW_DAYS),
  },
} as const;
