import { addEntry } from '../../core/addEntry';
import { PseudoRandom } from '../../core/PseudoRandom';
import { shape } from '../../core/shapes';
import type { BoosterAmounts } from '../../player/rewards/RewardRecord';
import { TYPES } from '../../player/store/storageKeys';
import { registerSyncTable, storeTable } from '../../player/sync/SyncAdapters';
import { readServerCopy } from '../../player/sync/serverCopy';
import { vandrel } from '../../vandrel';
import type { Booster } from './Booster';
import { BOOSTER_TYPES, type BoosterEntry, type BoosterType, getBoosterPrice } from './boosterTable';

declare module '../../player/sync/SyncAdapters' {
  interface SyncTables {
    boosters: BoosterAmounts;
  }
}

type BoosterId = number | string;

const INITIAL_AMOUNT = 1;
const AMOUNTS = shape.table(shape.count(0));

/** How many boosters the player holds. Raises nothing itself: each booster tells its button. */
export class Boosters {
  // The same in all of the maker's games: rewards and stored amounts name a booster by them.
  static readonly TYPE_CELL = 0;
  static readonly TYPE_LINE = 1;
  static readonly TYPE_COLOR = 2;
  static readonly TYPE_HINT = 3;
  static readonly TYPE_WILDCARD = 4;
  static readonly TYPE_COMBO = 5;
  static readonly TYPE_MOVES = 6;
  static readonly TYPE_MULTICOLOR = 7;
  static readonly TYPE_BRUSH = 8;
  static readonly TYPE_DISCOVER = 9;
  static readonly TYPE_MAGNET = 10;
  static readonly TYPE_DICE = 11;
  static readonly TYPE_JOKERS = 12;
  static readonly TYPE_HIGHLIGHT = 13;
  static readonly TYPE_EYE = 14;
  static readonly TYPE_MAGNIFIER = 15;
  static readonly TYPE_SHUFFLE = 16;
  static readonly TYPE_TILE_SHUFFLE = 17;
  static readonly TYPE_UNDO = 18;
  static readonly TYPE_REPLACE_ALL = 20;
  static readonly TYPE_CLEAR_PIECES = 21;
  static readonly TYPE_UNDO_PIECE = 22;
  static readonly TYPE_VACUUM = 23;
  static readonly TYPE_OPEN_LETTER = 24;
  static readonly TYPE_BOMB = 25;

  static readonly TYPES = BOOSTER_TYPES;
  static readonly INIT_AMOUNT = INITIAL_AMOUNT;

  /** Those of this game, by id. Each is entered by its own file (`registerBooster`). */
  static readonly CONFIG: Record<BoosterId, BoosterEntry> = {};

  /** What is given when the game has no booster of the wanted class. */
  static readonly SUBSTITUTION_CHAINS: Partial<Record<BoosterType, readonly BoosterType[]>> = {
    expensive: ['expensive', 'medium', 'cheap'],
    medium: ['medium', 'cheap'],
  };

  readonly boosterIds = Boosters.listBoostersIds();
  readonly boosterBeforeIds = Boosters.listBoostersBeforeIds();
  readonly boosters: Record<BoosterId, Booster> = {};
  /** Amounts by id. */
  data: BoosterAmounts = {};

  constructor(isNewPlayer: boolean) {
    for (const id of [...this.boosterBeforeIds, ...this.boosterIds]) {
      const row = Boosters.CONFIG[id]!;
      this.boosters[id] = new row.model(id, row);
    }
    if (isNewPlayer) this.initialize();
    else this.load();
  }

  /** By rising id, whichever file has loaded first. */
  static listBoostersIds(): number[] {
    return Object.keys(Boosters.CONFIG).map(Number);
  }

  /** Chosen before a level begins. This game has none. */
  static listBoostersBeforeIds(): number[] {
    return [];
  }

  static isType(value: BoosterId): value is BoosterType {
    return Object.values<BoosterId>(BOOSTER_TYPES).includes(value);
  }

  /** Price of an id or of a price class. */
  static getPrice(value: BoosterId): number {
    return getBoosterPrice(Boosters.isType(value) ? value : Boosters.CONFIG[value]!.type);
  }

  // What is stored

  /** Who has lost the user record counts as new, and keeps the boosters. */
  initialize(): void {
    this.load();
    this.addInitAmount();
  }

  load(): void {
    this.data = vandrel.dataLoader.read(TYPES.BOOSTERS, AMOUNTS);
  }

  save(withSync?: boolean): void {
    storeTable('boosters', TYPES.BOOSTERS, this.data, withSync === false);
  }

  updateInfo(record: unknown): void {
    this.data = readServerCopy<BoosterAmounts>(AMOUNTS, record, this.data);
    this.save(false);
    this.addInitAmount();
  }

  /** One of each that a new player, or the server's copy, lacks. */
  addInitAmount(): void {
    const missing = this.listAll().filter(({ id }) => !(id in this.data));
    for (const { id } of missing) this.data[id] = INITIAL_AMOUNT;
    if (missing.length) this.save();
  }

  // Amounts

  getAmount(id: BoosterId): number {
    return this.data[id] ?? 0;
  }
  has(id: BoosterId): boolean {
    return this.getAmount(id) > 0;
  }
  take(id: BoosterId, amount = 1): void {
    if (this.has(id)) this.setAmount(id, Math.max(0, this.getAmount(id) - amount));
  }
  add(id: BoosterId, amount = 1): void {
    this.setAmount(id, this.getAmount(id) + amount);
  }
  setAmount(id: BoosterId, amount: number): void {
    if (amount === this.getAmount(id)) return;
    this.data[id] = amount;
    this.save();
    this.getBoosterById(id)?.onChange();
  }

  // The boosters of this game

  getBoosterById<B extends Booster = Booster>(id: BoosterId): B | undefined {
    return this.boosters[id] as B | undefined;
  }
  listBoosters(): Booster[] {
    return this.boosterIds.map((id) => this.boosters[id]!);
  }
  listBoostersBefore(): Booster[] {
    return this.boosterBeforeIds.map((id) => this.boosters[id]!);
  }
  listAll(): Booster[] {
    return [...this.listBoostersBefore(), ...this.listBoosters()];
  }

  getIdByType(type: BoosterType): number | undefined {
    const fitting = this.listAll().filter((booster) => booster.type === type);
    return PseudoRandom.GET().choose(fitting)?.id;
  }

  substituteByChain(type: BoosterType): number | undefined {
    for (const other of Boosters.SUBSTITUTION_CHAINS[type] ?? [type]) {
      const id = this.getIdByType(other);
      if (id !== undefined) return id;
    }
    return undefined;
  }

  getCheapestId(): number | undefined {
    const { CHEAP, MEDIUM, EXPENSIVE } = BOOSTER_TYPES;
    return this.getIdByType(CHEAP) ?? this.getIdByType(MEDIUM) ?? this.getIdByType(EXPENSIVE);
  }

  // Rewards

  /** Ids and amounts for a reward that names ids or price classes. */
  resolveRewardBoosters(reward: BoosterAmounts): BoosterAmounts {
    const result: BoosterAmounts = {};
    let valueBefore = 0;
    for (const [key, amount] of Object.entries(reward)) {
      if (!amount) continue;
      if (!Boosters.isType(key)) {
        if (this.boosters[key]) addTo(result, key, amount);
      } else if (key.startsWith('before_')) valueBefore += amount * getBoosterPrice(key);
      else addTo(result, this.substituteByChain(key), amount);
    }
    for (const [id, amount] of Object.entries(this.substituteBefore(valueBefore))) addTo(result, id, amount);
    return result;
  }

  /**
   * Boosters that are used before a level count for half their price here, since this game has none. The dearest goes
   * into that as often as it fits, and the cheapest covers what is left: so a better place in a cup wins more.
   */
  substituteBefore(value: number): BoosterAmounts {
    const result: BoosterAmounts = {};
    let rest = value / 2;
    const ids = [...this.boosterIds].sort((a, b) => Boosters.getPrice(b) - Boosters.getPrice(a));
    for (const [index, id] of ids.entries()) {
      const times = rest / Boosters.getPrice(id);
      const amount = index === ids.length - 1 ? Math.ceil(times) : Math.floor(times);
      if (amount) result[id] = amount;
      rest -= amount * Boosters.getPrice(id);
    }
    return result;
  }
}

/** Called while the booster's file loads. */
export function registerBooster<Model extends Booster>(id: number, entry: BoosterEntry<Model>): void {
  addEntry(Boosters.CONFIG, String(id), entry);
}

function addTo(amounts: BoosterAmounts, id: BoosterId | undefined, amount: number): void {
  if (id !== undefined) amounts[id] = (amounts[id] ?? 0) + amount;
}

registerSyncTable('boosters', {
  blank: {},
  getInfo: () => vandrel.boosters.data,
  updateInfo: (record) => vandrel.boosters.updateInfo(record),
});
