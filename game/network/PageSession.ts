/** A small JSON store that outlives a reload of the page and ends with the page's session. */
export const PageSession = {
  storageAvailable: undefined as boolean | undefined,

  checkStorageAvailable(): boolean {
    PageSession.storageAvailable ??= probe();
    return PageSession.storageAvailable;
  },

  /** Nothing when the storage does not work or holds no JSON; null for a missing key. */
  get(key: string): unknown {
    if (!PageSession.checkStorageAvailable()) return undefined;
    try {
      return JSON.parse(sessionStorage.getItem(key) ?? 'null');
    } catch {
      return undefined;
    }
  },

  set(key: string, value: unknown): boolean {
    if (!PageSession.checkStorageAvailable()) return false;
    try {
      sessionStorage.setItem(key, JSON.stringify(value));
      return true;
    } catch {
      return false;
    }
  },

  remove(key: string): void {
    try {
      sessionStorage.removeItem(key);
    } catch {
      // What cannot be written was never stored.
    }
  },
};

function probe(): boolean {
  const key = 'pageSessionTest';
  const date = Date.now();
  try {
    sessionStorage.setItem(key, JSON.stringify({ date }));
    const { date: stored } = JSON.parse(sessionStorage.getItem(key)!) as { date: number };
    sessionStorage.removeItem(key);
    return stored === date;
  } catch {
    return false;
  }
}
