/*
 * Checks how players are put into the groups of A/B tests and which events those tests log. Each
 * case starts a game with its own test definitions served as the remote file, then asks
 * ABExperiments or the running game for the outcome. The shares are measured over a fixed series
 * of player ids, so the result is the same on each run.
 */
import { expect, test } from 'vitest';
import { type App, type GameStart, START_TIME, startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { ABExperiments } from './ABExperiments';
import { listLogged } from './testing/events';

/**
 * The definitions must be in place before the start, hence prepare. Options come last and win, so
 * a case that passes its own prepare would lose the definitions.
 */
function startWith(tests: object, options: GameStart = {}): App {
  const file = { file: 'common/abtest.json', json: JSON.stringify(tests) };
  const prepare = ({ servers }: App) => servers.controls.use('configuration.replace', file);
  return startGame({ level: 20, user: { id: 'ann', registered: START_TIME - 1000 }, prepare, ...options });
}

/**
 * The last part must match the user id in startWith, or the fixed group applies to nobody.
 */
const FIXED = { 'quillery:android:ann': 'A' };

// Rows without a group expect undefined: the player takes no part in that test.
test.each<[name: string, definition: object, group?: string]>([
  ['without a weight', {}, 'B'],
  ['with the whole weight', { AWeight: 1 }, 'A'],
  ['with a weight for this game', { AWeight: 1, projectAWeight: { quillery: 0 } }, 'B'],
  ['that is adopted', { status: 'adopted' }, 'A'],
  ['that is adopted with a choice', { status: 'adopted', choice: 'B', userGroups: FIXED }, 'B'],
  ['that is reverted', { status: 'reverted', AWeight: 1, groups: [0, 1, 2] }, 'C'],
  ['with a group for this player', { userGroups: FIXED }, 'A'],
  ['with fields of the wrong kind', { AWeight: 'all', groups: 5, available: [] }, 'B'],
  ['that is a draft', { status: 'draft' }],
  ['that began after the registration', { start: new Date(START_TIME - 500).toISOString() }],
  ['for a later level', { available: { actualLevel: 50 } }],
  ['for payers', { available: { forPayer: true } }],
])('the group in a test %s', (_name, definition, group) => {
  startWith({ trial: definition });
  expect(ABExperiments.getAB('trial')?.getGroup()).toBe(group);
});

test('players are split by the shares, and always alike', () => {
  startWith({ two: { AWeight: 0.3 }, three: { groups: [0, 1, 2] }, tiny: { AWeight: 0.01 } });
  // Ids run from __1000000000 in steps of 7919, which varies their digits without any chance.
  const players = Array.from({ length: 2000 }, (_, number) => `__${number * 7919 + 1e9}`);
  const draw = (id: string) =>
    players.map((player) => ABExperiments.calcGroup(ABExperiments.getAB(id)!, player));
  const share = (id: string, group: string) =>
    draw(id).filter((each) => each === group).length / players.length;
  // One digit of precision allows a difference below 0.05, so a share between 0.25 and 0.35
  // passes.
  expect(share('two', 'A')).toBeCloseTo(0.3, 1);
  expect(share('three', 'C')).toBeCloseTo(1 / 3, 1);
  // Exactly zero, not merely close: a weight of 0.01 puts none of the 2000 players into A.
  expect(share('tiny', 'A')).toBe(0);
  expect(draw('three')).toEqual(draw('three'));
});

test('a stored group holds only while its test is live', () => {
  // Both tests have a stored A. The reverted one gives it up for B, while the live one keeps it
  // although B is the group without a weight.
  startWith(
    { live: {}, over: { status: 'reverted' } },
    { stored: { quillery_abtest: { live: 'A', over: 'A' } } },
  );
  expect(vandrel.abExperiments.groups).toEqual({ live: 'A', over: 'B' });
});

test('the remote file decides about the piggy bank, and the shipped one when offline', () => {
  const app = startGame({ prepare: ({ servers }) => servers.controls.use('configuration.piggyBank', 'new') });
  expect(vandrel.abExperiments.getAB('piggyNewVsOld')?.getGroup()).toBe('A');
  // Set before the restart, so the second start cannot reach the remote file and the group changes
  // from A to B.
  app.isOnline = false;
  app.restart();
  expect(vandrel.abExperiments.getAB('piggyNewVsOld')?.getGroup()).toBe('B');
});

test('an event is logged for each running test that it concerns', () => {
  const app = startWith({
    plain: { AWeight: 1 },
    shop: { eventsGroup: ['shop'] },
    island: { expeditions: ['island'] },
    later: { available: { actualLevel: 50 } },
    over: { status: 'adopted' },
  });
  // Empties the event list first, so a call reports only its own events. The last two fields of
  // each are joined, giving test and group such as 'plain:a'; this relies on their order.
  const log = (parameters?: Record<string, unknown>) => {
    app.events.length = 0;
    vandrel.abExperiments.allLogEvent('x', parameters);
    return listLogged(app, /^ab_x$/).map(([, fields]) =>
      Object.values(fields as object)
        .slice(-2)
        .join(':'),
    );
  };
  // Without parameters the expedition's test, the one for a later level and the adopted one stay
  // silent.
  expect(log()).toEqual(['plain:a', 'shop:b']);
  // Naming an events group also drops 'plain', which belongs to none.
  expect(log({ eventsGroup: 'shop' })).toEqual(['shop:b']);
  // Naming the expedition adds its test but keeps the general ones, and withFutureGroups brings in
  // the one for level 50. The adopted test is still left out.
  expect(log({ expedition: 'island', withFutureGroups: true })).toEqual([
    'plain:a',
    'shop:b',
    'island:b',
    'later:b',
  ]);
});
