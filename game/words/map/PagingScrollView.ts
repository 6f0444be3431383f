import {
  CallFunc,
  DelayTime,
  easeQuadraticActionOut,
  MoveTo,
  Node,
  type PlaceRule,
  type Point,
  Sequence,
} from '#engine';
import type { Next } from '../../core/ActionPlayer';
import { CENTER } from '../../scenes/components/alignments';
import { HORIZONTAL } from '../../ui/layout/fitting';
import { defineStyles } from '../../ui/styles/styles';
import { vandrel } from '../../vandrel';
import { ComingSoonLocationView } from './ComingSoonLocationView';
import { LocationView } from './LocationView';
import type { Page } from './Page';
import { type Extent, fitExtents, PagesViewParallax, type ParallaxOptions } from './PagesViewParallax';
import { PagingScroll } from './PagingScroll';

interface PagingScrollStyle {
  /** Pages side by side, or each above the one before. */
  direction: number;
  width: Extent;
  height: Extent;
  /** One step of the strip. */
  pageWidth: Extent;
  pageHeight: Extent;
  /** At the bottom of the screen when absent. */
  position?: PlaceRule;
  /** Where the first page begins; by itself half a page, or at once where only one page is seen. */
  firstOffset?: number;
  /** A wider view is enlarged. */
  maxWidth?: number;
  /** The player moves it. In this game only an episode that ends does. */
  draggable: boolean;
  parallax: ParallaxOptions;
}

export const PAGING_SCROLL_STYLE = defineStyles<PagingScrollStyle>('PagingScrollView', {
  direction: HORIZONTAL,
  width: 'scene',
  height: 1200,
  pageWidth: 'scene',
  pageHeight: 1200,
  position: CENTER,
  draggable: false,
  parallax: { speed: [0, 0.15], zIndex: [-1000, -999], width: 'scene', height: 'scene' },
});

/** The buttons come back after the map has moved. */
const REST_SECONDS = 0.6;

/** The map's pages in a strip, each as wide as the screen. The player sees one, and its neighbours while it turns. */
export class PagingScrollView extends Node {
  readonly pages = new Map<number, LocationView>();
  /** Holds the pages. It moves, the view stands. */
  readonly container = new Node();
  readonly direction = PAGING_SCROLL_STYLE.direction;
  pageWidth = 0;
  pageHeight = 0;
  firstOffset = 0;
  private readonly parallax = new PagesViewParallax(
    this.container,
    PAGING_SCROLL_STYLE.parallax,
    this.direction,
  );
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

  // Its measures

  isHorizontal(): boolean {
    return this.direction === HORIZONTAL;
  }

  onResize(): void {
    const { width, height, pageWidth, pageHeight, position } = PAGING_SCROLL_STYLE;
    const screen = vandrel.resolution.getBgRect();
    this.setContentSize(fitExtents(width, height));
    const page = fitExtents(pageWidth, pageHeight);
    this.pageWidth = page.width;
    this.pageHeight = page.height;
    const scale = this.calcScale();
    this.setScale(scale);
    const [length, room] = this.isHorizontal()
      ? [page.width * scale, screen.width]
      : [page.height * scale, screen.height];
    this.pagingScroll.updateScrollRange(Math.max(0, (length - room) / (room * scale)));
    if (position) this.setAlignment(position);
    else this.setPosition(screen.x + screen.width / 2, screen.y);
    this.parallax.updateScale();
    this.firstOffset = this.calcFirstOffset();
    this.scrollTo(0, this.pagingScroll.getCurrentPosition());
  }

  calcScale(): number {
    const { resolution } = vandrel;
    const { maxWidth } = PAGING_SCROLL_STYLE;
    const ofHeight = this.isHorizontal()
      ? 1
      : resolution.getBgSize().height / resolution.getSceneSize().height;
    return Math.max(1, ofHeight, maxWidth ? this.width / maxWidth : 0);
  }

  calcFirstOffset(): number {
    const half = (this.isHorizontal() ? this.pageWidth : this.pageHeight) / 2;
    return PAGING_SCROLL_STYLE.firstOffset ?? (PagingScroll.VISIBLE_PAGES > 1 ? half : 0);
  }

  /** Where the container stands when the strip is at a position, which is counted in pages. */
  convertToPosition(position: number): Point {
    if (this.isHorizontal()) return { x: this.firstOffset - position * this.pageWidth, y: 0 };
    return { x: 0, y: this.firstOffset - position * this.pageHeight };
  }

  convertToPage({ x, y }: Point): number {
    if (this.isHorizontal()) return (this.firstOffset - x) / this.pageWidth;
    return (this.firstOffset - y) / this.pageHeight;
  }

  // Moving

  scrollTo(seconds: number, position: number, done?: Next): void {
    const { container } = this;
    this.showPages(true);
    container.stopAllActions();
    const target = this.convertToPosition(position);
    const interrupted = this.onFinishScrolling;
    this.onFinishScrolling = done;
    if (seconds) {
      const move = new MoveTo(seconds, target.x, target.y).easing(easeQuadraticActionOut());
      container.runAction(new Sequence(move, new CallFunc(() => this.finishScrolling())));
    } else {
      container.setPosition(target);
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

  getPages(): LocationView[] {
    return [...this.pages.values()];
  }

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
