/** How an operation ended; the connector answers with the same numbers. */
export const CODE_SUCCEED = 0;
export const CODE_FAILED = 1;
export const CODE_CANCELLED = 2;
export const CODE_PENDING = 3;
/** Counted like `CODE_CANCELLED`. */
export const CODE_CANCELLED_FACEBOOK_DIALOG = 4201;
