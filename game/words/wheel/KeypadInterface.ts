import type { Next } from '../../core/ActionPlayer';
import { EventEmitter, type EventMap } from '../../core/EventEmitter';
import type { Status } from '../statuses';
import type { KeypadLetter } from './KeypadLetter';

/** What a level asks of the place where its words are entered, whatever that looks like. */
export class KeypadInterface<Events extends EventMap<Events>> extends EventEmitter<Events> {
  /** The word stands on the board now. */
  markDiscovered(_word: string): void {}
  showUp(_done?: Next, _silent?: boolean): void {}
  status(_status: Status): void {}
  amountKeys(): number {
    return 0;
  }
  reset(): void {}
  findWordIndexes(_word: string): KeypadLetter[] {
    return [];
  }
  /** The level has ended. */
  stop(): void {}
}
