import { changeParameters, type Parameters, readParameters } from '../../../common/addresses';

export { addSearchParams } from '../../../common/addresses';

export type RequestParameters = Record<string, string>;

/** The parameters of a query or fragment, given with its leading mark; the page's own query when nothing is given. */
export function getRequestParameters(query: string = location.search, raw?: boolean): RequestParameters {
  return readParameters(query, raw);
}

/** Changes parameters of the page address's fragment; an undefined one is taken out. */
export function setUrlHash(changes: Record<string, Parameters[string] | undefined>): void {
  location.hash = changeParameters(getRequestParameters(location.hash), changes);
}
