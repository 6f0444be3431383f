import { expect, test, vi } from 'vitest';
import { vandrel } from '../../vandrel';
import { Player } from '../../words/testing/Player';
import { WordGame } from '../../words/WordGame';
import { Level } from '../model/Level';

const cases: [
  name: string,
  left: number,
  usesEnergy: boolean,
  type: 'regular' | 'dailycup',
  opens: string,
  taken: number,
][] = [
  ['a life is left', 1, false, 'regular', 'level', 1],
  ['no life is left', 0, false, 'regular', 'LivesShopWindow', 0],
  ['no energy is left', 0, true, 'regular', 'EnergyShopWindow', 0],
  ['the daily cup asks for none', 0, false, 'dailycup', 'level', 0],
];
test.each(cases)('the wish to play when %s', (_name, left, usesEnergy, type, opens, taken) => {
  const { app } = new Player({ level: 5 });
  const lives = { take: vi.fn(), give: vi.fn(), isEmpty: () => !left, usesEnergy };
  Object.assign(vandrel, { lives });
  const done = vi.fn((next: () => void) => next());
  const level = new Level(0, 4, { type });
  const action = (next: () => void) => Level.WantsToPlay(() => done(next), { level });
  vandrel.focusManager.display({ focus: 'play', action });
  expect(WordGame.currentGame ? 'level' : app.window?.constructor.name).toBe(opens);
  expect(lives.take).toHaveBeenCalledTimes(taken);
  if (app.window) app.closeWindow();
  expect(done).toHaveBeenCalledTimes(1);
});
