import { expect, test } from 'vitest';
import { startSignedIn } from '../../system/progress/testing/phones';
import { pass, startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { type Leader, listTop } from './leaders';

test.each([
  [30, 0],
  [31, 1],
  [1000, 5],
  [1001, 6],
])('rating %i is league %i, and finding that at the start shows no window', (level, league) => {
  startGame({ level });
  expect(vandrel.leagues).toMatchObject({ league, wantsLeaguesUpgradeWindow: false });
});

test('a promotion moves the entry on the server and asks for the windows', () => {
  const app = startSignedIn({ level: 29 });
  for (let won = 0; won < 2; won++) {
    vandrel.user.incPhysicalLevel();
    pass(500);
  }
  expect(app.servers.services.leagues.controls.ratings.read()).toEqual([
    expect.stringMatching(/: 31 in quillery_1$/),
  ]);
  expect(vandrel.leagues!.wantsLeaguesUpgradeWindow).toBe(true);
});

const LEADERS: Leader[] = Array.from({ length: 150 }, (_, index) => ({
  id: `${index}`,
  rating: 500 - index,
  league: 4,
}));

test.each([
  ['reaches down to the player, who stands above an equal', 381, 4, 120, 119],
  ['is cut at a hundred', 451, 4, 100, 49],
  ["drops the player's old entry in another league", 501, 5, 100, -1],
])('the list %s', (_name, rating, league, length, index) => {
  const top = listTop([{ id: 'me', rating: 500, league: 4 }, ...LEADERS], 4, { id: 'me', rating, league });
  expect([top.length, top.findIndex(({ id }) => id === 'me')]).toEqual([length, index]);
});
