import type { IdChange } from '#connector';
import { throwAsync } from '../core/errors';
import { type Fields, isRecord } from '../core/records';
import type { EpisodeId } from '../levels/model/episodePacks';
import { LevelTypes } from '../levels/model/Level';
import { changeOwnerOfRecord } from '../player/store/changeOwnerOfRecord';
import { TYPES } from '../player/store/storageKeys';
import { vandrel } from '../vandrel';

/** Texts by slot, the one written longest ago first. A slot's name is no number, so that records keep this order. */
type Slots = Record<string, string>;

const MAX_SLOTS = 10;

/** Unfinished levels, on this device only. */
class Saver {
  /** How many accounts have played before in this run. A game that was begun under another one saves nothing here. */
  ownerNumber = 0;

  constructor(private readonly suffix = '') {}

  /** Read when called: the keys get their prefix at the start. */
  private get key(): string {
    return TYPES.GAME_SAVE + this.suffix;
  }

  getStoreSlot(episode: EpisodeId = 0, level = 0): string {
    return `${level}x${episode}`;
  }

  load<T extends object>(episode: EpisodeId, level: number, language?: string): T | undefined {
    const slot = this.getStoreSlot(episode, level);
    const slots = this.loadSlots();
    const text = slots[asideSlot(slot, language)] ?? slots[slot];
    if (text === undefined) return undefined;
    const record = parseRecord(text);
    if (record) return record as T;
    throwAsync(`GameSaver dropped the broken save ${slot}`);
    this.remove(episode, level);
    return undefined;
  }

  /** The puzzle of another language is put aside, not lost: begun anew, its cells would pay their coins again. */
  save(record: object, episode: EpisodeId, level: number): void {
    const slots = this.loadSlots();
    const slot = this.getStoreSlot(episode, level);
    const text = JSON.stringify(record);
    const former = slots[slot];
    const formerLanguage = readLanguage(former);
    if (formerLanguage) slots[asideSlot(slot, formerLanguage)] = former!;
    delete slots[asideSlot(slot, readLanguage(text))];
    delete slots[slot];
    const names = Object.keys(slots);
    for (const name of names.slice(0, Math.max(0, names.length - MAX_SLOTS + 1))) delete slots[name];
    slots[slot] = text;
    vandrel.dataLoader.save(this.key, slots);
  }

  /** What is kept of the same place in other languages. */
  listOthers(episode: EpisodeId, level: number, language: string): Fields[] {
    const slot = this.getStoreSlot(episode, level);
    return Object.entries(this.loadSlots())
      .filter(([name]) => name === slot || name.startsWith(asideSlot(slot)))
      .map(([, text]) => parseRecord(text))
      .filter((record) => record !== undefined)
      .filter((record) => typeof record.language === 'string' && record.language !== language);
  }

  remove(episode: EpisodeId, level: number): void {
    const slots = this.loadSlots();
    const slot = this.getStoreSlot(episode, level);
    for (const name of Object.keys(slots))
      if (name === slot || name.startsWith(asideSlot(slot))) delete slots[name];
    vandrel.dataLoader.save(this.key, slots);
  }

  reset(): void {
    vandrel.dataLoader.save(this.key, {});
  }

  /** The words and the unpaid coins in them wait here for the account that has found them. */
  changeOwner(ids: IdChange): void {
    changeOwnerOfRecord(this.key, ids);
    this.ownerNumber++;
  }

  private loadSlots(): Slots {
    const stored = vandrel.dataLoader.load(this.key);
    return isRecord(stored) ? { ...(stored as Slots) } : {};
  }
}

export const GameSaver = new Saver();
/** The daily cup plays levels of the map, which may lie there half-played. */
export const CupSaver = new Saver(`_${LevelTypes.DAILYCUP}`);

export function changeOwnerOfSaves(ids: IdChange): void {
  for (const saver of [GameSaver, CupSaver]) saver.changeOwner(ids);
}

const asideSlot = (slot: string, language = '') => `${slot}-${language}`;

function parseRecord(text: string): Fields | undefined {
  try {
    const record: unknown = JSON.parse(text);
    return isRecord(record) ? record : undefined;
  } catch {
    return undefined;
  }
}

function readLanguage(text?: string): string | undefined {
  return /"language":"(\w+)"/.exec(text ?? '')?.[1];
}
