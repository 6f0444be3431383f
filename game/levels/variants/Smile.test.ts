import { expect, test, vi } from 'vitest';
import { PseudoRandom } from '../../core/PseudoRandom';
import { pass, startGame } from '../../testing/startGame';
import { Smile } from './Smile';

test('every five seconds one of a group may smile, until it is told to stop', () => {
  startGame();
  const random = vi.spyOn(PseudoRandom, 'mathRandom').mockReturnValue(0.4);
  const members = [vi.fn(), vi.fn(), vi.fn()].map((smile) => ({ smile }));
  const smile = new Smile(members);
  pass(10_100);
  random.mockReturnValue(0.6);
  pass(10_000);
  smile.stop();
  random.mockReturnValue(0);
  pass(10_000);
  expect(members.map((member) => member.smile.mock.calls.length)).toEqual([0, 2, 0]);
});
