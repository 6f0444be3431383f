/** A page storage whose content tests can see and change behind its back. */
export function createMemoryStorage(stored = new Map<string, string>()): Storage & {
  stored: Map<string, string>;
} {
  return {
    stored,
    get length() {
      return stored.size;
    },
    key: (index) => [...stored.keys()][index] ?? null,
    getItem: (key) => stored.get(key) ?? null,
    setItem: (key, text) => void stored.set(key, text),
    removeItem: (key) => void stored.delete(key),
    clear: () => stored.clear(),
  };
}
