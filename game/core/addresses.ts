export type Parameters = Record<string, string | number | boolean>;

/** The parameters of a query or fragment, given with its leading mark; without a text those of the page. */
export function getRequestParameters(text?: string, raw?: boolean): Record<string, string> {
  const source = text || location.search;
  const parameters: Record<string, string> = {};
  if (source.length < 2) return parameters;
  for (const piece of source.slice(1).split('&')) {
    const [name, value = ''] = piece.split('=');
    parameters[name!] = raw ? value : decodeValue(value);
  }
  return parameters;
}

function decodeValue(value: string): string {
  try {
    return decodeURIComponent(value.replace(/\+/g, ' '));
  } catch {
    console.error(`getRequestParameters decodeURIComponent - ${value}`);
    return value;
  }
}

export function addSearchParams(address: string, parameters: Parameters): string {
  const url = new URL(address);
  for (const [name, value] of Object.entries(parameters)) url.searchParams.set(name, String(value));
  return url.toString();
}

/** Goes to the same page with these parameters over its present ones. */
export function setRequestParameters(parameters: Parameters): void {
  location.search = toUrlHash({ ...getRequestParameters(), ...parameters });
}

/** Sets parameters of the page's fragment; an absent value deletes its parameter. */
export function setUrlHash(parameters: Record<string, Parameters[string] | undefined>): void {
  const merged: Parameters = getRequestParameters(location.hash);
  for (const [name, value] of Object.entries(parameters)) {
    if (value === undefined) delete merged[name];
    else merged[name] = value;
  }
  location.hash = toUrlHash(merged);
}

export function toUrlHash(parameters: Parameters): string {
  return Object.entries(parameters)
    .map(([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(value)}`)
    .join('&');
}
