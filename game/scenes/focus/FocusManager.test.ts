import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { director, Node, Scene } from '#engine';
import { vandrel } from '../../vandrel';
import type { WindowNode } from '../components/WindowNode';
import { FocusManager } from './FocusManager';
import type { ControlName } from './HudControls';

type Next = () => void;

let focus: FocusManager;
let log: string[];
let scene: string;
/** Ends the step that was held last. */
let end: Next;

const note = (entry: string) => (next?: Next) => {
  log.push(entry);
  next?.();
};

const hold = (next: Next) => {
  end = next;
};

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'log').mockImplementation(() => {});
  log = [];
  scene = 'main';
  vi.stubGlobal('connector', { info: { isNative: false } });
  Object.assign(vandrel, {
    config: { debugMode: 1 },
    gameModes: {},
    environment: { hasScene: (names: string[]) => names.includes(scene) },
    bundleLoader: { clearUnusedResources: note('clean') },
    placements: { onFocusLostListenerPlacements: note('placements') },
  });
  focus = new FocusManager();
  focus.freeFocus('initialize');
  vi.runAllTimers();
  log = [];
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('one flow at a time; one on top makes the lower one wait', () => {
  focus.display({
    focus: 'outer',
    actions: [
      note('first'),
      (next) => {
        focus.display({ focus: 'refused', action: note('never') });
        focus.display({ focus: 'inner', stack: true, action: hold });
        next();
        next();
      },
      (next) => {
        log.push('third');
        hold(next);
      },
    ],
  });
  expect([focus.focus, log]).toEqual(['inner', ['first']]);
  end();
  expect([focus.focus, log]).toEqual(['outer', ['first', 'third']]);
  end();
  expect(focus.focus).toBe(false);
  expect(focus.focusHistory).toEqual(['-initialize', '+outer', '+inner', '-inner', '-outer']);
});

test('a step that fails does not keep the screen', () => {
  const fail = () => {
    throw new Error('broken');
  };
  focus.display({ focus: 'faulty', actions: [fail, note('next')] });
  expect([focus.focus, log]).toEqual([false, ['next', 'clean']]);
  expect(() => vi.runAllTimers()).toThrow('broken');
});

test('whoever takes the screen away ends the flows below for good', () => {
  const steps: Next[] = [];
  const keep = (next: Next) => void steps.push(next);
  focus.display({ focus: 'one', actions: [keep, note('never')] });
  focus.display({ focus: 'two', stack: true, actions: [keep, note('never')] });
  focus.distract({ focus: 'taker', action: keep });
  for (const next of steps.slice(0, 2)) next();
  expect([focus.focus, focus.stack.length, log]).toEqual(['taker', 2, []]);
  expect(() => focus.distract({ focus: 'taker', action: note('never') })).toThrow(
    'Distract same focus!taker',
  );
  steps[2]!();
  expect(focus.focus).toBe(false);
});

test('a free screen: resources first, then those who wait, then the placements; a taker stops the rest', () => {
  focus.display({ focus: 'busy', action: hold });
  focus.whenFreeFocus(note('waited'));
  focus.displayWhenFreeFocus({ focus: 'taker', action: hold });
  focus.whenFreeFocus(note('later'));
  end();
  expect(log).toEqual(['clean']);
  vi.runAllTimers();
  expect([focus.focus, log]).toEqual(['taker', ['clean', 'waited']]);
  end();
  vi.runAllTimers();
  expect(log.slice(2)).toEqual(['clean', 'later', 'placements']);
});

test('a window holds its focus until it is gone, and none is made for a screen that is taken', () => {
  vandrel.focusManager = focus;
  const open = (name: string) => () => {
    log.push(name);
    const window = new Node() as WindowNode;
    focus.addWindow(window);
    return window;
  };
  focus.showWindow({ focus: 'shop' }, open('shop'));
  focus.showWindow({ focus: 'refused' }, open('never'));
  focus.notifyPopWindow(focus.getState());
  expect([focus.focus, log]).toEqual(['shop', ['shop']]);
  focus.deleteWindow(focus.currentWindow()!);
  focus.notifyPopWindow(focus.getState());
  expect(focus.focus).toBe(false);
});

test('input comes through only to whom the focus names, and to nobody between two flows', () => {
  const running = new Scene();
  director.runScene(running);
  const [window, button, outside] = [new Node(), new Node(), new Node()];
  window.addChild(button);
  const lifted = Object.assign(new Node(), { focusParent: window });
  const always = Object.assign(new Node(), { alwaysOn: true });
  const ask = () => [button, lifted, outside, always].map((node) => focus.checkEventNode(node));

  expect(ask()).toEqual([true, true, true, true]);
  focus.display({ focus: 'flow', action: hold });
  expect(ask()).toEqual([false, false, false, true]);
  focus.setEventNodes([window]);
  expect(ask()).toEqual([true, true, false, true]);
  focus.setEventNodes([running]);
  expect(ask()).toEqual([true, true, true, true]);
  end();
  expect(ask()).toEqual([false, false, false, true]);
  vi.runAllTimers();
  expect(ask()).toEqual([true, true, true, true]);
});

test('a touch that overtakes the timer of a free screen counts, unless somebody waited for the screen', () => {
  const node = new Node();
  focus.display({ focus: 'intro', action: hold });
  end();
  focus.settleFreeFocus();
  expect(focus.checkEventNode(node)).toBe(true);

  focus.display({ focus: 'intro', action: hold });
  focus.displayWhenFreeFocus({ focus: 'prize', action: hold });
  end();
  focus.settleFreeFocus();
  expect([focus.focus, focus.checkEventNode(node)]).toEqual(['prize', false]);
});

test('controls of the HUD show for whom they are wanted', () => {
  const seen: Record<string, boolean[]> = { MenuBarCoinsItem: [], cookieJar: [], treasureBag: [] };
  const register = (name: ControlName, hidden?: boolean | string[]) =>
    focus.registerControl(name, (visible) => seen[name]!.push(visible), hidden);
  register('MenuBarCoinsItem');
  register('cookieJar', ['game']);
  register('treasureBag', true);
  const last = () => Object.values(seen).map((changes) => changes[changes.length - 1]);
  expect(last()).toEqual([true, true, false]);

  focus.display({ focus: 'shop', control: ['MenuBarCoinsItem', 'treasureBag'], action: hold });
  vi.runAllTimers();
  expect(last()).toEqual([true, false, true]);
  focus.showControlsTemporary('cookieJar');
  scene = 'game';
  end();
  vi.runAllTimers();
  expect(last()).toEqual([true, true, false]);
  focus.hideControlsTemporary('cookieJar');
  expect(last()).toEqual([true, false, false]);
  // Nobody is told twice.
  expect(seen.MenuBarCoinsItem).toEqual([true]);
});

test('nothing is stacked on an important focus', () => {
  focus.display({ focus: 'restart', important: true, action: hold });
  focus.display({ focus: 'offer', stack: true, action: note('never') });
  expect([focus.focus, log]).toEqual(['restart', []]);
});
