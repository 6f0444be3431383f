/*
 * Creates a loader that everyone who imports this module shares, registers the usual kinds on it
 * while the module is evaluated, and passes on the public parts of its neighbours.
 */
import { registerKinds } from './kinds';
import { Loader } from './Loader';

export const loader = new Loader();
// Also makes the texture cache take its request addresses from this loader.
registerKinds(loader);

export { decodeAhead, endDecodingAhead } from './decodedAhead';
export type { ImageOptions } from './ImageLoads';
export { imageDecoding } from './kinds';
export type { ListEnd, ListOptions, LoadItem } from './ListLoad';
export {
  LOAD_DECODE_ERROR_STATUS,
  LOAD_ERROR_STATUS,
  LOAD_PARSE_ERROR_STATUS,
  LOAD_TIMEOUT,
  LOAD_TIMEOUT_STATUS,
  type LoadCallback,
  type LoadError,
} from './LoadError';
export { type KindLoader, Loader, type ResourceHandle, type TypedItem } from './Loader';
export { copySmaller, decodeInTurn, openPhoto, type PictureLimits } from './limitedPictures';
export { isCompleteResponse, requestLimit } from './requests';
