/** What the connector counts. A name that ends in "_" is completed by whoever logs it. */
export const EVENTS = {
  STATS: {
    CONNECTOR_VERSION: 'connector_version_',
    CONNECTOR_INITIALIZE: 'connector_initialize',
    /** A host's answer that nobody waited for. */
    NATIVE_CALLBACK_DROPPED: 'native_callback_dropped',
    ERROR_AMOUNT: 'error_amount',
  },
} as const;
