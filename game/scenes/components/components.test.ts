import { beforeEach, expect, test, vi } from 'vitest';
import { Node, type Point } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { ComponentMap } from '../../media/ComponentMap';
import { FlexBox } from '../../ui/widgets/FlexBox';
import { vandrel } from '../../vandrel';
import { Prefab } from '../prefabs/Prefab';
import { AlignmentComponent } from './AlignmentComponent';
import { ComponentUtils } from './ComponentUtils';
import { Rebuildable } from './Rebuildable';
import { Resizable } from './Resizable';
import { ScaleComponent } from './ScaleComponent';
import { ScriptComponent } from './ScriptComponent';
import { announceTree, callHooksFromLeaves } from './subtreeHooks';

vi.mock('../windows/closeButtons', async () => ({ CloseRoundButton: (await import('#engine')).Node }));

const screen = { mode: 0, width: 700, height: 1300 };
const log: string[] = [];

beforeEach(() => {
  Object.assign(screen, { mode: 0, width: 700, height: 1300 });
  log.length = 0;
  Object.assign(vandrel, {
    resolutionScale: 1,
    config: {},
    resolution: {
      get mode() {
        return screen.mode;
      },
      isVertical: () => screen.mode === 0,
      getSceneSize: () => ({ width: screen.width, height: screen.height }),
      getBgSize: () => ({ width: screen.width + 100, height: screen.height }),
      getBgRect: () => ({ x: -50, y: 0, width: screen.width + 100, height: screen.height }),
    },
  });
  Object.assign(globalThis, { connector: { info: { isMobile: true } } });
});

function turn(root: Node): void {
  Object.assign(screen, { mode: 2, width: 2000, height: 1300 });
  callHooksFromLeaves(root, 'onResize');
}

function sized(width: number, height: number, ...children: Node[]): Node {
  const node = new Node();
  node.setContentSize(width, height);
  for (const child of children) node.addChild(child);
  return node;
}

/** Notes the hooks of its node; minified, its class has another name than the registered one. */
const Notes = class n extends ScriptComponent<{ id: string }> {
  override onReady = () => void log.push(`${this.options.id} ready`);
  override onResize = () => void log.push(`${this.options.id} resize`);
  override onCloseAction = () => void log.push(this.options.id);
};
class Words extends ScriptComponent<{ words?: string[]; answer?: boolean }> {
  getWords = () => this.options.words;
  hasWords = () => this.options.words!.length > 0;
  override onCloseAction = () => {
    log.push('words');
    return this.options.answer;
  };
}
Prefab.register({ Notes, Words });

test('an aligned node stays in its place when it gets a parent, and when that or the layout changes', () => {
  const node = sized(100, 50);
  const left = { x: { align: 'left' }, y: 10 } as const;
  const right = { x: { align: 'right', dx: -10 }, y: 10 } as const;
  const places: Point[] = [];
  const note = () => places.push(node.getPosition());
  node.setAlignment([left, left, right]);
  note();
  const parent = sized(400, 400, node);
  note();
  turn(parent);
  note();
  parent.setContentSize(600, 400);
  note();
  // A plain place takes the place of the rule.
  node.setAlignment(7, 8);
  note();
  expect(places.map(({ x }) => x)).toEqual([0, 0, 290, 490, 7]);
  expect(ComponentMap.get(node, AlignmentComponent)!.alignment).toMatchObject({ x: 7, y: 8 });
});

test('a row with space around it is the same however often it is laid out', () => {
  Object.assign(vandrel, { ComponentMap, AlignmentComponent });
  const items = [sized(100, 50), sized(60, 50)];
  const row = new FlexBox(items, { width: 300, padding: { left: 20, bottom: 7 } });
  const places = () => items.map(({ x, y }) => [x, y]);
  const before = places();
  row.reshape();
  expect(places()).toEqual(before);
});

test('phones may have a scale of their own for each layout', () => {
  const node = sized(1, 1);
  const component = ComponentMap.attach(node, new ScaleComponent({ scale: 3, mobileScale: [0.7, 1, 1.2] }));
  const scales = [node.scale];
  turn(node);
  scales.push(node.scale);
  component.setMobileScale(0.5);
  expect([...scales, node.scale, node.baseScale]).toEqual([0.7, 1.2, 0.5, 0.5]);
});

test('a view for each way to hold the screen; the second one hears what the first has heard', () => {
  const view = (id: string) => ({ name: id, components: { Notes: { id } } });
  const options = { verticalPrefab: view('upright'), horizontalPrefab: view('wide') };
  const root = Prefab.instantiate({ components: { Resizable: options } });
  announceTree(root);
  expect(log).toEqual(['upright ready', 'upright resize']);
  log.length = 0;
  turn(root);
  expect(log).toEqual(['upright resize', 'wide ready', 'wide resize']);
  expect(root.children.map(({ name, x }) => `${name} ${x}`)).toEqual(['wide 1000']);

  screen.mode = 0;
  const onlyWide = Prefab.instantiate({ components: { Resizable: { ...options, vertical: false } } });
  expect(ComponentMap.get(onlyWide, Resizable)!.content!.name).toBe('wide');
});

test('a rebuilt node shows what its components say now', () => {
  const words = ['tea'];
  const root = Prefab.instantiate({
    components: { Words: { words }, Rebuildable: {}, Repeater: { repeat: '#Words.getWords' } },
    children: [{ name: '#item', components: { Notes: { id: 'row' } } }],
  });
  words.splice(0, 1, 'oat', 'sun');
  const rebuildable = ComponentMap.get(root, Rebuildable)!;
  rebuildable.rebuild();
  expect(root.children.map(({ name }) => name)).toEqual(['oat', 'sun']);
  expect(log).toEqual(['row ready', 'row ready', 'row resize', 'row resize']);
});

test('one child of a rebuildable node is made anew where it was described', () => {
  const rows = { name: 'rows', children: [{ name: 'a', if: '#Words.hasWords' }, { name: 'b' }] };
  const words = ['tea'];
  const root = Prefab.instantiate({ components: { Words: { words }, Rebuildable: {} }, children: [rows] });
  const rebuildable = ComponentMap.get(root, Rebuildable)!;
  const names = () => root.children[0]!.children.map(({ name }) => name);
  expect(rebuildable.rebuildChild('a')).toBe(root.children[0]!.children[1]);
  expect(names()).toEqual(['b', 'a']);
  words.length = 0;
  rebuildable.rebuildChild('a');
  expect(names()).toEqual(['b']);
});

test('the last component attached may answer for the others', () => {
  const ask = (answer: boolean) => {
    log.length = 0;
    const node = new Node();
    ComponentMap.attach(node, new Notes({ id: 'first' }));
    ComponentMap.attach(node, new Words({ answer }));
    ComponentMap.callFirstHook(node, 'onCloseAction');
    return log.slice();
  };
  expect(ask(true)).toEqual(['words']);
  expect(ask(false)).toEqual(['words', 'first']);
});

test('components are found by the name under which they were registered, until their node is cleaned up', () => {
  const deep = new Node();
  const notes = ComponentMap.attach(deep, new Notes({ id: 'deep' }));
  const root = sized(1, 1, sized(1, 1, deep));
  expect(ComponentUtils.findComponentByName(root, 'Notes')).toBe(notes);
  expect(ComponentUtils.findComponentInParent(deep, Notes)).toBe(notes);
  root.removeAllChildren();
  expect(ComponentMap.get(deep, Notes)).toBeUndefined();
});

const WAYS_OUT: [name: string, styles: object, way: string[]][] = [
  ['a round button', {}, ['closeButton']],
  ['a tap anywhere', { tapToContinue: '#Words.hasWords', noCloseButton: true }, ['tapToContinue']],
  ['none of its own', { noCloseButton: true }, []],
];

test.each(WAYS_OUT)('a window without a frame is closed by %s', (_, styles, way) => {
  Object.assign(vandrel, { settings: {}, pointerManager: { create: () => log.push('tap') } });
  Object.assign(bundles, { ui: { urls: { basefont_ttf: {} } } });
  const view = new Node();
  const style = { ...styles, closeButton: { parent: 'window' }, contentPadding: { x: 50, top: 300 } };
  const components = { Words: { words: ['tea'] }, WithoutBgComponent: { view, styles: style } };
  const content = { name: 'content', contentSize: { width: 1300, height: 200 } };
  const window = Prefab.instantiate({ components, children: [content] });
  expect(view.children.map(({ name }) => name)).toEqual(way);
  expect(log).toEqual(way.includes('tapToContinue') ? ['tap'] : []);
  // As wide as the scene, with the content below the room that it asked for.
  expect(window).toMatchObject({ scale: 0.5, width: 1400, height: 500, x: 350, y: 650 });
  expect(window.children[0]).toMatchObject({ x: 700, y: 100 });
});
