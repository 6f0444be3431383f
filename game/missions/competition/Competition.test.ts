import { beforeEach, expect, test, vi } from 'vitest';
import { bundles } from '../../bundles/catalogue';
import { parseInterval } from '../../core/intervals';
import { PseudoRandom } from '../../core/PseudoRandom';
import { type App, pass, skip, startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import type { AlgorithmOptions } from './BotAlgorithm';
import { Competition } from './Competition';
import type { CompetitionAlgorithm } from './CompetitionAlgorithm';
import { PersonalBestBotAlgorithm } from './PersonalBestBotAlgorithm';

const HOUR = parseInterval('1 hour');
const bot = (name: string, amount = 0) => ({ id: name, name, amount });

let app: App;
beforeEach(() => {
  app = startGame({ level: 8, isOnline: false });
});

test('the player wins a tie, bots stand by their names, and a shared prize has the common picture', () => {
  const frames = { prize_1: 'first', prize_2: 'second', prize_3: 'third', prize_5: 'common' };
  Object.assign(bundles.table!.frames, frames);
  const prizes = [{ hard: 9 }, { hard: 5 }, { hard: 5 }];
  const players = [bot('bob10', 10), bot('Bob9', 10), bot('Ann', 3)];
  const race = new Competition({
    players,
    playerResult: 10,
    withScrollTable: true,
    getPrizeByPlace: (place) => prizes[place],
  });
  expect(race.calcPlace()).toBe(0);
  expect(race.table!.getRows().map(({ id, data }) => [id, data.prizeIcon])).toEqual([
    [Competition.PLAYER_ID, frames.prize_1],
    ['Bob9', frames.prize_5],
    ['bob10', frames.prize_3],
    ['Ann', undefined],
  ]);
});

test('in a race with one winner nothing counts after the first has finished', () => {
  const race = new Competition({ players: [bot('Ann')], oneWinner: true, algo: { maxResult: 10 } });
  race.updatePlayerResult('Ann', 14);
  race.updatePlayerResult(Competition.PLAYER_ID, 10);
  expect([race.getOutcome(), race.results.map(({ amount }) => amount)]).toEqual([
    Competition.OUTCOME_LOST,
    [10, 0],
  ]);
});

test('a table that was made earlier opens with the names of now', () => {
  const race = new Competition({ players: [bot('Ann')], withScrollTable: true });
  vi.spyOn(vandrel.settings, 'getNickname').mockReturnValue('Spieler_727');
  race.onEditProfile({ id: 'Ann', name: 'Anna' });
  expect(race.table!.getRows().map(({ data }) => data.name)).toEqual(['Spieler_727', 'Anna']);
});

test('fill-ins of a race get real names when the server answers', () => {
  const race = new Competition({ amount: 4 });
  pass(20_000);
  app.isOnline = true;
  vandrel.bots.reload();
  pass(1000);
  expect(race.listBots().map(({ fake, avatar }) => !fake && typeof avatar)).toEqual(Array(4).fill('string'));
});

const paces: [name: string, algo: AlgorithmOptions, hours: number, points: number][] = [
  ['by the day', { avgSpeed: 'kingscup', forceCoef: 110 }, 10, 27],
  ['by the minute', { avgSpeed: 'lightning', speedType: 'per_minute', forceCoef: 90 }, 0.5, 54],
  ['in steps', { avgSpeed: 'kingscup', forceCoef: 110, stepMultiple: 5 }, 10, 25],
];
test.each(paces)(
  'bots keep the usual pace %s, and stand still after the end',
  (_name, options, hours, points) => {
    const start = Date.now();
    const algo = { ...options, algo: PersonalBestBotAlgorithm, start, finish: start + hours * HOUR };
    const race = new Competition({ players: [bot('Ann')], algo });
    race.start();
    skip(20 * HOUR);
    vandrel.personalBest.onActiveTimeIncrement();
    vandrel.personalBest.addPoint(options.avgSpeed!, 9000);
    pass(6000);
    expect(race.getPlayerById('Ann')!.amount).toBe(points);
  },
);

const chances: [name: string, lead: number, algo: AlgorithmOptions, chance: number][] = [
  ['level with the player', 0, {}, (0.3 * 0.1) / 36],
  ['far behind', -6, {}, (2 * 0.1) / 36],
  ['far ahead', 6, {}, (0.3 * 0.1 * 0.1) / 36],
  ['one point before the end', 0, { maxResult: 11, botFinishCoef: 0.5 }, (0.3 * 0.1 * 0.5 * 0.5) / 36],
];
test.each(chances)('the chance of a bot %s', (_name, lead, algo, chance) => {
  const { algorithm } = new Competition({ players: [], playerResult: 10, algo });
  const calculated = (algorithm as CompetitionAlgorithm).calcMoveChance(
    { ...bot('Ann', 10 + lead), force: 8 },
    false,
  );
  expect(calculated).toBeCloseTo(chance, 9);
});

test('an absence is replayed coarsely, then finely, and only up to the end', () => {
  const race = new Competition({ players: [{ ...bot('Ann'), force: 8 }], algo: { duration: 2 * HOUR } });
  race.start();
  vi.spyOn(PseudoRandom, 'mathRandom').mockReturnValue(0);
  skip(3 * HOUR);
  pass(12_000);
  expect(race.getPlayerById('Ann')!.amount).toBe(10 + (20 * 60) / 5);
});

test("the player's pace learns slowly, and not from outliers or a damaged copy", () => {
  const statistics = vandrel.competitionStatistics;
  statistics.updateInfo({ brd_l5: 200, brd_l4: 10, brd_l7: 'x' }, true);
  for (const seconds of [120, 40]) statistics.saveBoardGameWordOpenByKeypadLengthTime(6, seconds);
  statistics.saveBoardGameWordOpenByKeypadLengthTime(3, 10);
  pass(2000);
  app.restart();
  expect(vandrel.competitionStatistics.getInfo()).toEqual({ brd_l4: 10, brd_l6: 22 });
  expect(vandrel.competitionStatistics.getBoardGameWordOpenByKeypadLengthTime(2)).toBe(10);
});
