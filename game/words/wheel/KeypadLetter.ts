import { EventEmitter } from '../../core/EventEmitter';
import type { Status } from '../statuses';

/** One letter of the wheel. */
export class KeypadLetter extends EventEmitter<{ select: []; unselect: []; status: [status: Status] }> {
  selected = false;
  /** Set by its view, and gives it. */
  onLocateView: () => unknown = () => undefined;

  constructor(
    readonly symbol: string,
    /** On the wheel: 0 at the top, then clockwise. */
    public index: number,
  ) {
    super();
  }

  select(): void {
    this.selected = true;
    this.trigger('select');
  }

  unselect(): void {
    this.selected = false;
    this.trigger('unselect');
  }

  status(status: Status): void {
    this.selected = false;
    this.trigger('status', status);
  }

  shuffle(index: number): void {
    this.index = index;
  }
}
