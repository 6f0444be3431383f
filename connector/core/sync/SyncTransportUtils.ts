type Values = Record<string, unknown>;

function toText(value: unknown): string {
  return typeof value === 'object' ? JSON.stringify(value) : String(value);
}

/** Undoes `toText` for objects and null; numbers, booleans and plain words stay text. */
function parseValue(value: unknown): unknown {
  if (typeof value !== 'string') return value;
  try {
    const parsed = JSON.parse(value);
    return typeof parsed === 'object' ? parsed : value;
  } catch {
    return value;
  }
}

function mapValues<T>(map: Values, change: (value: unknown) => T): Record<string, T> {
  return Object.fromEntries(Object.entries(map).map(([key, value]) => [key, change(value)]));
}

/** For portals whose player storage keeps only texts. */
export const SyncTransportUtils = {
  toString: toText,
  parseValue,
  addKeysPrefix: (prefix: string, map: Values): Values =>
    Object.fromEntries(Object.entries(map).map(([key, value]) => [prefix + key, value])),
  /** Only the keys that have the prefix. */
  removeKeysPrefix: (prefix: string, map: Values): Values =>
    Object.fromEntries(
      Object.entries(map)
        .filter(([key]) => key.startsWith(prefix))
        .map(([key, value]) => [key.slice(prefix.length), value]),
    ),
  serializeValues: (map: Values): Record<string, string> => mapValues(map, toText),
  deserializeValues: (map: Values): Values => mapValues(map, parseValue),
};
