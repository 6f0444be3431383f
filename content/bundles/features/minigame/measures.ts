/**
 * Shared by the beach's picture and skeleton, which must agree.
 */
export const STAGE = { width: 616, height: 440 };
