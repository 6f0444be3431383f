import { expect, test } from 'vitest';
import { pass, startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { AvailableMove } from './AvailableMove';

test('an idle player is shown a move, but not while anything holds the screen', () => {
  startGame();
  const { availableMove, focusManager } = vandrel;
  AvailableMove.REGISTERED_ALGORITHMS.push(
    { findMove: () => undefined },
    { findMove: () => ({ type: 'swap' }) },
  );
  const events: string[] = [];
  for (const name of ['swap', 'hide']) availableMove.on(name, () => events.push(name));
  pass(6000);
  availableMove.pause('intro');
  focusManager.grabFocus('window');
  availableMove.resume('intro');
  pass(6000);
  expect(events).toEqual(['swap', 'hide']);
  focusManager.freeFocus('window');
  pass(600);
  expect(events).toEqual(['swap', 'hide', 'swap']);
});
