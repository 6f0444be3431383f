import { changeParameters, type Parameters, readParameters } from '../../common/addresses';

export { addSearchParams, type Parameters } from '../../common/addresses';

/** The parameters of a query or fragment, given with its leading mark; without a text those of the page. */
export function getRequestParameters(text?: string, raw?: boolean): Record<string, string> {
  return readParameters(text || location.search, raw);
}

/** Goes to the same page with these parameters over its present ones. */
export function setRequestParameters(parameters: Parameters): void {
  location.search = changeParameters(getRequestParameters(), parameters);
}

/** Sets parameters of the page's fragment; an absent value deletes its parameter. */
export function setUrlHash(parameters: Record<string, Parameters[string] | undefined>): void {
  location.hash = changeParameters(getRequestParameters(location.hash), parameters);
}

export function toUrlHash(parameters: Parameters): string {
  return changeParameters({}, parameters);
}
