import type { Next } from '../../core/ActionPlayer';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import { EventEmitter } from '../../core/EventEmitter';
import { rangeArray } from '../../core/lists';
import { clamp } from '../../core/texts';
import { vandrel } from '../../vandrel';
import { Page } from './Page';

const NEXT_PAGE_SECONDS = 1;

interface PagingScrollEvents {
  addPage: [page: Page];
  removePage: [pageNo: number];
  scroll: [seconds: number, position: number, done: Next];
}

/**
 * The strip of the map's pages: where it stands, and which pages are near enough to be kept. Raises "addPage",
 * "removePage", and "scroll" with a call-back for the end of the movement.
 */
export class PagingScroll extends EventEmitter<PagingScrollEvents> {
  /** Kept on each side of the one in the middle. */
  static readonly VISIBLE_PAGES = 1;

  readonly pages = new Map<number, Page>();
  /** In pages: 2 shows page 2 in the middle. */
  currentPosition = 0;
  maxScrollPosition: number;

  /** The page after the last episode has its number. */
  constructor(readonly maxCountOfPages: number) {
    super();
    this.maxScrollPosition = maxCountOfPages;
    this.updateVisiblePages();
  }

  getCurrentPosition(): number {
    return this.currentPosition;
  }
  listVisiblePages(): Page[] {
    return [...this.pages.values()].sort((a, b) => a.pageNo - b.pageNo);
  }
  isPageVisible(pageNo: number): boolean {
    return this.pages.has(pageNo);
  }

  addPage(pageNo: number): void {
    const page = new Page(pageNo, pageNo - this.currentPosition);
    this.pages.set(pageNo, page);
    this.trigger('addPage', page);
  }

  removePage(pageNo: number): void {
    this.pages.delete(pageNo);
    this.trigger('removePage', pageNo);
  }

  updateVisiblePages(): void {
    const middle = Math.round(this.currentPosition);
    const first = Math.max(0, middle - PagingScroll.VISIBLE_PAGES);
    const last = Math.min(this.maxCountOfPages, middle + PagingScroll.VISIBLE_PAGES);
    for (const { pageNo } of this.listVisiblePages()) {
      if (pageNo < first || pageNo > last) this.removePage(pageNo);
    }
    for (const pageNo of rangeArray(first, last)) {
      if (!this.isPageVisible(pageNo)) this.addPage(pageNo);
    }
  }

  /** A wide screen may scroll further. */
  updateScrollRange(extra: number): void {
    this.maxScrollPosition = this.maxCountOfPages + extra;
  }

  updatePagesOffset(): void {
    for (const page of this.pages.values()) page.setOffsetFromCenter(page.pageNo - this.currentPosition);
  }

  reset(): void {
    for (const { pageNo } of this.listVisiblePages()) this.removePage(pageNo);
    this.currentPosition = 0;
  }

  // Moving

  animateOpen(done: Next, pageNo: number): void {
    const page = this.pages.get(pageNo);
    if (page?.onAnimateOpen) page.onAnimateOpen(done);
    else done();
  }
  animateClose(done: Next, pageNo: number): void {
    const page = this.pages.get(pageNo);
    if (page?.onAnimateClose) page.onAnimateClose(done);
    else done();
  }

  gotoNextPage(done: Next, position: number): void {
    vandrel.effects.fire('ui.pagingscroll.next');
    this.scrollToLevel(NEXT_PAGE_SECONDS, position, done);
  }

  /** To the page that the position is on. */
  scrollToLevel(seconds: number, position: number, done?: Next): void {
    this.scrollToPosition(seconds, Math.floor(position), done);
  }

  scrollToPosition(seconds: number, position: number, done: Next = EMPTY_FUNCTION): void {
    const target = clamp(position, 0, this.maxScrollPosition);
    if (target === this.currentPosition) {
      done();
      return;
    }
    const isOtherPage = Math.round(target) !== Math.round(this.currentPosition);
    this.currentPosition = target;
    if (isOtherPage) this.updateVisiblePages();
    this.updatePagesOffset();
    this.trigger('scroll', seconds, target, () => {
      this.updatePagesOffset();
      done();
    });
  }
}
