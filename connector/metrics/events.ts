/** What the connector counts. A name that ends in "_" is completed by whoever logs it. */
export const EVENTS = {
  STATS: {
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
    PAYMENT: 'payment',
  },
  PREDICTIONS: {
    PAYMENTS: [1, 3, 7, 14, 30, 90, 180, 365].map((days) => ({ conversion_window: days, accumulate: 'sum' })),
    AD_REVENUE: [1, 3, 7, 14, 30, 90, 180, 365].map((days) => ({
      conversion_window: days,
      accumulate: 'sum',
    })),
    AD_REWARDED: [1, 3, 7].map((days) => ({ conversion_window: days, accumulate: 'count' })),
    AD_INTERSTITIAL: [1, 3, 7].map((days) => ({ conversion_window: days, accumulate: 'count' })),
  },
} as const;
