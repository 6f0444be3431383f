/*
 * Holds content with spare room at one side of the axis along which its view scrolls. dock() works
 * out side and place anew on each call, moves the content and closes the scroll limits to a single
 * point. When no place fits, or the view scrolls along both axes or none, it ends in undock(),
 * which has an effect only after an earlier docking.
 */
import type { Point } from '#engine';
import { DOCK_BOTTOM, DOCK_LEFT, DOCK_RIGHT, DOCK_TOP } from '../layout/fitting';
import { DIR_HORIZONTAL, DIR_VERTICAL, SCROLLS } from './directions';
import type { ScrollView } from './ScrollView';

/** Pins content that is smaller than its view to the start or the end instead of leaving it in the middle. */
export class SmallContentDocker {
  scroll: ScrollView;
  dockToEnd: boolean;
  dockDirection?: number;

  constructor(view: ScrollView, options: boolean | { toEnd?: boolean }) {
    this.scroll = view;
    this.dockToEnd = typeof options === 'object' && Boolean(options.toEnd);
  }

  isDocked(): boolean {
    return Boolean(this.dockDirection);
  }

  dock(): void {
    const side = this.findSide();
    const place = this.findPlace(side);
    if (!place) {
      this.undock();
      return;
    }
    const { innerContent, min, max } = this.scroll;
    innerContent.setPosition(place.x, place.y);
    this.dockDirection = side;
    // No room to move, so a drag cannot pull the content away from its side.
    min.x = max.x = 0 - place.x;
    min.y = max.y = 0 - place.y;
  }

  undock(): void {
    if (!this.isDocked()) return;
    this.dockDirection = undefined;
    // dock() left min and max equal, so the borders are worked out again before the content is
    // sent to an end.
    this.scroll.calcBorders();
    const { LOWER_RIGHT, UPPER_LEFT } = SCROLLS;
    this.scroll.scrollTo(this.dockToEnd ? LOWER_RIGHT : UPPER_LEFT);
  }

  private findSide(): number | undefined {
    switch (this.scroll.direction) {
      case DIR_VERTICAL:
        return this.dockToEnd ? DOCK_BOTTOM : DOCK_TOP;
      case DIR_HORIZONTAL:
        return this.dockToEnd ? DOCK_RIGHT : DOCK_LEFT;
    }
    return undefined;
  }

  private findPlace(side?: number): Point | undefined {
    const { width, height, innerContent } = this.scroll;
    // Half the spare room, as places count from the middle: a view 400 high with content 300 high
    // gives 50, so the top is y 50 and both limits become -50.
    const freeX = (width - innerContent.width) / 2;
    const freeY = (height - innerContent.height) / 2;
    if (side === DOCK_LEFT && freeX > 0) return { x: -freeX, y: 0 };
    if (side === DOCK_RIGHT && freeX > 0) return { x: freeX, y: 0 };
    // An exact fit in height still docks, at y 0; an exact fit in width does not.
    if (side === DOCK_TOP && freeY >= 0) return { x: 0, y: freeY };
    if (side === DOCK_BOTTOM && freeY >= 0) return { x: 0, y: 0 - freeY };
    return undefined;
  }
}
