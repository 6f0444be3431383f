import { expect, test, vi } from 'vitest';
import { Node } from '#engine';
import { EventEmitter } from '../../core/EventEmitter';
import { ComponentMap } from '../../media/ComponentMap';
import type { WindowNode } from '../../scenes/components/WindowNode';
import { vandrel } from '../../vandrel';
import { ReturnAction } from './ReturnAction';

class WindowComponent {
  constructor(public isLoaded: boolean) {}
  isWindowLoaded(): boolean {
    return this.isLoaded;
  }
}

const cases: [
  name: string,
  below: 'open' | undefined,
  top: 'open' | 'loading' | 'closing',
  left: string[],
  isLesson?: boolean,
][] = [
  ['a window that is shown', undefined, 'open', ['top']],
  ['a window that still loads, when it comes', undefined, 'loading', ['top']],
  ['the window below one that closes, when that is gone', 'open', 'closing', ['below']],
  ['only the window on top', 'open', 'open', ['top']],
  ['no window that loads for a lesson', undefined, 'loading', [], true],
];

test.each(cases)('the back key closes %s', (_name, below, top, expected, isLesson = false) => {
  vi.useFakeTimers();
  const left: string[] = [];
  const open = (name: string, state: string) => {
    const window: WindowNode = new Node();
    ComponentMap.attach(window, new WindowComponent(state !== 'loading') as never);
    window.closed = state === 'closing';
    // A window has no answer to the key before it is built.
    if (state !== 'loading') window.closeByHardwareBackButton = () => left.push(name);
    return window;
  };
  const windows = [...(below ? [open('below', below)] : []), open('top', top)];
  const eventBus = new EventEmitter();
  const focusManager = { listWindows: () => windows, currentWindow: () => windows.at(-1) };
  const tutorial = { isActive: () => isLesson };
  Object.assign(vandrel, { config: {}, eventBus, focusManager, tutorial, WindowComponent });

  ReturnAction();
  if (top === 'closing') windows.pop();
  const shown = windows.at(-1)!;
  ComponentMap.get(shown, WindowComponent as never as typeof WindowComponent)!.isLoaded = true;
  shown.closeByHardwareBackButton ??= () => left.push('top');
  eventBus.trigger('window_shown', { windowName: '' });
  eventBus.trigger('window_shown', { windowName: '' });
  expect(left).toEqual(expected);
  vi.advanceTimersByTime(1000);
  vi.useRealTimers();
});
