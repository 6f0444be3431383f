export type Parameters = Record<string, string | number | boolean>;

/** Reads "?a=1&b=2" or "#a=1&b=2". */
export function readParameters(text: string, raw?: boolean): Record<string, string> {
  const parameters: Record<string, string> = {};
  if (!text) return parameters;
  for (const piece of text.slice(1).split('&')) {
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

/** The text of a query or fragment with changes over what `readParameters` gave; an undefined one is taken out. */
export function changeParameters(
  present: Readonly<Parameters>,
  changes: Record<string, Parameters[string] | undefined>,
): string {
  const parameters = { ...present };
  for (const [name, value] of Object.entries(changes)) {
    // Names are never decoded when they are read, so the table holds them as they stand in the address.
    const written = encodeURIComponent(name);
    if (value === undefined) delete parameters[written];
    else parameters[written] = value;
  }
  return Object.entries(parameters)
    .map(([name, value]) => `${name}=${encodeURIComponent(value)}`)
    .join('&');
}

export function addSearchParams(address: string, parameters: Parameters): string {
  const url = new URL(address);
  for (const [name, value] of Object.entries(parameters)) url.searchParams.set(name, String(value));
  return url.href;
}
