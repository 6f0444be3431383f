/*
 * Wraps a table in a scroll view, and lets scene descriptions do the same through a `table`
 * primitive. The primitive reads the members of its description, turns them into handler options
 * and passes them to `createTableView`, which builds the view and attaches a handler to it.
 */
import { Node } from '#engine';
import { describeNode } from '../../scenes/prefabs/build';
import { MemberReader } from '../../scenes/prefabs/MemberReader';
import { registerPrimitive } from '../../scenes/prefabs/registry';
import { SCROLLS } from '../../ui/scroll/directions';
import { ScrollView, type ScrollViewOptions } from '../../ui/scroll/ScrollView';
import type { ScrollTable } from './ScrollTable';
import { DefaultTableStyles, TableHandler, type TableOptions } from './TableHandler';

/** A scroll view that shows the table. */
export function createTableView(
  table: ScrollTable,
  options: TableOptions = {},
  dock: ScrollViewOptions['dock'] = { toEnd: false },
): ScrollView {
  const canScroll = !table.scrollDisabled;
  const view = new ScrollView(new Node(), { scrollBarEnabled: canScroll, mouseScroll: canScroll, dock });
  // Not stored, because the handler ties itself to the view and the table through its listeners
  // and cleaner.
  new TableHandler(table, view, options);
  return view;
}

registerPrimitive('table', {}, (description, context) => {
  const read = new MemberReader(description, context);
  const table = read.value<ScrollTable>('src');
  if (!table) throw new Error(`node ${describeNode(context)}: "src" of a table must give a ScrollTable`);
  // Of the `options` member only these two are used; the other settings are members of the
  // description itself. A missing `dock` falls back to the default of `createTableView`.
  const { height, dock } = read.literal<TableOptions & ScrollViewOptions>('options') ?? {};
  const margin = read.literal<number>('margin');
  const scroll = read.literal<keyof typeof SCROLLS>('scroll');
  // `margin` counts only when no `styles` are given, and then replaces that one value in the
  // defaults. A margin of 0 is kept, since the test is for undefined.
  const options: TableOptions = {
    id: read.value('id'),
    height,
    rowConstructor: read.value('rowConstructor'),
    rowOptions: read.value('rowOptions'),
    styles: read.value('styles') ?? (margin === undefined ? undefined : { ...DefaultTableStyles, margin }),
    animations: read.value('animations'),
    scroll: scroll && SCROLLS[scroll],
    countOfRowsToSnap: read.literal('countOfRowsToSnap'),
  };
  return createTableView(table, options, dock);
});
