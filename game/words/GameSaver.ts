import { throwAsync } from '../core/errors';
import { isRecord } from '../core/records';
import { TYPES } from '../player/store/storageKeys';
import { vandrel } from '../vandrel';

/** Texts by slot, the one written longest ago first. A slot's name is no number, so that records keep this order. */
type Slots = Record<string, string>;

const MAX_SLOTS = 10;

/** Unfinished levels, on this device only. */
export const GameSaver = {
  getStoreSlot(episode = 0, level = 0): string {
    return `${level}x${episode}`;
  },

  load<T extends object>(episode: number, level: number): T | undefined {
    const slot = GameSaver.getStoreSlot(episode, level);
    const text = loadSlots()[slot];
    if (text === undefined) return undefined;
    try {
      const record: unknown = JSON.parse(text);
      if (isRecord(record)) return record as T;
    } catch {
      // Reported below, as everything that is no record.
    }
    throwAsync(`GameSaver dropped the broken save ${slot}`);
    GameSaver.remove(episode, level);
    return undefined;
  },

  save(record: object, episode: number, level: number): void {
    const slots = loadSlots();
    delete slots[GameSaver.getStoreSlot(episode, level)];
    const names = Object.keys(slots);
    for (const name of names.slice(0, Math.max(0, names.length - MAX_SLOTS + 1))) delete slots[name];
    slots[GameSaver.getStoreSlot(episode, level)] = JSON.stringify(record);
    vandrel.dataLoader.save(TYPES.GAME_SAVE, slots);
  },

  remove(episode: number, level: number): void {
    const slots = loadSlots();
    delete slots[GameSaver.getStoreSlot(episode, level)];
    vandrel.dataLoader.save(TYPES.GAME_SAVE, slots);
  },

  reset(): void {
    vandrel.dataLoader.save(TYPES.GAME_SAVE, {});
  },
};

function loadSlots(): Slots {
  const stored = vandrel.dataLoader.load(TYPES.GAME_SAVE);
  return isRecord(stored) ? { ...(stored as Slots) } : {};
}
