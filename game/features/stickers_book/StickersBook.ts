/*
 * Runs the book of stickers: it draws them, turns duplicates into points and points into jokers,
 * and stores the result. Each collection is packed into one number, and load unpacks these into
 * new collection objects whose updates are passed on as the book's own. Changes to points, jokers
 * and marks end in save, which writes the progress and the marks under separate keys. The progress
 * goes through a sync table and the marks through a snapshot section, both registered at the end
 * and both reaching the book through vandrel.
 */
import { bundles } from '../../bundles/catalogue';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import { EventEmitter } from '../../core/EventEmitter';
import { PseudoRandom } from '../../core/PseudoRandom';
import { isRecord } from '../../core/records';
import { readAs, type Shape, shape, type ValueOf } from '../../core/shapes';
import { vandrelEvents } from '../../core/vandrelEvents';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { TYPES } from '../../player/store/storageKeys';
import { registerSnapshotSection } from '../../player/sync/SnapshotAdapters';
import { registerSyncTable, storeTable } from '../../player/sync/SyncAdapters';
import { readServerCopy } from '../../player/sync/serverCopy';
import { vandrel } from '../../vandrel';
import { WordGame } from '../../words/WordGame';
import type { Sticker } from './Sticker';
import { StickersCollection } from './StickersCollection';

declare module '../../core/config' {
  interface Availables {
    STICKERS_BOOK: Availability;
  }
}

declare module '../../player/sync/SyncAdapters' {
  interface SyncTables {
    stickersbook: BookInfo;
  }
}

const WORD = shape.count(0);
/** One word of bits for each collection. `shape.list` would drop a damaged word, and so move all later ones. */
const WORDS: Shape<number[]> = {
  ...shape.list(WORD),
  // Reads each word by itself, so a bad one becomes 0 in its own place: ['x', 1022] gives [0,
  // 1022].
  take: (words, path, onDamage) =>
    (words as unknown[]).map((word, index) => readAs(WORD, word, () => onDamage(`${path}.${index}`))),
};
const BOOK = shape.record({
  /** The nine states, the first as the highest bit, and as the lowest bit whether the prize was taken. */
  collections: WORDS,
  points: shape.count(0),
  jokers: shape.count(0),
  version: shape.unknown(),
});
export type BookInfo = ValueOf<typeof BOOK>;

const RARE_CHANCE = 0.1;
/**
 * Taken while this module loads, so StickersCollection must have been evaluated by then.
 */
const { STICKERS_IN_COLLECTION, GOAL_POINTS, RARE_POINTS, REGULAR_POINTS } = StickersCollection;

/** As much as others ask of a second book, which some games have. */
export interface SecondStickersBook {
  /** The number of stickers that a won level adds. */
  getLevelReward(): number;
}

interface BookEvents {
  update: [];
  updatePoints: [];
  updateJokersAmount: [jokers: number];
}

/** The collecting game beside the levels: draws open stickers, duplicates add up to jokers, a joker opens any. */
export class StickersBook extends EventEmitter<BookEvents> {
  /** In the order of the shop. */
  static readonly PRODUCTS = ['stickers2', 'stickers1', 'stickers0'] as const;
  static readonly getCollectionReward = StickersCollection.getCollectionReward;

  /**
   * Counted once for each book, and before the constructor's load, which needs the number.
   */
  readonly collectionsAmount = countCollections();
  collections: StickersCollection[] = [];
  points = 0;
  jokers = 0;
  /** Written back as it was read. */
  version: unknown;
  /** Drawn and not yet shown, the rare ones first. */
  newStickers?: Sticker[];
  /**
   * Holds a single listener, so assigning another replaces it. Stickers call it on every change of
   * a mark, and load calls it at its end.
   */
  onChangeAttentionListener: () => void = EMPTY_FUNCTION;

  constructor() {
    super();
    this.load();
  }

  // Availability and progress

  /** By a second book: this one then closes, and pays what was not claimed. */
  isReplaced(): boolean {
    return vandrel.stickersBook2 !== undefined;
  }

  isAvailable(): boolean {
    return !this.isReplaced() && vandrel.user.checkAvailable(vandrel.config.availables.STICKERS_BOOK);
  }

  /** Up to the first that is not. */
  getAvailableCollections(): StickersCollection[] {
    // A collection behind a locked one is left out even if it is available itself. With none
    // locked the index is -1, and the slice runs to the end.
    const locked = this.collections.findIndex((collection) => !collection.isAvailable());
    return this.collections.slice(0, locked < 0 ? undefined : locked);
  }

  getOpenedStickersAmount(): number {
    return this.getAvailableCollections().reduce((sum, one) => sum + one.getOpenedStickersAmount(), 0);
  }

  getCompletedCollectionsAmount(): number {
    return this.collections.filter((collection) => collection.isCompleted).length;
  }

  isCompleted(): boolean {
    // Asks for isCollected, not merely isCompleted. With no collections at all the answer is true.
    return this.collections.every((collection) => collection.isCollected());
  }

  /** The number of collections that have it. */
  hasAttention(): number {
    return this.collections.filter((collection) => collection.hasAttention()).length;
  }

  hasProgress(): boolean {
    return this.getOpenedStickersAmount() > 0 || this.points > 0 || this.jokers > 0;
  }

  getUnissuedPrizes(): RewardRecord[] {
    // Goes through all collections, not just the available ones, because a replaced book still has
    // to pay.
    return this.collections
      .filter(({ isCompleted, isPrizeCollected }) => isCompleted && !isPrizeCollected)
      .map(({ index }) => StickersBook.getCollectionReward(index));
  }

  collectionBundle(index: number): string {
    return StickersCollection.getCollectionBundle(index);
  }

  /** The daily report. */
  updateSeason(): void {
    if (!this.isAvailable()) return;
    const { STICKERS_DAU, STICKERS_COLLECTIONS: key } = vandrelEvents;
    vandrel.playSession.logEventOnce(STICKERS_DAU);
    vandrel.playSession.logEventOnce(key + this.getCompletedCollectionsAmount(), { key });
  }

  // The draw

  getLevelReward(): number {
    // Needs a current game, which is read without a check.
    return WordGame.currentGame!.getNormalizedLevelReward({ hard: 3, default: 1 }, 'match3');
  }

  /** Open stickers take part like closed ones. No sticker comes twice in one call, if there are enough. */
  givePrize(amount: number, source: string): void {
    const all = this.getAvailableCollections().flatMap(({ stickers }) => stickers);
    const [rare, regular] = splitByRarity(all);
    // Stickers of an earlier draw that have not been shown yet stay in the list, and the new ones
    // join them.
    const drawn = this.newStickers ?? [];
    let duplicates = 0;
    // The pools shrink below but this list does not, so its length only tells whether there is
    // anything to draw from.
    for (let count = 0; count < amount && all.length; count++) {
      // A roll of exactly 0.1 still counts as rare. If the rolled kind has run out, the other one
      // is used.
      const [rolled, other] = PseudoRandom.mathRandom() <= RARE_CHANCE ? [rare, regular] : [regular, rare];
      const pool = rolled.length ? rolled : other;
      const sticker = PseudoRandom.GET().choose(pool)!;
      // Removal prevents repeats, but only where the stickers suffice. Fifteen draws from nine
      // stickers would empty both pools, so there each sticker stays in and may come again.
      if (all.length >= amount) pool.splice(pool.indexOf(sticker), 1);
      // Where repeats are possible, a sticker opened earlier in the same call is found open here
      // and pays as a duplicate.
      if (sticker.isOpen()) {
        this.incPoints(sticker.isRare() ? RARE_POINTS : REGULAR_POINTS);
        sticker.duplicate = true;
        duplicates++;
      } else sticker.open(source);
      drawn.push(sticker);
    }
    if (duplicates) vandrel.metrics.logEvent(vandrelEvents.STICKER_DUPLICATE + source, { value: duplicates });
    // Sorts rare before regular and keeps the order of drawing within each kind.
    this.newStickers = splitByRarity(drawn).flat();
  }

  // Points and jokers

  incPoints(amount: number): void {
    this.points += amount;
    this.trigger('updatePoints');
    this.save();
  }

  isFullPoints(): boolean {
    return this.points >= GOAL_POINTS;
  }

  /** Stores nothing: the caller gives that many jokers as a reward, which stores both at once. */
  exchangePointsToJokers(): number {
    // With a goal of 200, 430 points give 2 jokers and leave 30; fewer than 200 give 0 and leave
    // the points as they are.
    const jokers = Math.floor(this.points / GOAL_POINTS);
    this.points -= jokers * GOAL_POINTS;
    this.trigger('updatePoints');
    return jokers;
  }

  addJokers(amount?: number): void {
    // A missing amount counts as one joker, and so does 0.
    this.setJokers(this.jokers + (amount || 1));
  }

  useJoker(): void {
    // The number is not checked, so the caller must make sure that there is a joker to use.
    this.setJokers(this.jokers - 1);
  }

  private setJokers(jokers: number): void {
    this.jokers = jokers;
    this.trigger('updateJokersAmount', jokers);
    this.save();
  }

  // Storage

  load(info: BookInfo = vandrel.dataLoader.read(TYPES.STICKERS_BOOK_INFO, BOOK)): void {
    // Read from storage even when the progress is handed in, so a server's copy does not bring
    // marks of its own.
    const attention = vandrel.dataLoader.read(TYPES.STICKERS_BOOK_ATTENTION, WORDS);
    this.version = info.version;
    this.points = info.points;
    this.jokers = info.jokers;
    // Every load builds new objects, so a collection or sticker kept from before no longer belongs
    // to the book.
    this.collections = Array.from({ length: this.collectionsAmount }, (_, index) => {
      // Nine states and the prize bit: 514 opens the first and ninth sticker with the prize not
      // taken. A collection without a word comes out closed.
      const bits = binaryToArray(info.collections[index], STICKERS_IN_COLLECTION + 1);
      const collection = new StickersCollection({
        book: this,
        index,
        stickers: bits.slice(0, STICKERS_IN_COLLECTION),
        isPrizeCollected: Boolean(bits[STICKERS_IN_COLLECTION]),
        attention: binaryToArray(attention[index], STICKERS_IN_COLLECTION),
      });
      collection.on('update', () => this.trigger('update'));
      return collection;
    });
    this.onChangeAttentionListener();
  }

  save(isFromServer?: boolean): void {
    // With the flag set, the table is stored without being sent to the server again.
    storeTable('stickersbook', TYPES.STICKERS_BOOK_INFO, this.getInfo(), isFromServer);
    vandrel.dataLoader.save(TYPES.STICKERS_BOOK_ATTENTION, this.getAttentionInfo());
  }

  reset(): void {
    // The version is carried over; everything else starts empty.
    this.load({ collections: [], points: 0, jokers: 0, version: this.version });
    this.save();
  }

  getInfo(): BookInfo {
    // The words end at the first locked collection, so the list can be shorter than the
    // collections. Load takes the missing ones as empty.
    const collections = this.getAvailableCollections().map((collection) => {
      const { stickers, isPrizeCollected } = collection.getInfo();
      return arrayToBinary([...stickers, isPrizeCollected]);
    });
    return { collections, points: this.points, jokers: this.jokers, version: this.version };
  }

  updateInfo(record: unknown): void {
    // Anything that is not a record leaves the book as it was.
    if (!isRecord(record)) return;
    this.load(readServerCopy(BOOK, record, this.getInfo()));
    this.save(true);
  }

  getAttentionInfo(): number[] {
    // Unlike the progress, this has a word for every collection, locked ones too.
    return this.collections.map((collection) => arrayToBinary(collection.getAttentionInfo()));
  }

  updateAttention(words: readonly number[]): void {
    for (const collection of this.collections) {
      // A collection for which there is no word gets nine zeros, which means no marks.
      collection.updateAttention(binaryToArray(words[collection.index], STICKERS_IN_COLLECTION));
    }
  }
}

function countCollections(): number {
  let count = 0;
  // Bundles must be numbered without a gap, as counting stops at the first index that has none.
  while (bundles[StickersCollection.getCollectionBundle(count)]) count++;
  return count;
}

function splitByRarity(stickers: readonly Sticker[]): [rare: Sticker[], regular: Sticker[]] {
  return [stickers.filter((one) => one.isRare()), stickers.filter((one) => !one.isRare())];
}

/** The first becomes the highest bit. */
function arrayToBinary(bits: readonly (number | boolean)[]): number {
  // Doubling shifts the earlier bits up: [1, 0, 1] goes 1, 2, 5. A boolean counts as 1 or 0.
  return bits.reduce<number>((word, bit) => word * 2 + Number(bit), 0);
}

function binaryToArray(word: number | undefined, length: number): number[] {
  // Reverses the packing, highest bit first: 5 with length 3 gives [1, 0, 1]. Bits above the
  // length are ignored.
  return Array.from({ length }, (_, index) => ((word ?? 0) >> (length - 1 - index)) & 1);
}

// Registered on import, when there may be no book yet, hence the optional calls.
registerSyncTable('stickersbook', {
  blank: { collections: [], points: 0, jokers: 0, version: 0 },
  getInfo: () => vandrel.stickersBook?.getInfo(),
  updateInfo: (record) => vandrel.stickersBook?.updateInfo(record),
});

registerSnapshotSection('stickersBookAttention', {
  getInfo: () => vandrel.stickersBook?.getAttentionInfo(),
  // Goes through the same reading as stored marks, so a damaged word clears the marks of one
  // collection only.
  updateInfo: (record) => vandrel.stickersBook?.updateAttention(readAs(WORDS, record)),
});
