import { EMPTY_FUNCTION } from '../../core/callbacks';
import { vandrel } from '../../vandrel';
import type { HoseLocation } from './HoseLocation';

/** A page of the map as the scroll sees it. */
export class Page {
  readonly comingSoon: boolean;
  /** Set by the view. */
  onScroll: () => void = EMPTY_FUNCTION;

  constructor(
    readonly pageNo: number,
    /** In pages. */
    public offsetFromCenter: number,
  ) {
    this.comingSoon = pageNo === vandrel.meta.getSelectedLocation<HoseLocation>()!.getTotalStages();
  }

  isComingSoon(): boolean {
    return this.comingSoon;
  }

  getResourcesBundleId(): string {
    return `page_${this.pageNo}_view_resources`;
  }

  setOffsetFromCenter(offset: number): void {
    this.offsetFromCenter = offset;
    this.onScroll();
  }
}
