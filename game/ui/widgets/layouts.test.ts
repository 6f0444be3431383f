import { beforeAll, describe, expect, it } from 'vitest';
import { Node } from '#engine';
import { vandrel } from '../../vandrel';
import { HORIZONTAL, VERTICAL } from '../layout/fitting';
import { FlexBox } from './FlexBox';
import { GridLayout } from './GridLayout';
import { Layout, type LayoutOptions } from './Layout';
import { WrapGridLayout } from './WrapGridLayout';

beforeAll(() => {
  Object.assign(vandrel, {
    resolution: { mode: 2 },
  });
});

function box(width: number, height = 20, name = ''): Node {
  const node = new Node();
  node.setAnchorPoint(0.5, 0.5);
  node.setContentSize(width, height);
  node.name = name;
  return node;
}

const places = (nodes: readonly Node[], axis: 'x' | 'y') => nodes.map((node) => node[axis]);

describe('Layout', () => {
  const cases: [
    name: string,
    options: LayoutOptions,
    width: number,
    height: number,
    x: number[],
    y: number[],
  ][] = [
    ['a row', { direction: HORIZONTAL, margin: 10 }, 160, 20, [50, 135], [10, 10]],
    ['a row from the right', { direction: HORIZONTAL, reversed: true }, 150, 20, [100, 25], [10, 10]],
    ['a column: the first on top', { direction: VERTICAL, margin: 5 }, 100, 45, [50, 50], [35, 10]],
    ['a column upwards', { direction: VERTICAL, reversed: true }, 100, 40, [50, 50], [10, 30]],
    ['no direction ignores reversed', { reversed: true }, 100, 40, [50, 50], [30, 10]],
    [
      'one margin for each layout',
      { direction: HORIZONTAL, margin: [0, 0, 30] },
      180,
      20,
      [50, 155],
      [10, 10],
    ],
    ['room around', { direction: HORIZONTAL, padding: { left: 7, top: 3 } }, 157, 23, [57, 132], [10, 10]],
  ];
  it.each(cases)('%s', (_, options, width, height, x, y) => {
    const items = [box(100), box(50)];
    const layout = new Layout(items, options);
    expect([layout.width, layout.height]).toEqual([width, height]);
    expect([places(items, 'x'), places(items, 'y')]).toEqual([x, y]);
  });

  it('keeps its places while a button in it is pressed', () => {
    const pressed = Object.assign(box(100), { baseScale: 1 });
    pressed.setScale(1.03);
    expect(new Layout([pressed, box(50)], { direction: HORIZONTAL }).width).toBe(150);
  });

  it('shrinks into fixed dimensions and centres its content', () => {
    const layout = new Layout([box(600, 100)], { dimensions: { width: 300, height: 100 } });
    expect([layout.scale, layout.width * layout.scale, layout.height * layout.scale]).toEqual([
      0.5, 300, 100,
    ]);
    expect(layout.children[0]!.y).toBe(100);
  });

  it('leaves out what is hidden', () => {
    const hidden = box(70);
    hidden.setVisible(false);
    expect(new Layout([box(100), hidden], { direction: HORIZONTAL, onlyVisible: true }).width).toBe(100);
  });
});

describe('FlexBox', () => {
  it('shares the free length by weight', () => {
    const [fixed, small, big] = [box(100), box(300), box(300)];
    const flex = new FlexBox([fixed, { item: small, flex: 1 }, { item: big, flex: 3 }], {
      width: 500,
      margin: 10,
    });
    expect(flex.width).toBe(500);
    expect(small.width * small.scale).toBeCloseTo(95);
    expect(big.width * big.scale).toBeCloseTo(285);
    expect(places([fixed, small, big], 'x')).toEqual([50, 157.5, 357.5]);
  });

  it('gives no slot to a box in which nothing is shown', () => {
    const hidden = box(50);
    hidden.setVisible(false);
    const item = box(100);
    new FlexBox([new Layout([hidden]), item], { width: 300, margin: 10 });
    expect(item.x).toBe(50);
  });
});

describe('GridLayout', () => {
  const names = 'abcdefg'.split('');
  const grid = (options: ConstructorParameters<typeof GridLayout>[1], count = 7) => {
    const items = names.slice(0, count).map((name) => box(10, 10, name));
    return { items, layout: new GridLayout(items, options) };
  };

  it('puts the first items on top and the short row at the bottom left', () => {
    const { items, layout } = grid({ columns: 3, margin: { x: 2, y: 4 } });
    expect([layout.width, layout.height]).toEqual([34, 38]);
    expect(places(items, 'x')).toEqual([5, 17, 29, 5, 17, 29, 5]);
    expect(places(items, 'y')).toEqual([33, 33, 33, 19, 19, 19, 5]);
  });

  it('centres a short last row when asked', () => {
    expect(grid({ columns: 3, centerLastRow: true }).items[6]!.x).toBe(15);
  });

  const shapes: [name: string, width: number, height: number, columns: number][] = [
    ['low and wide', 500, 10, 5],
    ['high and narrow', 10, 500, 1],
  ];
  it.each(shapes)('takes the columns that fill a box best: %s', (_, width, height, columns) => {
    const { layout } = grid({ columns: 'auto', fitToBox: { width, height } }, 5);
    expect(layout.options.columns).toBe(columns);
  });
});

it('WrapGridLayout stands a last single item under the middle, and takes new items again', () => {
  const items = [box(10), box(10), box(10)];
  const grid = new WrapGridLayout(items, { columns: 2 });
  const centre = (node: Node) =>
    grid.convertToNodeSpace(node.parent!.convertToWorldSpace(node.getPosition())).x;
  expect(centre(items[2]!)).toBe(10);
  grid.setItems(items.slice(0, 1));
  expect([grid.width, items[0]!.parent?.parent?.parent]).toEqual([10, grid]);
});

it('WrapGridLayout chooses its columns anew for another box, and none that its owner has fixed', () => {
  const upright = { width: 10, height: 60 };
  const wide = { width: 60, height: 20 };
  const measure = (columns: 'auto' | number) => {
    const grid = new WrapGridLayout([box(10), box(10), box(10)], { columns, fitToBox: upright });
    const before = grid.width;
    grid.arrangeInBox(wide);
    return [before, grid.width];
  };
  expect([measure('auto'), measure(2)]).toEqual([
    [10, 30],
    [20, 20],
  ]);
});
