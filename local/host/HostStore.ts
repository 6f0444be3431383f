import type { Store } from '../Store';
import type { Handset, HandsetStorage } from './Handset';
import { FIRST_PHONE } from './settings';

/** "host-app:key" on the first phone, "host-app@anna:key" on another. */
const KEY = /^host-(?<store>[^@:]+)(@(?<phone>[^:]+))?:/;

/**
 * Texts that the app keeps, outside of the page's own records: they survive a reload and a killed page, and nothing
 * that the page does to its own storage reaches them through the bridge.
 */
export class HostStore implements Store<string> {
  private readonly prefix: string;

  constructor(
    private readonly handset: Handset,
    name: string,
    phoneName: string,
  ) {
    this.prefix = phoneName === FIRST_PHONE ? `host-${name}:` : `host-${name}@${phoneName}:`;
  }

  get(key: string): string | undefined {
    return this.handset.storage.getItem(this.prefix + key) ?? undefined;
  }

  set(key: string, text: string): void {
    this.handset.storage.setItem(this.prefix + key, text);
  }

  delete(key: string): void {
    this.handset.storage.removeItem(this.prefix + key);
  }

  /** By key. */
  list(): [key: string, text: string][] {
    return listKeys(this.handset.storage)
      .filter((key) => key.startsWith(this.prefix))
      .map((key) => key.slice(this.prefix.length))
      .sort()
      .map((key) => [key, this.get(key)!]);
  }

  clear(): void {
    for (const [key] of this.list()) this.delete(key);
  }
}

export class RecordStore<T> implements Store<T> {
  constructor(private readonly texts: Store<string>) {}

  get(key: string): T | undefined {
    const text = this.texts.get(key);
    return text === undefined ? undefined : JSON.parse(text);
  }

  set(key: string, value: T): void {
    this.texts.set(key, JSON.stringify(value));
  }

  delete(key: string): void {
    this.texts.delete(key);
  }

  list(): [key: string, value: T][] {
    return this.texts.list().map(([key, text]) => [key, JSON.parse(text)]);
  }

  clear(): void {
    this.texts.clear();
  }
}

/** Every key of every phone. */
export function listHostKeys(storage: HandsetStorage): { key: string; store: string; phone: string }[] {
  return listKeys(storage).flatMap((key) => {
    const groups = KEY.exec(key)?.groups;
    return groups ? [{ key, store: groups.store!, phone: groups.phone ?? FIRST_PHONE }] : [];
  });
}

function listKeys(storage: HandsetStorage): string[] {
  return Array.from({ length: storage.length }, (_, index) => storage.key(index)!);
}
