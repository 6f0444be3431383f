/**
 * The beach's size, shared so that its picture and its skeleton agree.
 */
export const STAGE = { width: 548, height: 300 };
