/**
 * What the app keeps for the page, outside of the page's own records: it survives a reload and a killed page, and
 * nothing that the page does to its own storage reaches it through the bridge.
 */
export class HostStore {
  constructor(private readonly prefix = 'host-app:') {}

  /** Looked up at every use: a page that is still blank may not touch the storage. */
  private get storage(): Storage {
    return globalThis.localStorage;
  }

  read(): Record<string, string> {
    return Object.fromEntries(this.listKeys().map((key) => [key, this.storage.getItem(this.prefix + key)!]));
  }

  get(key: string): string | null {
    return this.storage.getItem(this.prefix + key);
  }

  set(key: string, text: string): void {
    this.storage.setItem(this.prefix + key, text);
  }

  remove(key: string): void {
    this.storage.removeItem(this.prefix + key);
  }

  clear(): void {
    for (const key of this.listKeys()) this.remove(key);
  }

  private listKeys(): string[] {
    return Object.keys(this.storage)
      .filter((key) => key.startsWith(this.prefix))
      .map((key) => key.slice(this.prefix.length));
  }
}
