import type { Point } from '#engine';
import { clamp } from '../../core/texts';
import type { PointerTouch } from '../../ui/input/PointerTouch';
import { vandrel } from '../../vandrel';
import { PagingScroll } from '../map/PagingScroll';
import { PagingScrollView } from '../map/PagingScrollView';

/** A finger that rested so long before it lifted throws nothing. */
const REST_MS = 100;
const WHEEL_SECONDS = 0.2;
/** In pages. Behind a longer throw some would be missing on the way: only those near its two ends are kept. */
const LONGEST_THROW = 2 * PagingScroll.VISIBLE_PAGES + 1;

/** A strip of pages under the player's finger: it follows, runs on when it is thrown, and turns with the wheel. */
export class DraggedPagingScrollView extends PagingScrollView {
  /** In pages. Until then the finger only trembles. */
  static readonly MOVE_TRESHOLD = 0.01;
  /** The speed at the release is that of the last moves, of so many. */
  static readonly SCROLL_SPEED_PERIODS = 5;

  /** Seconds that it runs on. */
  scrollInertia = 0.8;
  /** Pages for one unit of the wheel; a notch has about a hundred. */
  wheelScrollSpeed = 0.005;

  /** Since the touch began; undefined when it has moved far enough to count. */
  private trembled?: number = 0;
  private readonly moves: { pages: number; time: number }[] = [];

  constructor(pagingScroll: PagingScroll) {
    super(pagingScroll);
    vandrel.pointerManager.create(this, {
      dragDirection: true,
      onPressed: () => {
        this.stop();
        return false;
      },
      onDragStart: (touch: PointerTouch) => this.onTouchBegan(touch),
      onDragMoveNotThrottled: (touch: PointerTouch) => {
        this.onTouchMoved(touch);
        // Its result would end the drag.
        return false;
      },
      onDragEnd: (touch: PointerTouch) => this.onTouchEnded(touch),
      onMouseScroll: (scrollY: number, scrollX?: number) => this.onMouseScroll(scrollY, scrollX),
    });
  }

  /** A strip that still runs stops where the finger catches it. */
  private stop(): void {
    this.pagingScroll.scrollToPosition(0, this.convertToPage(this.container.getPosition()));
  }

  onTouchBegan(touch: PointerTouch): boolean {
    this.stop();
    this.trembled = 0;
    this.moves.length = 0;
    this.moves.push({ pages: 0, time: touch.getLastModified() });
    return true;
  }

  onTouchMoved(touch: PointerTouch): void {
    const { x, y } = this.calcDeltaPoint(touch);
    const pages = this.isHorizontal() ? -x / this.pageWidth : -y / this.pageHeight;
    this.moves.push({ pages, time: touch.getLastModified() });
    if (this.moves.length > DraggedPagingScrollView.SCROLL_SPEED_PERIODS + 1) this.moves.shift();
    this.deltaMove(pages);
  }

  onTouchEnded(touch: PointerTouch): void {
    const speed = this.calcSpeed(touch.getLastModified());
    if (!speed) return;
    // The movement slows down evenly, so it covers half the way that its first speed would.
    const way = clamp((speed * this.scrollInertia) / 2, -LONGEST_THROW, LONGEST_THROW);
    this.pagingScroll.scrollToPosition(this.scrollInertia, this.pagingScroll.getCurrentPosition() + way);
  }

  /** Pages a second. */
  private calcSpeed(now: number): number {
    const { moves } = this;
    const last = moves[moves.length - 1]!;
    const ms = last.time - moves[0]!.time;
    if (this.trembled !== undefined || now - last.time > REST_MS || ms <= 0) return 0;
    const pages = moves.slice(1).reduce((sum, move) => sum + move.pages, 0);
    return (1000 * pages) / ms;
  }

  /** The finger's last step, in units of the view. */
  calcDeltaPoint(touch: PointerTouch): Point {
    const now = this.convertToNodeSpace(touch.getLocation());
    const before = this.convertToNodeSpace(touch.getPreviousLocation());
    return { x: now.x - before.x, y: now.y - before.y };
  }

  deltaMove(pages: number): void {
    let way = pages;
    if (this.trembled !== undefined) {
      this.trembled += pages;
      if (Math.abs(this.trembled) < DraggedPagingScrollView.MOVE_TRESHOLD) return;
      way = this.trembled;
      this.trembled = undefined;
    }
    this.pagingScroll.scrollToPosition(0, this.pagingScroll.getCurrentPosition() + way);
  }

  /** Towards the player, or to the right, comes the next page. Pages on top of each other follow the wheel. */
  onMouseScroll(scrollY: number, scrollX = 0): void {
    const turn = this.isHorizontal() ? scrollX || -scrollY : scrollY;
    const position = this.pagingScroll.getCurrentPosition() + turn * this.wheelScrollSpeed;
    this.pagingScroll.scrollToPosition(WHEEL_SECONDS, position);
  }
}
