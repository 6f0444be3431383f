import { CallFunc, DelayTime, easeQuadraticActionOut, MoveTo, Node, Sequence } from '#engine';
import type { Next } from '../../core/ActionPlayer';
import { CENTER } from '../../scenes/components/alignments';
import { defineStyles } from '../../ui/styles/styles';
import { vandrel } from '../../vandrel';
import { ComingSoonLocationView } from './ComingSoonLocationView';
import { LocationView } from './LocationView';
import type { Page } from './Page';
import { PagesViewParallax } from './PagesViewParallax';
import type { PagingScroll } from './PagingScroll';

const STYLE = defineStyles('PagingScrollView', {
  height: 1200,
  position: CENTER,
  parallax: { speed: [0, 0.15], zIndex: [-1000, -999] },
});

/** The buttons come back after the map has moved. */
const REST_SECONDS = 0.6;

/** The map's pages side by side, each as wide as the screen. The player sees one, and its neighbours while it turns. */
export class PagingScrollView extends Node {
  readonly pages = new Map<number, LocationView>();
  /** Holds the pages. It moves, the view stands. */
  readonly container = new Node();
  private readonly parallax = new PagesViewParallax(this.container, STYLE.parallax);
  private onFinishScrolling?: Next;
  /** Those that nobody sees yet are loaded when the screen has come to rest, so that nothing stumbles. */
  private readonly waitingPages = new Set<LocationView>();

  constructor(readonly pagingScroll: PagingScroll) {
    super();
    this.setAnchorPoint(0.5, 0);
    this.addChild(this.container);
    pagingScroll.on('addPage', (page: Page) => this.addPage(page), this);
    const scrollTo = (seconds: number, position: number, done: Next) =>
      this.scrollTo(seconds, position, done);
    pagingScroll.on('scroll', scrollTo, this);
    for (const page of pagingScroll.listVisiblePages()) this.addPage(page);
    this.onResize();
  }

  onResize(): void {
    this.setContentSize(vandrel.resolution.getBgSize().width, STYLE.height);
    this.setAlignment(STYLE.position);
    this.parallax.updateScale();
    this.scrollTo(0, this.pagingScroll.getCurrentPosition());
  }

  scrollTo(seconds: number, position: number, done?: Next): void {
    const { container } = this;
    this.showPages(true);
    container.stopAllActions();
    const x = -position * this.width;
    const interrupted = this.onFinishScrolling;
    this.onFinishScrolling = done;
    if (seconds) {
      const move = new MoveTo(seconds, x, 0).easing(easeQuadraticActionOut());
      container.runAction(new Sequence(move, new CallFunc(() => this.finishScrolling())));
    } else {
      container.setPosition(x, 0);
      this.finishScrolling();
    }
    interrupted?.();
  }

  private finishScrolling(): void {
    const done = this.onFinishScrolling;
    this.onFinishScrolling = undefined;
    this.cleanupPages();
    const rest = new DelayTime(REST_SECONDS);
    this.container.runAction(new Sequence(rest, new CallFunc(() => this.showPages())));
    done?.();
  }

  // Its pages

  addPage(page: Page): void {
    this.removePage(page.pageNo);
    const view = page.isComingSoon() ? new ComingSoonLocationView(page) : new LocationView(page);
    this.pages.set(page.pageNo, view);
    this.waitingPages.add(view);
    this.container.addChild(view);
  }

  private showPages(onlySeen = false): void {
    for (const view of this.waitingPages) {
      if (onlySeen && !view.isSeen()) continue;
      this.waitingPages.delete(view);
      view.onShow();
    }
  }

  removePage(pageNo: number): void {
    const view = this.pages.get(pageNo);
    if (!view) return;
    view.onRemove();
    this.pages.delete(pageNo);
    this.waitingPages.delete(view);
  }

  /** Those that the model has dropped stay until the movement ends: the player still sees them. */
  cleanupPages(): void {
    for (const pageNo of [...this.pages.keys()]) {
      if (!this.pagingScroll.isPageVisible(pageNo)) this.removePage(pageNo);
    }
  }
}
