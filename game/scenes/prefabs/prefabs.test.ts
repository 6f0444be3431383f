/*
 * Builds small descriptions through Prefab and checks the nodes, the refusals and the order in
 * which components are attached. Two tables of cases drive the tests for references and for
 * faults, and the other tests are written out one by one. The component and the node types used
 * here are registered once at load, while the two lists of notes, the configuration and the timer
 * mock are renewed before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { Node } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { VirtualJson } from '../../bundles/VirtualJson';
import { vandrel } from '../../vandrel';
import { ScriptComponent } from '../components/ScriptComponent';
import type { BuildContext, NodeDescription } from './BuildContext';
import { Prefab } from './Prefab';
import { PrefabBuilder } from './PrefabBuilder';

/**
 * Filled by Answers when it is attached or pressed.
 */
let log: string[];
/**
 * Messages of errors that were thrown inside a timer callback.
 */
let reports: string[];

/** Stands for the components of a window: it answers references, and notes what happens to it. */
class Answers extends ScriptComponent<{ id?: string }> {
  /**
   * Names both the component's own id and the asking node, so a case can tell who answered and for
   * whom.
   */
  getTitle(context: BuildContext): string {
    return `title of ${this.options.id} for ${context.config?.name}`;
  }
  /**
   * Looks like a reference on purpose: coming from a method it is data, and has to stay a plain
   * text.
   */
  getNames(): string[] {
    return ['#Answers.getTitle'];
  }
  /**
   * Turns down the second of the repeated children, the one with index 1.
   */
  isWanted(context: BuildContext): boolean {
    return context.index !== 1;
  }
  /**
   * The context comes first because findMethod binds it ahead of the caller's own arguments.
   */
  press(context: BuildContext, touch: string): void {
    log.push(`${context.config?.name} ${touch}`);
  }
  /**
   * The number of children at this moment shows whether the node was already complete.
   */
  override onAttach(): void {
    log.push(`${this.options.id} attached with ${this.node.children.length}`);
  }
}

class Label extends Node {
  /**
   * Left unknown, since the cases also expect null, undefined and a number here.
   */
  text: unknown;
}

Prefab.register({ Answers });
Prefab.registerPrimitive(
  'label',
  {
    text: {
      setter: (node, value, context) => {
        (node as Label).text = PrefabBuilder.resolveText(value, context);
      },
    },
  },
  () => new Label(),
);
// A factory that makes no node, to show that such a child is left out together with its
// components.
Prefab.registerPrimitive('nothing', {}, () => undefined);

beforeEach(() => {
  log = [];
  reports = [];
  // Without debugMode the plugin check lets any name be registered, and a scale of 1 leaves sizes
  // as written, until a test changes either.
  Object.assign(vandrel, { resolutionScale: 1, config: {}, resolution: { mode: 0 } });
  // Runs the callback at once and notes what it throws, so an error raised from a timer can be
  // checked within the same test.
  vi.spyOn(globalThis, 'setTimeout').mockImplementation(((raise: () => void) => {
    try {
      raise();
    } catch (error) {
      reports.push((error as Error).message);
    }
  }) as never);
  // Vitest calls a function returned from beforeEach as the cleanup after the test.
  return () => vi.restoreAllMocks();
});

const textOf = (node: Node | undefined) => (node as Label | undefined)?.text;
const build = (content: NodeDescription, params?: Record<string, unknown>, given?: Record<string, unknown>) =>
  Prefab.instantiate({ params, content }, given);

/** A prefab inside another one, which has a component of the same name. */
const INNER = {
  params: { title: null, card: { text: 'own text' }, theme: { colour: 'white', plate: { height: 10 } } },
  content: { type: 'label', name: 'inner', components: { Answers: { id: 'inner' } } },
};
/**
 * `text` is written inside the prefab and `params` at the place of its use, so a case chooses on
 * which side a reference stands and thereby which Answers must reply.
 */
const innerWith = (text: unknown, params: object = {}): NodeDescription => ({
  type: 'prefab',
  name: 'outer',
  components: { Answers: { id: 'outer' } },
  src: { res: { ...INNER, content: { ...INNER.content, text } } },
  params,
});

/**
 * The last member is the text that the label must end up with. For "#theme.plate.height" the given
 * theme { colour: 'red' } has no plate, so the walk starts again in the prefab's own theme and
 * ends at 10.
 */
const REFERENCES: [name: string, description: NodeDescription, text: unknown][] = [
  [
    'a method gets the context of the node that asks',
    innerWith('#Answers.getTitle'),
    'title of inner for inner',
  ],
  [
    'a reference that is passed in calls the component of the one who wrote it',
    innerWith('#params.title', { title: '#Answers.getTitle' }),
    'title of outer for outer',
  ],
  [
    'the same inside a record',
    innerWith('#params.card.text', { card: { text: '#Answers.getTitle' } }),
    'title of outer for outer',
  ],
  ['a default of the prefab', innerWith('#params.card.text'), 'own text'],
  ['a parameter that is null on the way', innerWith('#params.title.text'), null],
  ['what is not declared is not seen', innerWith('#params.secret', { secret: 'x' }), undefined],
  ['the given theme', innerWith('#theme.colour', { theme: { colour: 'red' } }), 'red'],
  ['what the given theme lacks', innerWith('#theme.plate.height', { theme: { colour: 'red' } }), 10],
  [
    'a name from the game is no reference, whatever it looks like',
    {
      components: { Answers: { id: 'row' }, Repeater: { repeat: '#Answers.getNames' } },
      children: [{ type: 'label', text: '#item' }],
    },
    '#Answers.getTitle',
  ],
  [
    'an item that is written in the prefab may hold references',
    {
      components: { Answers: { id: 'row' }, Repeater: { repeat: [{ text: '#Answers.getTitle' }] } },
      children: [{ type: 'label', name: 'tab', text: '#item.text' }],
    },
    'title of row for tab',
  ],
  [
    'the theme of an item is not that of the prefab',
    {
      components: { Repeater: { repeat: [{ theme: null }] } },
      children: [{ type: 'label', text: '#item.theme.colour' }],
    },
    null,
  ],
];

test.each(REFERENCES)('%s', (_, description, text) => {
  const root = build({ children: [description] });
  const [node] = root.children;
  // Takes the label from below a repeating row, or the node itself when it has no children.
  expect(textOf(node!.children[0] ?? node)).toBe(text);
});

/**
 * The last member may be just a part of the message, since toThrow looks for a string anywhere in
 * it.
 */
const FAULTS: [name: string, description: NodeDescription, message: string][] = [
  [
    'an unknown component',
    { name: 'row', components: { Rown: {} } },
    'Prefab component "Rown" is not registered (node "row")',
  ],
  ['a path that leads nowhere', innerWith('#params.secret.name'), 'Unknown reference "params.secret.name"'],
  [
    'a theme without the member',
    innerWith('#theme.button.height'),
    'Unknown reference "themeDefault.button.height"',
  ],
  [
    'a path beyond a method',
    innerWith('#params.card.text.length', { card: { text: '#Answers.getTitle' } }),
    'Reference "#params.card.text.length" continues after resolver "#params.card.text" = "#Answers.getTitle", a resolver must be the last part of a chain',
  ],
  ['a component that is not above', { type: 'label', text: '#Answers.getTitle' }, 'no component "Answers"'],
  ['a misspelt method', innerWith('#Answers.getTitel'), 'Answers has no method "getTitel"'],
  [
    'a place for each layout',
    { name: 'row', position: [{ x: 1, y: 2 }] },
    'node "row": position is aligned or per mode, declare AlignmentComponent',
  ],
  [
    'a scale for each layout',
    { scale: [1, 1, 2] },
    'node "unnamed": scale is per mode, declare ScaleComponent',
  ],
];

test.each(FAULTS)('%s is refused', (_, description, message) => {
  expect(() => build(description)).toThrow(message);
});

test('nodes are complete when their components are attached, children first', () => {
  // Five children are described and two are built. The empty factory, the false `if` and the
  // missing prefab give no node, while a misspelt type still gives a plain one.
  const root = build({
    components: { Answers: { id: 'root' } },
    children: [
      { components: { Answers: { id: 'first' } }, children: [{}, {}] },
      { type: 'nothing', components: { Answers: { id: 'never' } } },
      { if: false, components: { Answers: { id: 'unwanted' } } },
      { type: 'prefab', src: { bundle: 'gone', json: 'x' } },
      { type: 'misspelt', name: 'plain', components: { Answers: { id: 'last' } } },
    ],
  });
  expect(log).toEqual(['first attached with 2', 'last attached with 0', 'root attached with 2']);
  // The missing prefab is reported from a timer and not thrown, so the sibling after it is still
  // built.
  expect(reports).toEqual(['Prefab not found: {"bundle":"gone","json":"x"}']);
  expect(root.children[1]!.name).toBe('plain');
});

test('children are repeated with their item and index, and judged one by one', () => {
  const repeated = { type: 'label', if: '#Answers.isWanted', text: '#item.name' };
  const components = { Answers: {}, Repeater: { repeat: [{ name: 'a' }, { name: 'b' }, { name: 'c' }] } };
  // Index 1 is turned down, which drops 'b' and leaves the others in their order.
  expect(build({ components, children: [repeated] }).children.map(textOf)).toEqual(['a', 'c']);
  // Three rounds of two children make six.
  expect(build({ components: { Repeater: { repeat: 3 } }, children: [{}, {}] }).children).toHaveLength(6);
  // A Repeater without a `repeat` builds none of the children.
  expect(build({ components: { Repeater: {} }, children: [{}] }).children).toHaveLength(0);
});

test('properties are applied to every node, those of a nested prefab last where it is used', () => {
  const content = { anchorPoint: { x: 0, y: 0 }, scale: 0.5, tags: ['a', 'b'], rotation: 5, name: 'own' };
  const node = build({ type: 'prefab', src: { res: { content } }, name: 'used', contentSize: { width: 7 } });
  // The name given at the place of use wins over 'own'. anchorX is 0.5 although the content asks
  // for 0, because the outer description gives no anchor and so applies the default again. Scale
  // and rotation have no default, so those of the content remain.
  expect(node).toMatchObject({ name: 'used', anchorX: 0.5, baseScale: 0.5, tag: 'b', rotation: 5, width: 7 });
});

test('a handler hears its own arguments after the context', () => {
  const description = { name: 'row', components: { Answers: {} }, dynamicPosition: '#Answers.press' };
  // The context was bound when the property was set, so the caller passes its own argument alone.
  build(description).updateDynamicPosition!('touch' as never);
  // The first entry is the note from onAttach and is skipped.
  expect(log.slice(1)).toEqual(['row touch']);
});

test('a data item is fitted to the resolution once, and only its sizes', () => {
  const bundle = { jsons: {}, virtual: false, isLoaded: () => true };
  bundles.shop = bundle as never;
  const prefab = new VirtualJson('shop', 'card');
  expect(() => Prefab.instantiate(prefab)).toThrow(
    'Prefab "shop[card]" has no JSON data. Load its bundle before instantiating.',
  );
  prefab.setJsonData({ contentSize: { width: 5, height: 2.4 }, scale: 0.5, position: { x: -2, y: 3 } });
  vandrel.resolutionScale = 2;
  // The first use fits the data in place; the second one below must find it already fitted.
  Prefab.instantiate(prefab);
  // Doubled once: 5 becomes 10, 2.4 becomes 4.8 and is rounded to 5, and -2 becomes -4. A second
  // fitting would give a width of 20. The scale is no size and stays at 0.5.
  expect(Prefab.instantiate(prefab)).toMatchObject({ width: 10, height: 5, scale: 0.5, x: -4, y: 6 });
  // A description written in code is not fitted, although the resolution scale is still 2.
  expect(Prefab.instantiate({ contentSize: { width: 5, height: 2 } })).toMatchObject({ width: 5 });
});

test('a plugin component comes and goes with its plugin', () => {
  // Names are checked in debug mode only.
  vandrel.config = { debugMode: true } as never;
  // The shorthand key below becomes the registered name, and its ending is what ties the class to
  // a plugin.
  const ShopController = Answers;
  expect(() => Prefab.register({ ShopController })).toThrow(
    'component ShopController must be registered from plugin install',
  );
  expect(() => Prefab.unregister({ ShopController })).toThrow(
    'component ShopController must be unregistered from plugin uninstall',
  );
  const names = [
    'WindowWithBgController',
    'MenuBarItemBehavior',
    'RowBehaviour',
    'SceneComponent',
    'Controllers',
  ];
  // Both spellings of Behaviour count, and the ending must close the name, which 'Controllers'
  // does not.
  expect(names.map(Prefab.isPluginComponent)).toEqual([true, true, true, false, false]);
});
