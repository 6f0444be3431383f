import { DIR_HORIZONTAL, DIR_VERTICAL } from './directions';
import { ScrollBar, type ScrollBarOptions, type ScrollBarPadding } from './ScrollBar';
import type { ScrollView } from './ScrollView';

/** The bars of one scroll view: made when an axis first becomes scrollable, then only shown or hidden. */
export class ScrollBarHandler {
  scroll: ScrollView;
  options: ScrollBarOptions;
  barX?: ScrollBar;
  barY?: ScrollBar;
  barPadding?: ScrollBarPadding;

  constructor(view: ScrollView, options: ScrollBarOptions = {}) {
    this.scroll = view;
    this.options = options;
  }

  reset(): void {
    const { direction, min, max } = this.scroll;
    const needsY = Boolean(direction & DIR_VERTICAL) && min.y !== max.y;
    const needsX = Boolean(direction & DIR_HORIZONTAL) && min.x !== max.x;
    if (needsY) this.barY ??= new ScrollBar(this.scroll, DIR_VERTICAL, this.options);
    if (needsX) this.barX ??= new ScrollBar(this.scroll, DIR_HORIZONTAL, this.options);
    this.barY?.setVisible(needsY);
    this.barX?.setVisible(needsX);
    this.updatePos();
  }

  setAutoHide(enabled: boolean): void {
    this.barY?.setAutoHideEnabled(enabled);
    this.barX?.setAutoHideEnabled(enabled);
  }

  setPadding(padding?: ScrollBarPadding): void {
    this.barPadding = padding;
    this.barY?.setPadding(padding);
    this.barX?.setPadding(padding);
  }

  updatePos(): void {
    if (!this.barX && !this.barY) return;
    const outside = this.scroll.scrollHandler.getHowMuchOutOfBoundary();
    this.barY?.onScrolled(outside);
    this.barX?.onScrolled(outside);
  }

  onTouchBegan(): void {
    this.barY?.onTouchBegan();
    this.barX?.onTouchBegan();
  }

  onTouchEnded(): void {
    this.barY?.onTouchEnded();
    this.barX?.onTouchEnded();
  }
}
