import { expect, test } from 'vitest';
import { pass } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { Player } from '../../words/testing/Player';

const open = () => {
  const player = new Player({ level: 15, coins: 0, isOnline: false });
  player.opens();
  return player;
};

test('its coins outlive the app, and the chest pays them and nothing else when the clock has run out', () => {
  const player = open();
  const hints = vandrel.boosters.getAmount(3);
  player.joins('tram');
  player.restarts();
  const game = player.opens();
  expect([game.bonusLevelCounter!.getCoins(), vandrel.user.gold, game.scoreBar]).toEqual([4, 0, undefined]);
  player.joins('term');
  pass(123_000);
  expect([vandrel.user.gold, vandrel.boosters.getAmount(3), player.place]).toEqual([8, hints, '1.0.0']);
});

test.each([0, 1, 2, 3, 5, 8, 50])(
  'an app that is killed after %i writes of the victory pays once',
  (writes) => {
    const player = open();
    player.joins('tram');
    pass(2000);
    player.app.dieAfterWrites(writes);
    player.game.leave(() => {});
    pass(3000);
    player.restarts();
    if (player.place !== '1.0.0') {
      player.opens().leave(() => {});
      pass(3000);
    }
    expect([vandrel.user.gold, player.place]).toEqual([4, '1.0.0']);
  },
);
