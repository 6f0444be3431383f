import type { Next } from '../../core/ActionPlayer';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import { findLocation } from './HoseLocation';

/** A page of the map as the scroll sees it. */
export class Page {
  readonly comingSoon: boolean;
  /** Set by the view. */
  onScroll: () => void = EMPTY_FUNCTION;
  /** Set by a view that opens or closes its page with a movement. */
  onAnimateOpen?: (done: Next) => void;
  onAnimateClose?: (done: Next) => void;

  constructor(
    readonly pageNo: number,
    /** In pages. */
    public offsetFromCenter: number,
  ) {
    this.comingSoon = pageNo === findLocation().getTotalStages();
  }

  isComingSoon(): boolean {
    return this.comingSoon;
  }

  isCurrent(): boolean {
    return this.pageNo === findLocation().stage;
  }
  isPassed(): boolean {
    return this.pageNo < findLocation().stage;
  }
  /** The player may still win something here, or has. */
  isOpened(): boolean {
    const location = findLocation();
    return this.isPassed() || (this.isCurrent() && !location.isCompleted());
  }

  getResourcesBundleId(): string {
    return `page_${this.pageNo}_view_resources`;
  }

  setOffsetFromCenter(offset: number): void {
    this.offsetFromCenter = offset;
    this.onScroll();
  }
}
