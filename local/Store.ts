/** Records by key that outlive the page (on the phone) or the process (on the servers). Values are plain JSON. */
export interface Store<T> {
  get(key: string): T | undefined;
  /** A changed record is kept only when it is set again. */
  set(key: string, value: T): void;
  delete(key: string): void;
  list(): [key: string, value: T][];
  clear(): void;
}
