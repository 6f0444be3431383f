/** Where stored texts live. Everything above it writes JSON text and knows nothing of the place. */
export interface StorageBackend {
  getItem(key: string): string | null | undefined;
  setItem(key: string, text: string): void;
  removeItem(key: string): void;
  /** Every stored key that begins with the prefix, with its text. */
  getData(prefix: string): Record<string, string>;
  clearData(prefix: string): void;
  /** Runs once at start, before anything is read. */
  initialize?(done: () => void): void;
  /** False when nothing can be stored, or no longer; a backend that cannot tell has no such member. */
  supported?: boolean;
  /** The player has been told. */
  alerted?: boolean;
}

/** What the bucket store needs of the backend below it: some keep texts only asynchronously. */
export interface InnerStorage {
  getItem?(key: string): string | null | undefined;
  setItem?(key: string, text: string): void;
  getItemAsync?(key: string): Promise<string | null | undefined>;
  setItemAsync?(key: string, text: string): Promise<void>;
  initialize?(done: () => void): void;
}
