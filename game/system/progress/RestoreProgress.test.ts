import { expect, test, vi } from 'vitest';
import { pass, startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';

test.each([
  [1, true],
  [2, false],
])('at level %i it is offered: %s', (level, isOffered) => {
  startGame({ level });
  pass(1000);
  expect(vandrel.restoreProgress.isAvailable()).toBe(isOffered);
});

test('two presses open one window, and who waited goes on when it is given up', () => {
  const app = startGame({ level: 1 });
  app.showMap();
  const { restoreProgress, focusManager } = vandrel;
  restoreProgress.restore();
  restoreProgress.restore();
  const goOn = vi.fn();
  restoreProgress.onceRestoreFinished = goOn;
  pass(500);
  expect([focusManager.listWindows().length, restoreProgress.isVisible()]).toEqual([1, false]);
  app.closeWindow();
  pass(1000);
  expect([goOn.mock.calls.length, restoreProgress.isVisible(), focusManager.isFocused()]).toEqual([
    1,
    true,
    false,
  ]);
});
