import { guessPlatformURL } from '../environment/guessPlatformURL';
import { addSearchParams, getRequestParameters, setUrlHash } from './addresses';
import { accumulate, once, postpone, timeredThrottle, wait, waitNoMore } from './callbacks';
import { getCurrentScript, isIFrame, loadBase64, loadSdk, postOnPause } from './page';
import { throwAsync } from './throwAsync';
import { clone, formatAmount, hashCode, INTERVALS, parseInterval, stringify, substract } from './values';

/** `connector.utils`, for the game and the console. Modules of the connector import the functions themselves. */
export const utils = {
  INTERVALS,
  parseInterval,
  once,
  waitNoMore,
  accumulate,
  postpone,
  wait,
  timeredThrottle,
  loadSdk,
  getCurrentScript,
  getRequestParameters,
  stringify,
  isIFrame,
  clone,
  setUrlHash,
  formatAmount,
  substract,
  loadBase64,
  addSearchParams,
  hashCode,
  throwAsync,
  postOnPause,
  guessPlatformURL,
};
