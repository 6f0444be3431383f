/*
 * Keeps a weighted list of rows in step with a data source and reports each change as an event,
 * knowing nothing of how rows are drawn. A change comes in from the source, alters `rows` and goes
 * out as an event; after an addition, a removal or a sort the rows are also told their indexes
 * again. A removal has two phases: the row is first only flagged, and is cut from the list when
 * the listener calls `done`. Additions that `updateAll` finds while rows are leaving wait for the
 * last of them.
 */
import { EMPTY_FUNCTION, wait } from '../../core/callbacks';
import { runCleaners } from '../../core/cleaners';
import { EventEmitter } from '../../core/EventEmitter';
import { throwAsync } from '../../core/errors';
import { VERTICAL } from '../../ui/layout/fitting';
import { DIR_HORIZONTAL, DIR_VERTICAL } from '../../ui/scroll/directions';
import type { ScrollView } from '../../ui/scroll/ScrollView';
import type { RowId, RowNode, TableRow, TableSource } from './TableRow';

export interface ScrollTableOptions {
  /** No scroll bar and no mouse wheel. */
  scrollDisabled?: boolean;
  direction?: number;
  /** The table listens to its source for as long as this lives. */
  parentView?: object;
}

export interface ScrollTableEvents {
  add: [row: TableRow, index: number];
  /**
   * The listener has to call `done`: until then the row stays in `rows` and touch scrolling stays
   * off.
   */
  remove: [id: RowId, done: () => void, immediate?: boolean];
  onRowRemoved: [];
  move: [id: RowId, index: number];
  updateRow: [row: TableRow];
  reorder: [];
  scrollToRow: [id: RowId, done: () => void];
  showUp: [id: RowId, order: number, done: () => void];
  toggleTouchScroll: [enabled: boolean];
  stop: [];
}

/** A ranking. It turns each change of its source into small events, which a `TableHandler` plays. */
export class ScrollTable extends EventEmitter<ScrollTableEvents> {
  /** In the order in which they are shown, those that are leaving included. */
  readonly rows: TableRow[];
  direction: number;
  readonly scrollDisabled: boolean;
  /** Changes are dropped meanwhile, and read from the source at the end. */
  showUpRunning = false;
  addAfterRemoves = false;
  /**
   * The index freed by the latest removal, or -1 when there is none or `takePlace` has used it up.
   */
  _lastRemovedIndex = -1;
  onGetView: () => ScrollView | undefined = () => undefined;
  getRowView: (id: RowId) => RowNode | undefined = () => undefined;

  constructor(
    readonly dataSource: TableSource,
    { scrollDisabled = false, direction = VERTICAL, parentView }: ScrollTableOptions = {},
  ) {
    super();
    this.scrollDisabled = scrollDisabled;
    this.direction = direction;
    this.rows = dataSource.getData().map((record) => this.createRow(record));
    this._sort();
    const owner = parentView ?? this;
    dataSource.on?.('add', (record) => this.addRow(record), owner);
    dataSource.on?.('remove', (id, immediate) => this.removeRowById(id, immediate), owner);
    dataSource.on?.('reorder', () => this.reorder(), owner);
    dataSource.on?.('updateAll', (force) => this.updateAll(force), owner);
  }

  getRows(): TableRow[] {
    return this.rows;
  }
  getPinnedRow(): TableRow | undefined {
    return this.rows.find((row) => row.pinned);
  }
  hasPendingRemoves(): boolean {
    return this.rows.some((row) => row.removed);
  }
  getDirection(): number {
    return this.direction;
  }
  getScrollDirection(): number {
    return this.direction === VERTICAL ? DIR_VERTICAL : DIR_HORIZONTAL;
  }

  setDirection(direction: number): void {
    // Set before `stop()`, because a handler answers that event by laying out the rows along
    // `direction`.
    this.direction = direction;
    const view = this.onGetView();
    if (!view) return;
    this.stop();
    view.setDirection(this.getScrollDirection());
  }

  createRow(record: TableRow): TableRow {
    // A shallow copy, so that `removed` is set on the table's own object and not on the source's
    // record. `data` is still shared.
    return { ...record };
  }

  updateAll(force?: boolean): void {
    if (this.showUpRunning || !(force || this.onGetView())) return;
    const data = this.dataSource.getData();
    const wanted = new Set(data.map(({ id }) => id));
    // A leaving row counts as absent, so its record, if the source has it again, is among the
    // additions.
    const present = new Set(this.rows.filter((row) => !row.removed).map(({ id }) => id));
    this.reorder();
    for (const id of present) if (!wanted.has(id)) this.removeRowById(id);
    const additions = data.filter(({ id }) => !present.has(id));
    // With no view a removal ends at once, so nothing is pending here and the additions go in
    // directly. Otherwise `finishRemoval` runs the whole comparison again after the last removal.
    if (additions.length && this.hasPendingRemoves()) this.addAfterRemoves = true;
    else for (const record of additions) this.addRow(record);
  }

  addRow(record: TableRow): void {
    if (this.showUpRunning) return;
    const findTwin = () => this.rows.find(({ id }) => id === record.id);
    const twin = findTwin();
    if (twin && !twin.removed) {
      throwAsync(`[ScrollTable] Trying to add row with existing id: ${record.id}`);
      return;
    }
    const place = this.takePlace(record.weight);
    if (twin) this._removeRow(twin, true);
    // The end of a removal lets in the rows that have waited for it, and this one may be among them.
    if (findTwin()) return;
    const row = this.createRow(record);
    // Removals finished just above may have shortened the list: place 3 becomes 2 when only two
    // rows are left.
    const index = Math.min(place, this.rows.length);
    this.rows.splice(index, 0, row);
    this.trigger('add', row, index);
    this.moveAll();
  }

  /** Before its equals, or where the last row has left if it fits there. */
  private takePlace(weight: number): number {
    const { rows, _lastRemovedIndex: gap } = this;
    const found = rows.findIndex((row) => row.weight <= weight);
    const place = found < 0 ? rows.length : found;
    if (gap < 0) return place;
    // A missing neighbour counts as fitting. With weights 5, 5 left after the third row has gone,
    // the gap is 2 and the plain place for another 5 is 0; the gap fits, so the row goes to 2. The
    // gap is good for one row only.
    if ((rows[gap - 1]?.weight ?? weight) >= weight && (rows[gap]?.weight ?? weight) <= weight) {
      this._lastRemovedIndex = -1;
      return gap;
    }
    // A row put at or before the gap pushes it along. With weights 9, 5 and gap 1, a new 10 goes
    // to 0 and the gap becomes 2, still between 9 and 5.
    if (place <= gap) this._lastRemovedIndex++;
    return place;
  }

  removeRowById(id: RowId, immediate?: boolean): void {
    const row = this.rows[this.findIndex(id)];
    if (row && !this.showUpRunning) this._removeRow(row, immediate);
  }

  _removeRow(row: TableRow, immediate?: boolean): void {
    // The row keeps its index while it leaves, but `findIndex` skips it from now on, so a second
    // removal or an update by id does nothing.
    row.removed = true;
    this.trigger('toggleTouchScroll', false);
    const done = () => this.finishRemoval(row);
    if (this.onGetView()) this.trigger('remove', row.id, done, immediate);
    else done();
  }

  private finishRemoval(row: TableRow): void {
    // Found by identity, not by id. That works because `updateRow` replaces only rows that are not
    // leaving, and a repeated `done` finds nothing and stops here.
    const index = this.rows.indexOf(row);
    if (index < 0) return;
    this._lastRemovedIndex = index;
    this.rows.splice(index, 1);
    this.trigger('onRowRemoved');
    this.moveAll();
    if (this.hasPendingRemoves()) return;
    this.trigger('toggleTouchScroll', true);
    if (!this.addAfterRemoves) return;
    this.addAfterRemoves = false;
    this.updateAll(true);
  }

  updateRow(record: TableRow): void {
    const index = this.findIndex(record.id);
    if (index < 0) return;
    const row = this.createRow(record);
    this.rows[index] = row;
    this.trigger('updateRow', row);
  }

  reorder(): void {
    if (this.showUpRunning) return;
    // Weights are refreshed before the sort, which would otherwise use the old ones. Records with
    // no row yet are ignored.
    for (const record of this.dataSource.getData()) this.updateRow(record);
    this._sort();
    const pinned = this.getPinnedRow();
    if (pinned) this.scrollToRow(pinned.id);
    this.trigger('reorder');
  }

  scrollToRow(id: RowId, callback: () => void = EMPTY_FUNCTION): void {
    const canScroll = this.onGetView() && this.rows.some((row) => row.id === id);
    if (canScroll) this.trigger('scrollToRow', id, callback);
    else callback();
  }

  /** The rows in view glide in as they were; then what has changed since is played. */
  showUp(): void {
    if (this.showUpRunning) return;
    const visible = this.rows.filter(({ id }) => this.getRowView(id)?.visible);
    // Set before the events go out, so that a change arriving during the opening is dropped from
    // the first row on.
    this.showUpRunning = true;
    const done = wait(visible.length, () => {
      this.showUpRunning = false;
      this.updateAll();
    });
    for (const [order, { id }] of visible.entries()) this.trigger('showUp', id, order, done!);
  }

  stop(): void {
    this.trigger('stop');
  }

  destructor(): void {
    this.dataSource.destructor?.();
    runCleaners(this);
  }

  _sort(): void {
    this.rows.sort((one, other) => other.weight - one.weight);
    this.moveAll();
  }

  private moveAll(): void {
    for (const [index, { id }] of this.rows.entries()) this.trigger('move', id, index);
  }

  private findIndex(id: RowId): number {
    return this.rows.findIndex((row) => row.id === id && !row.removed);
  }
}
