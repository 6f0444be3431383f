import { beforeEach, expect, test } from 'vitest';
import { director, Node, type Rect, Scene } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { padding } from '../../core/geometry';
import { wrapWithPadding } from '../../ui/layout/fitting';
import { styles } from '../../ui/styles/styles';
import type { Button } from '../../ui/widgets/Button';
import { vandrel } from '../../vandrel';
import '../components/nodeHooks';
import type { WindowNode } from '../components/WindowNode';
import { Buttons } from './Buttons';
import { CloseButton } from './closeButtons';
import { type Decorator, Decors } from './Decors';
import { type FitParams, FittedWindow } from './FittedWindow';
import { animateFrame } from './windowAnimations';
import { WINDOW_STYLE, type WindowStyles } from './windowStyles';

let scene: Scene;

beforeEach(() => {
  const size = { width: 700, height: 1300 };
  Object.assign(vandrel, {
    config: {},
    resolution: {
      mode: 1,
      scale: 1,
      devicePixelRatio: 1,
      getSceneSize: () => size,
      getBgSize: () => size,
      getSafePadding: () => padding(),
      isHorizontal: () => false,
    },
    focusManager: { isControlEnabled: () => false },
  });
  scene = new Scene();
  scene.setContentSize(size);
  director.runScene(scene);
});

function box(width: number, height: number): Node {
  const node = new Node();
  node.setAnchorPoint(0.5, 0.5);
  node.setContentSize(width, height);
  return node;
}

/** A framed window as it is after its build, with a title plate of 40 on its upper edge when asked. */
class TestWindow extends FittedWindow {
  constructor(content: Node, params: FitParams, changes: Partial<WindowStyles> = {}, titleHeight = 0) {
    super();
    this.params = params;
    this.styles = {
      ...WINDOW_STYLE,
      border: undefined,
      Background: { padding: { x: 10, y: 30 } },
      ...changes,
    };
    this.withBg = true;
    this.setAnchorPoint(0.5, 0.5);
    scene.addChild(this);
    this.onResizeWhileNotLoaded();
    this.contentItems = content;
    this.contentWrapper = wrapWithPadding(content, 0);
    this.window = wrapWithPadding(this.contentWrapper, 0);
    this.wrapper = wrapWithPadding(this.window, 0);
    this.addChild(this.wrapper);
    this.bg = box(1, 1);
    this.window.addChild(this.bg);
    this.adjustBackground();
    if (titleHeight) this.windowTitle = this.addTitle(titleHeight);
    this.onAfterResize();
  }

  adjustHelpButton(): void {}

  private addTitle(height: number): Node & { refresh(frame: Node): void } {
    const title = Object.assign(box(100, height), {
      refresh: (frame: Node) => title.setPosition(frame.width / 2, frame.height),
    });
    this.window.addChild(title);
    return title;
  }
}

const round = ({ x, y, width, height }: Rect) => [x, y, width, height].map(Math.round);

const FITS: [name: string, window: () => TestWindow, content: number[], frame: number[]][] = [
  [
    'a small window keeps its least frame',
    () => new TestWindow(box(100, 100), {}),
    [300, 600, 100, 100],
    [230, 550, 240, 200],
  ],
  [
    'its own least size counts more',
    () => new TestWindow(box(100, 100), { minWidth: 50, minHeight: 90 }),
    [300, 600, 100, 100],
    [300, 600, 100, 100],
  ],
  [
    'a wide window shrinks between the edges',
    () => new TestWindow(box(1360, 400), {}),
    [10, 550, 680, 200],
    [10, 550, 680, 200],
  ],
  [
    'a window on the right',
    () => new TestWindow(box(680, 680), { contentPadding: 1 }),
    [350, 480, 340, 340],
    [350, 480, 340, 340],
  ],
  [
    'a window that is not fitted',
    () => new TestWindow(box(1000, 400), { noScaleAdjustment: true }),
    [-150, 450, 1000, 400],
    [-150, 450, 1000, 400],
  ],
  [
    'a window that stands at the top',
    () => new TestWindow(box(300, 300), {}, { alignTop: true }),
    [200, 1000, 300, 300],
    [200, 1000, 300, 300],
  ],
  [
    'room for a title above a tall window',
    () => new TestWindow(box(300, 3000), {}, {}, 80),
    [290, 30, 120, 1200],
    [230, 30, 240, 1200],
  ],
];

test.each(FITS)('%s', (_, create, content, frame) => {
  const { contentWrapper, window, wrapper, bg } = create();
  expect(round(contentWrapper.getGlobalBoundingBox())).toEqual(content);
  expect(round(window.getGlobalBoundingBox())).toEqual(frame);
  expect(round(bg!.getGlobalBoundingBox())).toEqual(frame);
  expect(wrapper.basePosition).toEqual(wrapper.getPosition());
});

test('a window that is shown again while it still opens comes to its full size', () => {
  const [view, frame] = [box(700, 1300), box(300, 300)];
  view.addChild(frame);
  scene.addChild(view);
  animateFrame(view, frame);
  const { popUpAnimation } = view as WindowNode;
  for (let times = 0; times < 3; times++) {
    popUpAnimation!();
    director.actionManager.update(0.05);
  }
  for (let frames = 0; frames < 10; frames++) director.actionManager.update(0.05);
  expect(frame.scale).toBe(1);
});

const button = (width: number) => Object.assign(box(width, 90), { hoverHandler: {} }) as unknown as Button;

test('the cross stays on the corner of a window that grows while it pops up', () => {
  const picture = { getSpriteFrame: () => undefined };
  Object.assign(bundles, { buttons_main: { frames: { window_close_png: picture } } });
  Object.assign(vandrel, { pointerManager: { create: () => ({ remove() {} }) } });
  const frame = box(400, 400);
  const cross = new CloseButton();
  cross.setContentSize(100, 100);
  scene.addChild(frame);
  frame.addChild(cross);
  cross.onResize();
  const { x, y } = cross;
  cross.show();
  frame.setContentSize(600, 500);
  expect(cross.getPosition()).toMatchObject({ x: x + 200, y: y + 100 });
});

test('buttons spread over the window, but keep their distance', () => {
  const rowOf = (width: number, ...widths: number[]) => {
    const row = new Buttons([undefined, box(5, 5), ...widths.map(button)]);
    const parent = box(width, 500);
    parent.addChild(row);
    row.arrange();
    return [row.margin, row.width];
  };
  expect(rowOf(1000, 300, 300)).toEqual([260, 860]);
  expect(rowOf(500, 300, 300, 300)).toEqual([20, 940]);
  expect(rowOf(500, 300)).toEqual([20, 300]);
});

test('ornaments go where they are welcome, and repeat from the middle', () => {
  const table = styles.Decorators as Record<string, Decorator>;
  const row: Decorator = { type: Decors.TYPE_REPEATABLE, direction: 0, step: 250, lovesWindow: true };
  Object.assign(table, {
    row,
    switchedOff: row,
    leaf: {
      type: Decors.TYPE_IMAGE,
      scale: { x: -1, y: 1 },
      x: { align: 'right' },
      y: 0,
      lovesBackground: true,
    },
    needsTitle: { type: Decors.TYPE_IMAGE, lovesTitle: true },
    kindless: {},
  });
  const parent = Object.assign(box(1000, 500), { window: box(10, 10), bg: box(300, 300) });
  const switches = { row: true, switchedOff: 1, leaf: true, needsTitle: true, kindless: true, unknown: true };
  const decors = new Decors(parent, switches);
  const places = () => decors.getDecorById('row')!.children.map(({ x }) => x);
  expect(Object.keys(decors.decors)).toEqual(['row', 'leaf']);
  expect(decors.getDecorById('leaf')).toMatchObject({
    parent: parent.bg,
    x: 300,
    baseScale: 1,
    baseScaleX: -1,
  });
  expect(places()).toEqual([375, 625]);
  parent.setContentSize(1001, 500);
  decors.updateAll();
  expect(places()).toEqual([125.5, 375.5, 625.5, 875.5]);
  expect(parent.children).toHaveLength(1);
});
