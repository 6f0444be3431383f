import { describe, expect, it } from 'vitest';
import { director, Node } from '#engine';
import { EventEmitter } from '../../core/EventEmitter';
import { collectErrors, pass, startGame } from '../../testing/startGame';
import { ScrollView } from '../../ui/scroll/ScrollView';
import { ScrollTable } from './ScrollTable';
import { TableHandler, type TableOptions } from './TableHandler';
import type { TableRow, TableSourceEvents } from './TableRow';

const ROW = { width: 500, height: 106 };
/** With the margin of -6. */
const PITCH = 100;

class PlainRow extends Node {
  constructor(readonly row: TableRow) {
    super();
    this.setContentSize(ROW);
  }
}

const toRow = (id: string, weight: number): TableRow => ({ id, weight, pinned: id === '*', data: {} });

/** One letter for each participant, the best one first. The star is the player. */
class Race extends EventEmitter<TableSourceEvents> {
  constructor(public order: string) {
    super();
  }
  getData(): TableRow[] {
    return [...this.order].map((id, index) => toRow(id, -index)).reverse();
  }
  change(order: string): void {
    this.order = order;
    this.trigger('updateAll');
  }
}

function open(table: ScrollTable, options: TableOptions = {}) {
  const view = new ScrollView(new Node(), { scrollBarEnabled: false, dock: true });
  const handler = new TableHandler(table, view, { rowConstructor: PlainRow, height: 400, ...options });
  director.getRunningScene()!.addChild(view);
  const rows = () => view.innerContent.children as PlainRow[];
  const read = () =>
    [...rows()]
      .sort((one, other) => other.y - one.y)
      .map(({ row }) => row.id)
      .join('');
  /** From the lower edge of the view to that of the player's row. */
  const findPlayer = () =>
    Math.round(table.getRowView('*')!.getGlobalBoundingBox().y - view.getGlobalBoundingBox().y);
  return { view, handler, rows, read, findPlayer };
}

function start(order: string) {
  startGame({ level: 20 }).showMap();
  pass(100);
  const race = new Race(order);
  const table = new ScrollTable(race);
  return { race, table, listIds: () => table.rows.map(({ id }) => id).join('') };
}

describe('a table whose results change while it opens', () => {
  const cases: [name: string, before: string, after: string][] = [
    ['the player climbs', 'abcdefgh*', 'a*bcdefgh'],
    ['the player falls out of view', '*abcdefgh', 'abcdefgh*'],
    ['one leaves and two come', 'abcdefg*h', 'xacdyefg*h'],
    ['the first results come', '*', 'abcdefgh*i'],
  ];
  it.each(cases)('lands in order with the player in view when %s', (_name, before, after) => {
    const { race, table, listIds } = start(before);
    const { view, rows, read, findPlayer } = open(table, { scroll: ScrollView.SCROLLS.UPPER_LEFT });
    table.showUp();
    pass(150);
    race.change(after);
    expect(listIds()).toBe(before);
    pass(3000);
    expect(listIds()).toBe(after);
    expect(table.getRowView('*')!.visible).toBe(true);
    expect(findPlayer()).toBeGreaterThanOrEqual(-6);
    expect(findPlayer()).toBeLessThan(view.height - PITCH);
    view.scrollTo(ScrollView.SCROLLS.LOWER_RIGHT);
    expect(read()).toBe(after);
    expect(new Set(rows().map(({ x, scaleX }) => `${Math.round(x)} ${scaleX}`))).toEqual(new Set(['256 1']));
    expect(view.touchScrollDisabled).toBeFalsy();
  });

  it.each([150, 600])('loses nobody when it is closed after %i ms', (ms) => {
    const { race, table } = start('abc*');
    const { view } = open(table);
    table.showUp();
    race.change('x*bc');
    pass(ms);
    view.removeFromParent();
    const { read } = open(table);
    table.showUp();
    pass(3000);
    expect(read()).toBe('x*bc');
  });
});

it('holds the player at the lower edge only while their place lies below it', () => {
  const { table } = start('abcdefgh*ijklmnop');
  const { view, findPlayer } = open(table);
  expect(findPlayer()).toBe((view.height - ROW.height) / 2);
  view.scrollTo(ScrollView.SCROLLS.UPPER_LEFT);
  expect([findPlayer(), table.getRowView('*')!.visible]).toEqual([-6, true]);
  view.scrollTo(ScrollView.SCROLLS.LOWER_RIGHT);
  expect(findPlayer()).toBeGreaterThan(view.height);
});

it('puts a newcomer before their equals, or into the place of the one who has just left', () => {
  const { race, table, listIds } = start('');
  for (const id of 'cba') race.trigger('add', toRow(id, 0));
  race.trigger('remove', 'b');
  race.trigger('add', toRow('x', 0));
  race.trigger('add', toRow('y', 0));
  expect(listIds()).toBe('yaxc');
  expect(collectErrors(() => table.addRow(toRow('c', 5)))).toEqual([
    expect.stringContaining('existing id: c'),
  ]);
  expect(listIds()).toBe('yaxc');
});

it('takes back a row that is still leaving', () => {
  const { race, table } = start('ab*');
  const { read } = open(table);
  race.trigger('remove', 'a');
  pass(100);
  race.trigger('add', toRow('a', 0));
  pass(2000);
  expect(read()).toBe('ab*');
});

it('snaps by whole rows from wherever the finger has left it', () => {
  const { table } = start('abcdefghijklmnopqrst');
  const { view } = open(table, { countOfRowsToSnap: 2 });
  const rest = (y: number, forward: boolean) => {
    view.scrollToPoint({ x: 0, y });
    return y + view.scrollHandler.snapHandler!(forward).y;
  };
  expect(rest(30, true)).toBe(rest(20, true));
  expect(rest(30, true) - rest(30, false)).toBe(4 * PITCH);
});
