/*
 * Keeps whether one sticker is open and whether it is still marked as new, and passes changes on
 * to its listeners and its book. Opening sets the mark, and setting or clearing a mark stores the
 * whole book, so a sticker never writes anything by itself. What the book stores is read back from
 * these fields, which therefore have to be up to date before the mark is changed.
 */
import type { FrameHandle } from '#engine';
import { EventEmitter } from '../../core/EventEmitter';
import { vandrelEvents } from '../../core/vandrelEvents';
import { vandrel } from '../../vandrel';
import type { StickersCollection } from './StickersCollection';
import { StickerView } from './views/StickerView';

export type Rarity = 'regular' | 'rare';

export interface StickerOptions {
  collection: StickersCollection;
  state: number;
  image: FrameHandle | undefined;
  rarity: Rarity;
  /** Key of a text. */
  title: string;
  attention: boolean;
}

/** One of the nine pictures of a collection. */
export class Sticker extends EventEmitter<{ update: [] }> {
  static readonly STATE_CLOSED = 0;
  static readonly STATE_OPENED = 1;
  /** Where a sticker comes from, as the metrics call it. */
  static readonly SOURCES = {
    joker: 'joker',
    buy: 'buy',
    level: 'level',
    dailyTasks: 'daily',
    support: 'support',
    weeklyGoals: 'weekly',
    tutorial: 'tutorial',
  } as const;

  readonly collection: StickersCollection;
  readonly image: FrameHandle | undefined;
  readonly rarity: Rarity;
  readonly title: string;
  state: number;
  /** Newly opened and not yet looked at. */
  attention: boolean;
  /** A draw has fallen on it while it was open. Not stored. */
  duplicate = false;

  constructor(options: StickerOptions) {
    super();
    this.collection = options.collection;
    this.image = options.image;
    this.rarity = options.rarity;
    this.title = options.title;
    this.state = options.state;
    // A stored mark on a closed sticker is dropped. The state must be assigned first, because
    // isOpen reads it.
    this.attention = options.attention && this.isOpen();
  }

  open(source: string = vandrelEvents.EARN.OTHER): void {
    // A second opening changes nothing: no new mark, no event and no second entry in the metrics.
    if (this.isOpen()) return;
    this.state = Sticker.STATE_OPENED;
    // This already saves the book, so the new state has to be set before it.
    this.setAttention(true);
    this.trigger('update');
    vandrel.metrics.logEvent(vandrelEvents.STICKER_OPEN + source);
  }

  setAttention(attention: boolean): void {
    const { book } = this.collection;
    // Set before the calls below, since saving collects the marks from the stickers.
    this.attention = attention;
    this.trigger('update');
    book.onChangeAttentionListener();
    book.save();
  }

  hasAttention(): boolean {
    return this.attention;
  }

  getState(): number {
    return this.state;
  }

  isOpen(): boolean {
    return this.state === Sticker.STATE_OPENED;
  }

  isRare(): boolean {
    return this.rarity === 'rare';
  }

  getViewClass(): typeof StickerView {
    return StickerView;
  }
}
