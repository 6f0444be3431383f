import { throwAsync } from '../core/errors';
import { isRecord } from '../core/records';
import { TYPES } from '../player/store/storageKeys';
import { vandrel } from '../vandrel';

/** Texts by slot, the one written longest ago first. A slot's name is no number, so that records keep this order. */
type Slots = Record<string, string>;

const MAX_SLOTS = 10;

/** Unfinished levels, on this device only. */
export class GameSaver {
  private slots?: Slots;

  getStoreSlot(episode = 0, level = 0): string {
    return `${level}x${episode}`;
  }

  load<T extends object>(episode: number, level: number): T | undefined {
    const slot = this.getStoreSlot(episode, level);
    const text = this.getSlots()[slot];
    if (text === undefined) return undefined;
    try {
      const record: unknown = JSON.parse(text);
      if (isRecord(record)) return record as T;
    } catch {
      // Reported below, as everything that is no record.
    }
    throwAsync(`GameSaver dropped the broken save ${slot}`);
    this.remove(episode, level);
    return undefined;
  }

  save(record: object, episode: number, level: number): void {
    const slots = this.getSlots();
    delete slots[this.getStoreSlot(episode, level)];
    const names = Object.keys(slots);
    for (const name of names.slice(0, Math.max(0, names.length - MAX_SLOTS + 1))) delete slots[name];
    slots[this.getStoreSlot(episode, level)] = JSON.stringify(record);
    this.store();
  }

  remove(episode: number, level: number): void {
    delete this.getSlots()[this.getStoreSlot(episode, level)];
    this.store();
  }

  private getSlots(): Slots {
    if (!this.slots) {
      const stored = vandrel.dataLoader.load(TYPES.GAME_SAVE);
      this.slots = isRecord(stored) ? (stored as Slots) : {};
    }
    return this.slots;
  }

  private store(): void {
    vandrel.dataLoader.save(TYPES.GAME_SAVE, this.getSlots());
  }
}
