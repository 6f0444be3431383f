/** What every failed load comes back as; no load throws. */
export interface LoadError {
  /** The kind of load: "script", "text", "json", "binary", "image", "unknown", or a name of the game's own. */
  type: string;
  /** The HTTP status of an incomplete answer, 0 when there was none, or one of the four below. */
  status: number;
  errorMessage: string;
  /** Set by the list load: the item's key address, or its sources joined by ",". */
  url?: string;
}

export const LOAD_TIMEOUT_STATUS = 518;
export const LOAD_PARSE_ERROR_STATUS = 519;
export const LOAD_ERROR_STATUS = 520;
export const LOAD_DECODE_ERROR_STATUS = 521;

/** Milliseconds. */
export const LOAD_TIMEOUT = 60000;

export type LoadCallback<T> = (error?: LoadError, value?: T) => void;

export function loadError(type: string, status: number, errorMessage: string): LoadError {
  return { type, status, errorMessage };
}
