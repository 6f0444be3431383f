import { expect, test, vi } from 'vitest';
import { WebWorker } from '../levels/variants/WebWorker';
import { startGame } from '../testing/startGame';
import { vandrel } from '../vandrel';

test.each([
  ['board', true],
  ['merge', false],
  ['merge2', false],
  ['match3', false],
  ['solitaire', false],
])('a game of the type %s teaches the boosters of this one: %j', (type, isTaught) => {
  const chooseType = () => {
    vandrel.config.type = type;
  };
  startGame({ level: 8, gameDelayMs: 1, prepare: () => void setTimeout(chooseType) });
  expect(vandrel.tutorial.findScenario('booster') !== undefined).toBe(isTaught);
});

test.each([
  ['blocks', [['square', 'bar']]],
  ['board', []],
])('a game of the type %s tells its worker of the pieces %j', (type, told) => {
  const postMessage = vi.fn();
  const chooseType = () => {
    vandrel.config.type = type;
    Object.assign(vandrel, { WebWorker, pieceForms: ['square', 'bar'] });
  };
  vi.stubGlobal(
    'Worker',
    class {
      postMessage = postMessage;
    },
  );
  startGame({ level: 8, gameDelayMs: 1, prepare: () => void setTimeout(chooseType) });
  expect(postMessage.mock.calls.map(([forms]) => forms)).toEqual(told);
});
