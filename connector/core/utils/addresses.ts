export type RequestParameters = Record<string, string>;

/** Reads "?a=1&b=2" or "#a=1&b=2"; the page's own query when nothing is given. */
export function getRequestParameters(query: string = location.search, raw?: boolean): RequestParameters {
  const parameters: RequestParameters = {};
  if (!query) return parameters;
  for (const piece of query.slice(1).split('&')) {
    const [name, value = ''] = piece.split('=');
    parameters[name!] = raw ? value : decode(value);
  }
  return parameters;
}

function decode(value: string): string {
  try {
    return decodeURIComponent(value.replace(/\+/g, ' '));
  } catch {
    console.error(`getRequestParameters decodeURIComponent - ${value}`);
    return value;
  }
}

/** Changes parameters of the page address's fragment; an undefined one is taken out. */
export function setUrlHash(changes: Record<string, string | number | boolean | undefined>): void {
  const parameters: Record<string, string | number | boolean> = getRequestParameters(location.hash);
  for (const [name, value] of Object.entries(changes)) {
    // Names are never decoded when they are read, so the table holds them as they stand in the address.
    const written = encodeURIComponent(name);
    if (value === undefined) delete parameters[written];
    else parameters[written] = value;
  }
  location.hash = Object.entries(parameters)
    .map(([name, value]) => `${name}=${encodeURIComponent(value)}`)
    .join('&');
}

export function addSearchParams(
  address: string,
  parameters: Record<string, string | number | boolean>,
): string {
  const url = new URL(address);
  for (const [name, value] of Object.entries(parameters)) url.searchParams.set(name, String(value));
  return url.href;
}
