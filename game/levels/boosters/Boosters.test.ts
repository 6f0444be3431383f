import { beforeEach, expect, test, vi } from 'vitest';
import { RewardsConfig } from '../../player/rewards/RewardsConfig';
import { pass } from '../../testing/startGame';
import { ReturnAction } from '../../ui';
import { vandrel } from '../../vandrel';
import { Player } from '../../words/testing/Player';
import { Boosters } from './Boosters';

const [HINT, OPEN_LETTER] = [3, 24];
let player: Player;
beforeEach(() => {
  player = new Player();
  player.isAt(0, 3);
  player.opens();
});

const beforeLevel = (amount: number) => ({
  before_cheap: amount,
  before_medium: amount,
  before_expensive: amount,
});
const rewards: [name: string, reward: Record<string, number>, boosters: Record<string, number>][] = [
  ['price classes', { cheap: 2, medium: 1, expensive: 1 }, { 3: 3, 24: 1 }],
  ['an id, and one that this game lacks', { 3: 1, 16: 1 }, { 3: 1 }],
  ['one of each for before a level', beforeLevel(1), { 3: 2 }],
  ['a single cheap one for before a level', { before_cheap: 1 }, { 3: 1 }],
  ['many for before a level', beforeLevel(5), { 24: 1, 3: 3 }],
  ['fewer for before a level', beforeLevel(4), { 24: 1, 3: 2 }],
  ['nothing', { cheap: 0 }, {}],
];
test.each(rewards)('a reward of %s', (_name, reward, boosters) => {
  expect(vandrel.boosters.resolveRewardBoosters(reward)).toEqual(boosters);
});

test('a bigger reward is never worth less, and in the daily cup each of the first places more than the next', () => {
  const worth = (reward: object) =>
    Object.entries(reward).reduce((sum, [id, amount]) => sum + amount * Boosters.getPrice(id), 0);
  const { boosters } = vandrel;
  const byValue = Array.from({ length: 400 }, (_, step) => worth(boosters.substituteBefore(10 * step)));
  const byPlace = RewardsConfig.DailyCup.map((prize) =>
    worth(boosters.resolveRewardBoosters(prize.boosters!)),
  );
  // Three hints cost a little more than the open letter that takes their place.
  const tolerance = 3 * Boosters.getPrice(HINT) - Boosters.getPrice(OPEN_LETTER);
  const losses = byValue.filter((value, step) => value + tolerance < (byValue[step - 1] ?? 0));
  expect([tolerance, losses]).toEqual([5, []]);
  expect(byPlace).toEqual([...byPlace].sort((a, b) => b - a));
  expect([new Set(byPlace.slice(0, 5)).size, byPlace.at(-1)]).toEqual([5, Boosters.getPrice(HINT)]);
});

const hold = (hints: number, letters: number, gold: number) => {
  vandrel.boosters.setAmount(HINT, hints);
  vandrel.boosters.setAmount(OPEN_LETTER, letters);
  vandrel.user.gold = gold;
};
const have = () => [
  vandrel.boosters.getAmount(HINT),
  vandrel.boosters.getAmount(OPEN_LETTER),
  vandrel.user.gold,
];
const openCells = () => player.game.board.calcHints().length;

const presses: [
  name: string,
  hints: number,
  gold: number,
  ad: boolean | undefined,
  left: number[],
  cells: number,
][] = [
  ['one that is held', 1, 200, true, [0, 0, 200], 1],
  ['one for money, when the player has it', 0, 200, true, [0, 0, 40], 1],
  ['one for an ad, when money is short', 0, 100, true, [0, 0, 100], 1],
  ['none for an ad that was closed early', 0, 100, false, [0, 0, 100], 0],
  ['none when there is neither money nor an ad', 0, 100, undefined, [0, 0, 100], 0],
];
test.each(presses)('a press on the hint uses %s', (_name, hints, gold, ad, left, cells) => {
  hold(hints, 0, gold);
  vandrel.adsLimits.state = () => (ad === undefined ? 0 : 3);
  vandrel.rewardedAdsManager.playRewarded = (_limit, onSuccess, onFailure) =>
    ad ? onSuccess() : onFailure();
  const done = vi.fn();
  player.game.hintBooster!.onPressed(done);
  pass(2000);
  expect([done.mock.calls.length, have(), openCells()]).toEqual([1, left, cells]);
});

test('a hint that was offered free is free, although its tutorial ends with the press', () => {
  const hint = player.game.hintBooster!;
  hold(1, 0, 0);
  hint.setFreePrice();
  vandrel.tutorial.once('executeBooster', () => hint.setRegularPrice());
  hint.onPressed(vi.fn());
  expect([have()[0], openCells()]).toEqual([1, 1]);
});

test.each([0, 200])('a hint from an ad is kept when the level ends %i ms after the ad', (ms) => {
  const { game } = player;
  hold(0, 0, 0);
  vandrel.adsLimits.state = () => 3;
  vandrel.rewardedAdsManager.playRewarded = (_limit, onSuccess) => {
    if (ms) vandrel.timeouts.setTimeout(() => game.giveUp(), ms);
    else game.giveUp();
    onSuccess();
  };
  const done = vi.fn();
  game.hintBooster!.onPressed(done);
  pass(2000);
  expect([done.mock.calls.length, have()[0], openCells()]).toEqual([1, 1, 0]);
});

test('a hint that finds no closed cell costs nothing', () => {
  const { board, hintBooster } = player.game;
  hold(2, 0, 0);
  for (const { row, column } of board.listEmptyPositions()) board.openLetter(row, column);
  hintBooster!.onPressed(vi.fn());
  expect(have()[0]).toBe(2);
});

test.each<[name: string, openCell: () => void]>([
  ['the hint', () => player.game.hintBooster!.onPressed(vi.fn())],
  [
    'a booster that only opens cells',
    () => {
      const { row, column } = player.game.board.selectHintPosition()!;
      player.game.board.addHint(row, column);
    },
  ],
])('%s can open whole words, which then count as found', (_name, openCell) => {
  hold(99, 0, 0);
  while (!player.game.outcome) {
    openCell();
    pass(2000);
  }
  expect(player.place).toBe('0.4.0');
});

function choosesLetter(wanted = 's'): void {
  const { openLetterBooster, keypad } = player.game;
  openLetterBooster!.onPressed(vi.fn());
  keypad.touchBegan(keypad.letters.find(({ symbol }) => symbol === wanted));
}

const ends: [name: string, end: () => void][] = [
  [
    'the app is killed',
    () => {
      vandrel.dataLoader.processSaveQueue();
      player.restarts();
    },
  ],
  ['the player leaves', () => player.game.leave(vi.fn())],
  ['another scene comes', () => player.game.stop()],
];
test.each(ends)('a chosen letter opens in all its cells, with its coin, whenever %s', (_name, end) => {
  for (let ms = 0; ms < 3000; ms += 150) {
    player = new Player();
    player.isAt(0, 2);
    player.opens();
    hold(0, 1, 0);
    // One of the four lies under a coin.
    choosesLetter('i');
    pass(ms);
    end();
    pass(3000);
    player.opens();
    expect([have(), openCells()]).toEqual([[0, 0, 1], 4]);
    expect(player.swipes('sir')).toBe(true);
    expect(player.game.board.countDiscoveredWords()).toBe(1);
  }
});

test('the letter is paid when it is chosen, and not when the choice is cancelled', () => {
  hold(0, 0, 500);
  const { openLetterBooster, counter } = player.game;
  openLetterBooster!.onPressed(vi.fn());
  openLetterBooster!.cancel();
  pass(600);
  expect([have(), counter.isActive(), vandrel.focusManager.focus]).toEqual([[0, 0, 500], false, false]);
  choosesLetter();
  pass(3000);
  expect([have(), openCells(), counter.isActive()]).toEqual([[0, 0, 25], 2, false]);
});

test('a letter that was earned with an ad is kept when the choice is cancelled', () => {
  hold(0, 0, 100);
  vandrel.adsLimits.state = () => 3;
  vandrel.rewardedAdsManager.playRewarded = (_limit, onSuccess) => onSuccess();
  const { openLetterBooster } = player.game;
  openLetterBooster!.onPressed(vi.fn());
  pass(500);
  openLetterBooster!.cancel();
  pass(600);
  expect(have()).toEqual([0, 1, 100]);
  choosesLetter();
  pass(3000);
  expect([have(), openCells()]).toEqual([[0, 0, 100], 2]);
});

test('everybody begins with one of each, and the server takes none away that it does not know', () => {
  player = new Player();
  expect(vandrel.boosters.data).toEqual({ 3: 1, 24: 1 });
  vandrel.boosters.data = { 3: 5 };
  vandrel.boosters.save(false);
  vandrel.boosters.addInitAmount();
  vandrel.dataLoader.processSaveQueue();
  player.restarts();
  expect(have()).toEqual([5, 1, 0]);
});

test('the back key ends the choice of a letter', () => {
  const { openLetterBooster, counter } = player.game;
  openLetterBooster!.onPressed(vi.fn());
  ReturnAction();
  pass(600);
  expect([openLetterBooster!.isActive(), counter.isActive(), player.game.stopped]).toEqual([
    false,
    false,
    false,
  ]);
});
