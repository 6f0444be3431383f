/*
 * Plays a table's events as animations of row views inside a scroll view. At the start it makes a
 * view for each row, subscribes, and lays everything out through `onResize`; from then on the
 * table decides what changes and the handler only shows it. Positions are computed from the
 * table's row order and the sizes of the views in `rowViews`, so a row and its view have to come
 * and go together. Running actions are kept on the view itself, so that a newer one can stop the
 * one it replaces. A pinned row is placed again whenever the scroll view reports a new position.
 */
import {
  type Action,
  CallFunc,
  DelayTime,
  easeBackIn,
  easeBackInOut,
  easeBackOut,
  easeInOut,
  type FrameHandle,
  MoveBy,
  MoveTo,
  type NineSliceSprite,
  type Node,
  type Point,
  ScaleTo,
  Sequence,
  type Size,
} from '#engine';
import { runCleaners } from '../../core/cleaners';
import { createScale9Sprite, Scale9Rect } from '../../ui/images';
import { VERTICAL } from '../../ui/layout/fitting';
import type { PerMode } from '../../ui/layout/forMode';
import { forMode } from '../../ui/layout/forMode';
import type { ScrollBarPadding } from '../../ui/scroll/ScrollBar';
import type { ScrollView } from '../../ui/scroll/ScrollView';
import { defineStyles } from '../../ui/styles/styles';
import { vandrel } from '../../vandrel';
import { type RowOptions, RowView } from './RowView';
import type { ScrollTable } from './ScrollTable';
import type { RowAnimations, RowId, RowNode, RowViewClass, TableRow } from './TableRow';

export interface TableStyles {
  size: PerMode<Size>;
  /** Between two rows. */
  margin: PerMode<number>;
  /** Between the scroll view's edge and its content. */
  padding: Point;
  /** Inside the content, around the rows. */
  innerPadding: PerMode<Point>;
  /**
   * Added to half the row's height to get its resting line: a row 80 high with -6 is held with its
   * middle 34 above the view's lower edge.
   */
  pinnedDy: number;
  barPadding?: ScrollBarPadding;
}

export const DefaultTableStyles = defineStyles<TableStyles>('DefaultTableStyles', {
  size: { width: 500, height: 732 },
  // The pictures of rows have room for their shadows.
  margin: -6,
  padding: { x: 6, y: 2 },
  innerPadding: { x: 6, y: 6 },
  pinnedDy: -6,
  barPadding: { cornerPadding: 20, sidePadding: 5 },
});

export interface TableOptions {
  /** The caller's name for it. */
  id?: string | number;
  rowConstructor?: RowViewClass;
  rowOptions?: RowOptions;
  animations?: Partial<RowAnimations>;
  styles?: TableStyles;
  /**
   * Takes the place of the height in `styles`; the width still comes from there.
   */
  height?: number | readonly { height: number }[];
  innerPadding?: number | Point;
  bg?: FrameHandle;
  /** One of `SCROLLS`, to be shown first in place of the pinned row. */
  scroll?: number;
  countOfRowsToSnap?: number;
}

type RowAction = 'addAction' | 'moveAction' | 'removeAction' | 'showUpAction';
/**
 * The view carries its own animations and the handles of the actions they started.
 */
type DrivenRow = RowNode & RowAnimations & Partial<Record<RowAction, Action>>;

const PINNED_ZORDER = 1000;

/** Shows a `ScrollTable` in a scroll view, for as long as that view lives. */
export class TableHandler {
  static readonly SCROLL_DURATION = 0.6;
  static readonly DefaultAnimations: RowAnimations = {
    // A method and not an arrow function, since it shrinks the view itself before the action
    // starts. Without that the row would show at full size during the delay.
    addRowAnimation() {
      this.setScale(0);
      return new Sequence(new DelayTime(0.1), new ScaleTo(0.3, 1).easing(easeBackOut()));
    },
    removeRowAnimation: () => new ScaleTo(0.3, 0).easing(easeBackIn()),
    moveRowAnimation: (position) => new MoveTo(0.4, position).easing(easeBackInOut()),
  };

  readonly container: Node;
  readonly styles: TableStyles;
  /**
   * Leaving rows are included until their animation ends, so they still take up room in the
   * layout.
   */
  readonly rowViews = new Map<RowId, DrivenRow>();
  bg?: NineSliceSprite;
  private readonly rowOptions: RowOptions;

  constructor(
    readonly table: ScrollTable,
    readonly scrollView: ScrollView,
    readonly options: TableOptions = {},
  ) {
    this.container = scrollView.innerContent;
    this.styles = options.styles ?? DefaultTableStyles;
    this.rowOptions = { ...options.rowOptions, clickableArea: scrollView };
    scrollView.addCleaner(() => this.destructor());
    this.init();
  }

  private init(): void {
    const { table, scrollView, styles } = this;
    const { countOfRowsToSnap: rows, bg, scroll } = this.options;
    scrollView.setDirection(table.getScrollDirection());
    // All views are made before any is placed, because a row's position depends on the sizes of
    // those before it. `onResize` below places them.
    for (const [index, row] of table.rows.entries()) this.insertView(row, index);
    if (rows) {
      const snap = (forward: boolean) =>
        this._computeDeltaToPlaceRowAsAnchor(this._getAnchorRowIndex() + (forward ? rows : -rows));
      // The time grows with the step: three rows take 0.6 * 3 = 1.8.
      scrollView.scrollHandler.setSnapHandler(snap, TableHandler.SCROLL_DURATION * rows);
    }
    this.subscribe();
    if (bg) {
      this.bg = createScale9Sprite(bg, Scale9Rect.TwoPixelXY);
      scrollView.addChild(this.bg, -1);
    }
    if (styles.barPadding) scrollView.setBarPadding(styles.barPadding);
    Object.assign(scrollView, { onResize: () => this.onResize() });
    this.onResize();
    const pinned = table.getPinnedRow();
    // `scroll` wins even when it is 0. This comes after `onResize`, since the pinned row's
    // position depends on the container's height.
    scrollView.scrollTo(scroll ?? (pinned && this.findPosition(pinned.id)));
  }

  private subscribe(): void {
    const { table, scrollView } = this;
    table.on('add', (row, index) => this.add(row, index), this);
    table.on('remove', (id, done, immediate) => this.remove(id, done, immediate), this);
    table.on('onRowRemoved', () => this.onRowRemoved(), this);
    table.on('move', (id, index) => this.move(id, index), this);
    table.on('updateRow', (row) => this.updateRow(row), this);
    table.on('reorder', () => vandrel.effects.fire('ui.table.swap'), this);
    table.on('scrollToRow', (id, done) => this.scrollToRow(id, done), this);
    table.on('showUp', (id, order, done) => this.showUp(id, order, done), this);
    table.on('stop', () => this.stop(), this);
    const toggleTouchScroll = (enabled: boolean) => {
      scrollView.touchScrollDisabled = !enabled;
    };
    table.on('toggleTouchScroll', toggleTouchScroll, this);
    // The table holds one pair of these getters, so a second handler on the same table takes them
    // over from the first.
    table.onGetView = scrollView.createListener(() => scrollView);
    table.getRowView = scrollView.createListener((id: RowId) => this.rowViews.get(id));
    scrollView.onUpdatePositionListener = scrollView.createListener(() => this.updatePinnedRowPosition());
  }

  destructor(): void {
    runCleaners(this);
  }

  private onResize(): void {
    const { scrollView, styles, bg } = this;
    // Comes first because it also refreshes the container's size, and the width below is read from
    // that.
    this.stop();
    const size = forMode(styles.size);
    const { height: given = size.height } = this.options;
    const height = typeof given === 'number' ? given : forMode(given).height;
    // Rows wider than the style widen a vertical table. With the default styles and narrow rows
    // the view becomes 500 + 12 = 512 wide and 732 + 4 = 736 high.
    const width = this.isVertical() ? Math.max(size.width, this.container.width) : size.width;
    scrollView.setContentSize(width + 2 * styles.padding.x, height + 2 * styles.padding.y);
    scrollView.updateInnerContent();
    bg?.setContentSize(scrollView.width, scrollView.height);
    bg?.setPosition(scrollView.width / 2, scrollView.height / 2);
  }

  createRow(row: TableRow): DrivenRow {
    const View: RowViewClass = row.ViewCtor ?? this.options.rowConstructor ?? RowView;
    const view = new View(row as never, this.rowOptions as never);
    view.setAnchorPoint(0.5, 0.5);
    // A row's own `animations` replace those of the options as a whole. If it gives only
    // `addRowAnimation`, the other two come from the defaults, not from the options.
    return Object.assign(view, TableHandler.DefaultAnimations, row.animations ?? this.options.animations);
  }

  private insertView(row: TableRow, index: number): DrivenRow {
    const view = this.createRow(row);
    this.rowViews.set(row.id, view);
    // Earlier rows cover later ones, which shows where a negative margin makes them overlap. The
    // pinned row lies above the rest.
    this.container.addChild(view, row.pinned ? PINNED_ZORDER : -index);
    return view;
  }

  // What the table tells

  add(row: TableRow, index: number): void {
    const view = this.insertView(row, index);
    // Resizing shifts every view, the new one included, so the position is set only afterwards.
    this.resizeContainer();
    view.setPosition(this._calculateRowPosition(view, index));
    this.scrollView.updateVisibility();
    view.addAction = view.runAction(view.addRowAnimation());
    vandrel.tutorial.trigger('addRowView', row.id);
  }

  remove(id: RowId, done: () => void, immediate?: boolean): void {
    const view = this.rowViews.get(id)!;
    // Both animations may change the scale, and an entrance still running would work against the
    // exit.
    stopRowAction(view, 'addAction');
    const finish = () => {
      // The id may by now belong to a newer view, and this may be called twice for one view. Since
      // the map entry goes first, a second call stops here.
      if (this.rowViews.get(id) !== view) return;
      this.rowViews.delete(id);
      // A window that closes stops this action in the middle of cleaning up its children.
      if (this.table.onGetView() === this.scrollView) view.removeFromParent();
      // Follows the deletion directly: until the table has dropped the row too, the layout would
      // look for a view that is no longer in the map.
      done();
    };
    if (immediate) finish();
    else view.removeAction = view.runAction(view.removeRowAnimation().setFinalize(finish));
  }

  onRowRemoved(): void {
    this.resizeContainer();
    this.scrollView.updateVisibility();
  }

  move(id: RowId, index: number): void {
    const view = this.rowViews.get(id)!;
    const { pinned } = this.table.rows[index]!;
    stopRowAction(view, 'moveAction');
    // The entrance glide moves the row by steps relative to where it is, so it cannot run beside a
    // move to a fixed place.
    stopRowAction(view, 'showUpAction');
    view.setLocalZOrder(pinned ? PINNED_ZORDER : -index);
    view.setVisible(true);
    // Its place may lie out of view, with no scrolling to come that would bring it back to the edge.
    const arrive = new CallFunc(() => {
      // Cleared before the pinned row is placed, because `updatePinnedRowPosition` leaves a row in
      // its slot alone while it has a `moveAction`.
      view.moveAction = undefined;
      if (pinned) this.updatePinnedRowPosition();
    });
    const glide = view.moveRowAnimation(this._calculateRowPosition(view, index));
    view.moveAction = view.runAction(new Sequence(glide, arrive));
  }

  updateRow(row: TableRow): void {
    this.rowViews.get(row.id)?.updateRow?.(row);
  }

  scrollToRow(id: RowId, callback: () => void): void {
    const options = { easing: easeInOut(1), callback };
    this.scrollView.scrollTo(this.findPosition(id), TableHandler.SCROLL_DURATION, options);
  }

  showUp(id: RowId, order: number, done: () => void): void {
    const view = this.rowViews.get(id)!;
    const { width } = view;
    // The three shifts cancel out. A row 400 wide starts 440 to the right, goes 450 left, which is
    // 10 too far, and comes 10 back. The row with order 5 starts after 0.02 * 5 + 0.1 = 0.2.
    view.x += 1.1 * width;
    const glide = new Sequence(
      new DelayTime(0.02 * order + 0.1),
      new MoveBy(0.25, -1.125 * width, 0),
      new MoveBy(0.1, 0.025 * width, 0),
    );
    view.showUpAction = view.runAction(
      glide.setFinalize(() => {
        view.showUpAction = undefined;
        done();
      }),
    );
  }

  stop(): void {
    const { table, rowViews } = this;
    // The end of an opening or of a removal plays what has waited for it, and that is stopped too.
    const findMoving = () => [...rowViews.values()].find((view) => view.getNumberOfRunningActions());
    // Searched afresh each time, since stopping one view may start actions on others.
    for (let view = findMoving(); view; view = findMoving()) view.stopAllActions();
    this.scrollView.stopAllActions();
    this.container.setContentSize(this._calcContainerSize());
    for (const [index, { id }] of table.rows.entries()) {
      const view = rowViews.get(id)!;
      // A stopped glide never reaches the step that clears this, and the pinned row would go on
      // being treated as moving.
      view.moveAction = undefined;
      view.setPosition(this._calculateRowPosition(view, index));
      // An entrance or exit cut short leaves the row at some smaller scale.
      view.setScale(1);
    }
  }

  // The player's row

  /** Where the row's middle is when it rests on the lower edge of the view. */
  getPinnedY(view: Node): number {
    const edge = { x: this._getInnerPadding().x, y: view.height / 2 + this.styles.pinnedDy };
    return this.container.convertToNodeSpace(this.scrollView.convertToWorldSpace(edge)).y;
  }

  updatePinnedRowPosition(): void {
    const row = this.table.getPinnedRow();
    const view = row && this.rowViews.get(row.id);
    if (!view) return;
    const slot = this.findPosition(row.id);
    const line = this.getPinnedY(view);
    // During the opening the glide owns x, so only y is set here.
    const x = view.showUpAction ? view.x : slot.x;
    // With the line at 234, a slot at 500 is above it and the row rests there; a slot at 100 is
    // below it, and the row is held at 234. A glide towards a slot below the line goes on until
    // the row has sunk past the line, and is then cut off.
    if (slot.y >= line) {
      if (view.moveAction) return;
      view.setPosition(x, slot.y);
      // The view has judged it by the place that it had before.
      if (slot.y < line + this.scrollView.height) view.setVisible(true);
    } else if (!view.moveAction || view.y < line) {
      stopRowAction(view, 'moveAction');
      view.setPosition(x, line);
      view.setVisible(true);
    }
  }

  // Layout

  private isVertical(): boolean {
    return this.table.direction === VERTICAL;
  }

  /** What a row takes along the table, with the margin after it. */
  private measure(view: Node): number {
    return (this.isVertical() ? view.height : view.width) + forMode(this.styles.margin);
  }

  private findPosition(id: RowId): Point {
    // The id must have both a row and a view.
    const index = this.table.rows.findIndex((row) => row.id === id);
    return this._calculateRowPosition(this.rowViews.get(id)!, index);
  }

  _getInnerPadding(): Point {
    const { innerPadding = forMode(this.styles.innerPadding) } = this.options;
    return typeof innerPadding === 'number' ? { x: innerPadding, y: innerPadding } : innerPadding;
  }

  _calculateRowPosition({ width, height }: Node, index: number): Point {
    const { x, y } = this._getInnerPadding();
    let before = 0;
    // Sums the rows before this one at each call, so placing all rows takes time that grows with
    // the square of their number.
    for (let i = 0; i < index; i++) before += this.measure(this.rowViews.get(this.table.rows[i]!.id)!);
    if (!this.isVertical()) return { x: x + before + width / 2, y: y + height / 2 };
    // The origin is at the bottom, so the first row has the greatest y. Three rows 80 high with
    // margin -6 and padding 6 make a container 240 high, with middles at 194, 120 and 46.
    return { x: x + width / 2, y: this.container.height - y - height / 2 - before };
  }

  _calcContainerSize(): Size {
    const views = [...this.rowViews.values()];
    const { x, y } = this._getInnerPadding();
    const side = this.isVertical() ? 'width' : 'height';
    const sum = views.reduce((length, view) => length + this.measure(view), 0);
    // `measure` adds a margin after every row, and the last one is taken off again: 3 * 74 + 6 =
    // 228 for three rows 80 high with margin -6. An empty table keeps only its padding along this
    // side.
    const along = views.length ? sum - forMode(this.styles.margin) : 0;
    const across = views.length
      ? Math.max(...views.map((view) => view[side]))
      : forMode(this.styles.size)[side];
    const [width, height] = this.isVertical() ? [across, along] : [along, across];
    return { width: width + 2 * x, height: height + 2 * y };
  }

  private resizeContainer(): void {
    const { scrollView, rowViews } = this;
    // The pinned row would follow the change, and then be shifted a second time.
    const { onUpdatePositionListener } = scrollView;
    scrollView.onUpdatePositionListener = () => {};
    const { x, y } = scrollView.afterContainerSizeChanged(this._calcContainerSize());
    scrollView.onUpdatePositionListener = onUpdatePositionListener;
    // Running glides still aim at places in the old container. In both uses the table's `move`
    // events follow and start them afresh.
    for (const view of rowViews.values()) view.setPosition(view.x + x, view.y + y);
  }

  // Snapping, which takes all rows to be as big as the first

  /** `edge` is the way from the content's origin to the far edge of the view. */
  private measureSnap(): { edge: number; pitch: number; padding: number; canScroll: boolean } | undefined {
    // The view that was put into the map first, which need not be the top row.
    const [first] = this.rowViews.values();
    if (!first) return undefined;
    const { container, scrollView } = this;
    const [side, axis] = this.isVertical() ? (['height', 'y'] as const) : (['width', 'x'] as const);
    return {
      edge: container[side] / 2 - container[axis] + forMode(this.styles.size)[side] / 2,
      pitch: this.measure(first),
      padding: this._getInnerPadding()[axis],
      canScroll: container[side] > scrollView[side],
    };
  }

  _getAnchorRowIndex(): number {
    const snap = this.measureSnap();
    // Counts from the content's origin, so in a vertical table from the bottom, unlike the indexes
    // in `table.rows`. With edge 450, padding 6 and pitch 74 it gives 444 / 74 = 6.
    return snap ? Math.round((snap.edge - snap.padding) / snap.pitch) : -1;
  }

  _computeDeltaToPlaceRowAsAnchor(index: number): Point {
    const snap = this.measureSnap();
    // For index 8, with pitch 74 and edge 450, the content has to move by 592 - 450 = 142. Content
    // that fits into the view does not move.
    const delta = snap?.canScroll && index !== -1 ? index * snap.pitch - snap.edge : 0;
    return this.isVertical() ? { x: 0, y: delta } : { x: delta, y: 0 };
  }
}

function stopRowAction(view: DrivenRow, name: RowAction): void {
  const action = view[name];
  // Cleared before the action is stopped, so that whatever runs at its end no longer finds it
  // here. `isDone` is asked because a finished entrance leaves its handle behind.
  view[name] = undefined;
  if (action && !action.isDone()) view.stopAction(action);
}
