import { expect, test } from 'vitest';
import { throwAsync } from '../core/errors';
import { VictoryWindow } from '../levels/windows/VictoryWindow';
import { vandrel } from '../vandrel';
import { Player } from '../words/testing/Player';
import { collectErrors, pass, skip, startGame } from './startGame';

const DAY = 86_400_000;

test('two phones of one server keep their own players, and the days go on over restarts', () => {
  const first = startGame({ level: 20, coins: 100 });
  const [id, begun] = [connector.platform.getUserID(), Date.now()];
  skip(3 * DAY);
  startGame({ name: 'anna', servers: first.servers });
  expect([vandrel.user.firstSession, connector.platform.getUserID() === id]).toEqual([true, false]);
  first.restart();
  expect([vandrel.user.getHumanReadableNumber(), vandrel.user.gold]).toEqual([20, 100]);
  expect([connector.platform.getUserID(), Math.floor((Date.now() - begun) / DAY)]).toEqual([id, 3]);
});

test('a phone that is put away stops its page: what is due runs once at the return, and days are only a date', () => {
  const app = startGame({ level: 5 });
  let ticks = 0;
  setInterval(() => ticks++, 1000);
  const [date, time] = [Date.now(), performance.now()];
  skip(DAY);
  expect([ticks, Date.now() - date, performance.now() - time]).toEqual([5, DAY + 1000, 64_000]);
  expect(app.phone.events).toEqual(expect.arrayContaining([['pause'], ['resume']]));
});

test('a payment is whole or not made, after whichever write the app dies', () => {
  const balances = new Set<number>();
  for (let writes = 0, isDead = true; isDead; writes++) {
    const app = startGame({ coins: 100 });
    pass(2000);
    app.dieAfterWrites(writes);
    vandrel.user.spendHard('hint', 40);
    pass(2000);
    ({ isDead } = app);
    app.restart();
    balances.add(vandrel.user.gold);
  }
  expect([...balances]).toEqual([100, 60]);
});

test('a won level waits in its window, and leads to the map when that is closed', () => {
  const player = new Player({ level: 2 });
  player.opens();
  player.joins('scar', 'car');
  pass(5000);
  expect(player.app.window).toBeInstanceOf(VictoryWindow);
  player.app.closeWindow();
  pass(3000);
  expect([vandrel.environment.isMainScene(), vandrel.focusManager.findFocus('ChangeOutcome')]).toEqual([
    true,
    undefined,
  ]);
});

test('a reported error fails the test, unless it is asked for', () => {
  startGame();
  expect(collectErrors(() => ['one', 'two'].forEach((text) => void throwAsync(text)))).toEqual([
    'one',
    'two',
  ]);
  throwAsync('three');
  expect(() => pass(50)).toThrow('three');
});
