import { expect, test } from 'vitest';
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
