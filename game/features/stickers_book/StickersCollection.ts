import type { FrameHandle } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { EventEmitter } from '../../core/EventEmitter';
import { humanReadableNumber } from '../../core/texts';
import { vandrelEvents } from '../../core/vandrelEvents';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { RewardsConfig } from '../../player/rewards/RewardsConfig';
import { RewardsList } from '../../player/rewards/RewardsList';
import { vandrel } from '../../vandrel';
import { type Rarity, Sticker } from './Sticker';
import type { StickersBook } from './StickersBook';

export interface CollectionInfo {
  isPrizeCollected: boolean;
  /** The nine states. */
  stickers: number[];
}

export interface CollectionOptions extends CollectionInfo {
  book: StickersBook;
  index: number;
  attention: number[];
}

/** Between two collections' unlock levels, in half episodes: the first ones come faster. */
const UNLOCK = { earlyStep: 2.666, lateStep: 5.333, lateFrom: 13.2 };

/** Nine stickers of one theme, and the prize for having them all. */
export class StickersCollection extends EventEmitter<{ update: []; complete: []; hideAttention: [] }> {
  static readonly STICKERS_IN_COLLECTION = 9;
  /** For a duplicate. */
  static readonly REGULAR_POINTS = 5;
  static readonly RARE_POINTS = 25;
  /** Make one joker. */
  static readonly GOAL_POINTS = 200;
  static readonly RARITIES = ['regular', 'rare'] as const;
  /** So many of a collection's first stickers are rare; the list repeats itself. */
  static readonly RARE_STICKERS_CONFIG = [3, 4, 4, 3, 4, 3, 5, 4, 5, 5] as const;

  readonly book: StickersBook;
  readonly index: number;
  /** Key of a text. */
  readonly title: string;
  readonly icon: FrameHandle | undefined;
  readonly stickers: readonly Sticker[];
  isPrizeCollected: boolean;
  isCompleted = false;
  /** Its icon keeps the old progress until the joker's sticker has landed on it. */
  jokerAnimationActive = false;

  constructor({ book, index, isPrizeCollected, stickers, attention }: CollectionOptions) {
    super();
    this.book = book;
    this.index = index;
    this.title = `Collection.${index}.Title`;
    this.icon = bundles.stickers_book_window?.frames[`collection${index}_png`];
    this.isPrizeCollected = isPrizeCollected;
    const bundle = bundles[StickersCollection.getCollectionBundle(index)];
    this.stickers = stickers.map((state, place) => {
      const sticker = new Sticker({
        collection: this,
        state,
        image: bundle?.frames[`sticker_${place}_png`],
        rarity: this.calculateRarity(place),
        title: `Sticker.${index}.${place}.Title`,
        attention: Boolean(attention[place]),
      });
      sticker.on('update', () => this.checkCompleted());
      return sticker;
    });
    this.checkCompleted();
  }

  static getCollectionBundle(index: number): string {
    return `collection_${index}`;
  }

  static getCollectionReward(index: number): RewardRecord {
    const prizes = RewardsConfig.StickersBook;
    return prizes[index % prizes.length]!;
  }

  calculateRarity(place: number): Rarity {
    const counts = StickersCollection.RARE_STICKERS_CONFIG;
    return place < counts[this.index % counts.length]! ? 'rare' : 'regular';
  }

  getInfo(): CollectionInfo {
    return {
      isPrizeCollected: this.isPrizeCollected,
      stickers: this.stickers.map((sticker) => sticker.getState()),
    };
  }

  // Progress and prize

  private checkCompleted(): void {
    if (this.isCollected()) {
      this.isCompleted = true;
      this.trigger('complete');
    }
    this.trigger('update');
  }

  getOpenedStickersAmount(): number {
    return this.stickers.filter((sticker) => sticker.isOpen()).length;
  }

  isCollected(): boolean {
    return this.getOpenedStickersAmount() === StickersCollection.STICKERS_IN_COLLECTION;
  }

  /** Gives the prize in the step that marks it as taken; a window only shows it. Undefined when none is due. */
  onPrizeCollect(): RewardsList | undefined {
    if (this.isPrizeCollected || !this.isCollected()) return undefined;
    const { meta } = vandrel;
    const prize = new RewardsList(StickersCollection.getCollectionReward(this.index), {
      event: vandrelEvents.EARN.STICKERS_BOOK,
      toMainWorld: meta.selectedLocationId !== meta.getMainLocationId(),
    });
    this.isPrizeCollected = true;
    prize.receiveRewards();
    this.book.save();
    vandrel.dataLoader.processSaveQueue();
    this.trigger('update');
    return prize;
  }

  // Availability

  getAvailableLevel(): number {
    const { level } = vandrel.config.availables.STICKERS_BOOK;
    if (level === undefined) return 1;
    let floatLevel = Number(level);
    for (let earlier = 0; earlier < this.index; earlier++) {
      floatLevel += floatLevel < UNLOCK.lateFrom ? UNLOCK.earlyStep : UNLOCK.lateStep;
    }
    return humanReadableNumber({ floatLevel });
  }

  isAvailable(): boolean {
    return vandrel.user.getVirtualLevel() >= this.getAvailableLevel();
  }

  // Attention

  /** The number of stickers that have it. */
  hasAttention(): number {
    return this.stickers.filter((sticker) => sticker.hasAttention()).length;
  }

  getAttentionInfo(): boolean[] {
    return this.stickers.map((sticker) => sticker.hasAttention());
  }

  updateAttention(flags: readonly (number | boolean)[]): void {
    for (const [place, sticker] of this.stickers.entries()) {
      const attention = Boolean(flags[place]);
      // Every change writes the whole book.
      if (attention !== sticker.hasAttention()) sticker.setAttention(attention);
    }
  }

  resetAttention(): void {
    this.updateAttention([]);
    this.trigger('hideAttention');
  }
}
