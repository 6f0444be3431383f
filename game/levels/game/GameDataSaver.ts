/*
 * Keeps the notes of many keys in one stored table. An instance reads and writes the entry under
 * its own key, and a save writes the whole table back with the other entries kept; Reset drops
 * them all together.
 */
import { shape } from '../../core/shapes';
import { SLOT_MAIN } from '../../player/store/slots';
import { TYPES } from '../../player/store/storageKeys';
import { vandrel } from '../../vandrel';

type Data = Record<string, unknown>;

const loadAll = () => vandrel.dataLoader.read(TYPES.GAME_DATA, shape.table(shape.unknown()));

/** Notes of a game, gone when another progress is loaded from the server. */
export class GameDataSaver {
  constructor(readonly key: string) {}

  static Create(name: string): GameDataSaver {
    return new GameDataSaver(name + SLOT_MAIN);
  }

  static Reset(): void {
    vandrel.dataLoader.remove(TYPES.GAME_DATA);
  }

  save(value: unknown): void {
    vandrel.dataLoader.save(TYPES.GAME_DATA, { ...loadAll(), [this.key]: value });
  }

  load<T = unknown>(): T | undefined {
    return loadAll()[this.key] as T | undefined;
  }

  add(fields: Data): void {
    // A shallow merge: nested objects are replaced whole. With nothing saved yet, the fields alone
    // are stored.
    this.save({ ...this.load<Data>(), ...fields });
  }

  clear(): void {
    // Afterwards load gives undefined, as for a key never saved.
    this.save(undefined);
  }

  loadAndClear<T = unknown>(): T | undefined {
    const value = this.load<T>();
    if (value !== undefined) this.clear();
    return value;
  }
}
