import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { parseInterval } from '../../core/intervals';
import { Level } from '../../levels/model/Level';
import { RewardWindow } from '../../levels/rewards/RewardWindow';
import { Mission } from '../../missions';
import { pass, skip } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { Board } from '../../words/board/Board';
import { Player } from '../../words/testing/Player';
import type { KeypadLetter } from '../../words/wheel/KeypadLetter';
import { LightningRushLogic } from './LightningRushLogic';

const TYPE = Mission.TYPE_LIGHTNING_RUSH;
const { LOCKED, ACTIVE, PRIZE, FINISHED } = LightningRushLogic.STATES;
const [MINUTE, HOUR] = [parseInterval('1 minute'), parseInterval('1 hour')];
/** More than any bot makes in its hour. */
const WINNING = 5000;

const findRush = () => vandrel.missionManager.findByType(TYPE)!;
const getState = () => findRush().logic.state;
const countBoosters = () =>
  vandrel.boosters.listBoosters().reduce((sum, booster) => sum + vandrel.boosters.getAmount(booster.id), 0);

/** Day 1 is Monday. */
function goTo(day: number, hour: number, minute = 0): void {
  skip(new Date(2026, 5, day, hour, minute).getTime() - Date.now());
  pass(1100);
}

function closeWindows({ app }: Player): void {
  pass(200);
  for (let left = 10; app.window && left; left--) app.closeWindow();
}

function startRush(day = 1, hour = 12, minute = 0): Player {
  const player = new Player({ level: 32 });
  vandrel.forces.saveForce(vandrel.Forces.LIGHTNING_RUSH);
  goTo(day, hour, minute);
  vandrel.missionManager.trigger('lightningRushStart', vandrel.missionManager.add(TYPE) as never);
  closeWindows(player);
  return player;
}

function claim(player: Player): void {
  findRush().logic.receivePrize();
  closeWindows(player);
}

beforeEach(() => void vi.stubEnv('TZ', 'UTC'));
afterEach(() => void vi.unstubAllEnvs());

describe('the hour', () => {
  test('begins with one gift, however often the button is pressed, and with four rivals', () => {
    const player = startRush();
    vandrel.missionManager.trigger('lightningRushStart', findRush());
    expect(player.app.windows.filter((window) => window instanceof RewardWindow)).toHaveLength(1);
    player.restarts();
    expect([getState(), findRush().runningCompetition!.listBots().length]).toEqual([ACTIVE, 4]);
  });

  const cases: [name: string, start: [number, number], points: number, ended: number, nextDay: number][] = [
    ['lost in the afternoon', [14, 0], 3, FINISHED, LOCKED],
    ['lost after midnight', [23, 30], 3, LOCKED, LOCKED],
    ['won and not claimed', [14, 0], WINNING, PRIZE, PRIZE],
  ];
  describe.each(['asleep', 'killed'])('on a phone that is %s', (how) => {
    test.each(cases)('%s', (_, [hour, minute], points, ended, nextDay) => {
      const player = startRush(1, hour, minute);
      const waitUntil = (day: number, atHour: number) => {
        pass(2000);
        if (how === 'killed') player.app.kill();
        goTo(day, atHour, minute + 1);
        if (how === 'killed') player.restarts();
      };
      findRush().logic.earnPoints(points);
      waitUntil(1, hour + 1);
      expect(getState()).toBe(ended);
      waitUntil(2, 9);
      expect([getState(), findRush().result]).toEqual([nextDay, nextDay === LOCKED ? 0 : points]);
    });
  });

  test('leaves a table that stands still, and the next day starts a new one', () => {
    const player = startRush();
    const listScores = () => findRush().runningCompetition!.results.map(({ amount }) => amount);
    goTo(1, 13, 1);
    const final = listScores();
    expect(Math.max(...final)).toBeGreaterThan(100);
    goTo(1, 18);
    player.restarts();
    expect(listScores()).toEqual(final);
    goTo(2, 9);
    findRush().logic.startCompetition();
    expect(listScores()).toEqual([0, 0, 0, 0, 0]);
  });

  test('that begins late on Thursday runs into Friday, and its prize outlasts the week', () => {
    const player = startRush(4, 23, 50);
    goTo(5, 0, 30);
    findRush().logic.earnPoints(WINNING);
    goTo(5, 0, 51);
    expect([findRush().isCompleted(), getState()]).toEqual([true, PRIZE]);
    // Its window closes without having been built.
    findRush().receiveReward();
    expect(findRush().canRemove()).toBe(false);
    claim(player);
    player.restarts();
    expect(getState()).toBe(FINISHED);
  });

  test('ends in time when the clock is set back under it, however often the app is started', () => {
    const player = startRush(1, 20);
    pass(2000);
    skip(-5 * HOUR);
    vandrel.missionManager.run();
    const getMinutesLeft = () => Math.round(findRush().logic.competitionTimeLeft()! / MINUTE);
    expect(getMinutesLeft()).toBe(60);
    pass(2000);
    player.app.kill();
    skip(30 * MINUTE);
    player.restarts();
    expect(getMinutesLeft()).toBe(30);
  });

  test.each([
    ['a flight west', () => vi.stubEnv('TZ', 'America/New_York')],
    ['a clock that is set back', () => skip(-5 * HOUR)],
  ])(
    'that was lost after midnight is the only one of its day, also after %s into the day before',
    (_, goBack) => {
      const player = startRush(2, 0, 10);
      goTo(2, 1, 20);
      player.app.kill();
      goBack();
      player.restarts();
      expect(getState()).toBe(FINISHED);
    },
  );

  test('whose start was lost from the record pays nothing', () => {
    const record = {
      type: TYPE,
      started: Date.UTC(2026, 5, 1),
      result: 0,
      details: { state: ACTIVE, start: 'x' },
    };
    new Player({ level: 32, stored: { quillery_missions: [record] } });
    expect(getState()).toBe(LOCKED);
  });
});

describe('the prize', () => {
  function win(): [player: Player, boostersBefore: number] {
    const player = startRush();
    findRush().logic.earnPoints(WINNING);
    goTo(1, 13, 1);
    pass(3000);
    return [player, countBoosters()];
  }

  test.each([0, 1, 2, 3, 99])('is paid once when the app dies after %i writes', (writes) => {
    const [player, before] = win();
    player.app.dieAfterWrites(writes);
    claim(player);
    player.restarts();
    claim(player);
    claim(player);
    expect([countBoosters() - before, getState()]).toEqual([5, FINISHED]);
  });

  test('claimed on the next day makes way for a new tournament', () => {
    const [player] = win();
    goTo(2, 9);
    claim(player);
    expect([getState(), findRush().result]).toEqual([LOCKED, 0]);
  });

  test('is not paid by a mission that the server’s copy has replaced', () => {
    const [, before] = win();
    const { logic } = findRush();
    vandrel.missionManager.updateInfo(vandrel.missionManager.getInfo());
    logic.receivePrize();
    expect([countBoosters(), getState()]).toEqual([before, PRIZE]);
  });
});

describe('stars', () => {
  const countOn = ({ game: { board } }: Player, word: string) =>
    board.listWordIndexes(word).filter((cell) => board.isLetterUnguessed(...cell) === Board.STAR).length;

  test.each([
    ['within the hour are points', 30 * MINUTE, true],
    ['after the hour are lost', HOUR, false],
    ['on a clock that was set back meanwhile are points', -5 * HOUR, true],
  ])('of a level won %s', (_, delay, areCounted) => {
    const player = startRush();
    const game = player.opens();
    skip(delay);
    player.solves();
    expect(game.rewards.lightningRush).toBeGreaterThan(0);
    expect(findRush().result).toBe(areCounted ? game.rewards.lightningRush : 0);
  });

  test('are stored with the word that caught them, before they have landed', () => {
    const player = startRush();
    const word = player.opens().board.words.find((one) => countOn(player, one))!;
    const stars = countOn(player, word);
    player.swipes(word);
    vandrel.dataLoader.processSaveQueue();
    player.restarts();
    const game = player.opens();
    expect([game.board.getAllFoundWords(), game.rewards.lightningRush]).toEqual([[word], stars]);
  });

  test('under a letter that was chosen are caught, though the app dies before its cells open', () => {
    const player = startRush();
    const { board, keypad, openLetterBooster } = player.opens();
    const countUnder = ({ symbol }: KeypadLetter) =>
      board.selectLettersPositions(symbol).filter((cell) => board.isLetterUnguessed(...cell) === Board.STAR)
        .length;
    const letter = keypad.letters.find(countUnder)!;
    const stars = countUnder(letter);
    vandrel.boosters.setAmount(openLetterBooster!.id, 1);
    openLetterBooster!.execute('user');
    openLetterBooster!.open(letter);
    vandrel.dataLoader.processSaveQueue();
    player.restarts();
    expect(player.opens().rewards.lightningRush).toBe(stars);
  });

  test('are no more when the level is left and entered again after each word', () => {
    const player = startRush();
    const level = new Level(0, 12);
    const { board } = player.opens(level);
    const cells = board.listEmptyPositions();
    const stars = cells.filter(({ row, column }) => board.isLetterUnguessed(row, column) === Board.STAR);
    while (player.game.board.getUndiscoveredWords().length > 1) {
      player.joins(player.game.board.getUndiscoveredWords()[0]!);
      player.game.saveStable();
      pass(2000);
      player.restarts();
      player.opens(level);
    }
    player.solves();
    expect(player.game.rewards.lightningRush).toBe(stars.length);
  });
});
