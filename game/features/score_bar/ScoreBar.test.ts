/*
 * Plays levels with a score bar through whole stages, with and without a video, and checks where
 * the bar stands afterwards. The numbers rest on a first goal of 100 points, a second of 200 and
 * 10 points for a letter. Time is moved by pass(), which must cover the cheering, the prize and
 * the change of opponent.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { bundles } from '../../bundles/catalogue';
import { type GameStart, pass } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { Player } from '../../words/testing/Player';
import { placeRacers } from './placeRacers';
import { ScoreBarAvatar } from './ScoreBarAvatar';
import { ScoreBarRewardWindow } from './ScoreBarRewardWindow';

/** Opens nine cells that complete no word, and then the tenth. */
function winStage(start: GameStart = {}): Player {
  const player = new Player({ level: 18, ...start });
  const game = player.opens();
  // With 90 of 100 points the stage must not move yet; the booster's letter adds the missing 10.
  game.score.setPoints(90);
  game.counter.trigger();
  expect(game.scoreBar!.movingNextStage).toBe(false);
  game.hintBooster!.onExecute();
  pass(6000);
  return player;
}

/**
 * isHeld joins the two things that could block play after a stage: a counter not released and a
 * focus not given back.
 */
const look = ({ game }: Player) => {
  const { stage, currentPoints, currentGoal } = game.scoreBar!;
  return {
    stage,
    currentPoints,
    currentGoal,
    isHeld: game.counter.isActive() || vandrel.focusManager.isFocused(),
  };
};

test('ten letters win a stage and a letter, also without a server, and a restart gives no second one', () => {
  const player = winStage({ isOnline: false });
  // 90 points, 10 for the booster's letter and 10 for the prize make 110; less the first goal of
  // 100, 10 are left.
  const expected = { stage: 1, currentPoints: 10, currentGoal: 200, isHeld: false };
  expect([look(player), player.game.board.calcHints().length]).toEqual([expected, 2]);
  // The new bar finds 110 points and passes the first stage in its constructor, where no prize is
  // given.
  player.restarts();
  player.opens();
  pass(6000);
  expect(look(player)).toEqual(expected);
});

// The last column is what remains beyond the first goal: 10 with the prize letter, 0 without it.
test.each<[string, (window: ScoreBarRewardWindow) => void, number]>([
  ['a video pays the letter', (window) => window.accept(), 10],
  ['who cancels goes on without it', (window) => window.reject(), 0],
  ['so does a window that the game closes', (window) => window.close(), 0],
])('%s', (_, answer, currentPoints) => {
  const player = winStage({ hasAds: true });
  answer(vandrel.focusManager.findWindow(ScoreBarRewardWindow) as ScoreBarRewardWindow);
  pass(40_000);
  expect(look(player)).toMatchObject({ stage: 1, currentPoints, isHeld: false });
});

// close() leaves the window unanswered, so its cleaner asks for the advert; reject() marks it as
// answered.
test('a prize window that the game closes is followed by an interstitial, one of its buttons is not', () => {
  const placements = (['close', 'reject'] as const).map((answer) => {
    winStage({ hasAds: true });
    const show = vi.spyOn(vandrel.rewardedAdsManager, 'showInterstitial');
    (vandrel.focusManager.findWindow(ScoreBarRewardWindow) as ScoreBarRewardWindow)[answer]();
    pass(1000);
    return show.mock.calls.map(([request]) => (request as { placement: string }).placement);
  });
  expect(placements).toEqual([['inter_other'], []]);
});

test('a turn of the phone leaves the picture of who was beaten as large as the prize window shows it', () => {
  const { game } = winStage();
  // The avatar reads its frames from this bundle, so an empty one stands in and is removed after
  // the test.
  Object.assign(bundles, { score_bar: { frames: {} } });
  onTestFinished(() => void delete bundles.score_bar);
  const avatar = new ScoreBarAvatar(game.scoreBar!.getPlayer());
  // Marks the avatar as beaten at once, before the animation ends, and onResize() then keeps the
  // scale.
  avatar.removeAnimation();
  avatar.setScale(2);
  avatar.onResize();
  expect(avatar.scale).toBe(2);
});

test('a flow that takes the screen in the middle of a change leaves the wheel alive', () => {
  const player = new Player({ level: 18 });
  const game = player.opens();
  game.score.setPoints(100);
  game.counter.trigger();
  // Queued while the stage is changing; the bar must still release the counter.
  vandrel.focusManager.distract({ focus: 'other', action: (next) => next() });
  pass(8000);
  expect(look(player)).toEqual({ stage: 1, currentPoints: 10, currentGoal: 200, isHeld: false });
});

test('a prize that is the last letter of the board wins the level', () => {
  const player = new Player({ level: 18 });
  const game = player.opens();
  const { place } = player;
  // Opens letters until one cell is empty. Points go back to 0 before each, so that no stage is
  // won on the way.
  for (let closed = game.board.listEmptyPositions().length; closed > 1; closed--) {
    game.score.setPoints(0);
    game.hintBooster!.onExecute();
  }
  // Fills the bar, and the prize opens the last cell. A changed place shows that the level was
  // left.
  game.score.setPoints(100);
  pass(15_000);
  expect([game.scoreBar!.stage, player.place === place]).toEqual([1, false]);
});

test.each([
  [3, false],
  [4, true],
])('level %i has a score bar: %s', (level, hasOne) => {
  expect(Boolean(new Player({ level }).opens().scoreBar)).toBe(hasOne);
});

test.each([
  ['an empty bar', 0, { user: 0, opponent: 700 }],
  ['a fill narrower than its picture', 0.005, { user: 20, opponent: 700 }],
  ['a player who pushes the opponent', 0.9, { user: 630, opponent: 721 }],
])('the places on %s', (_, share, places) => {
  expect(placeRacers(share, 700, 20)).toEqual(places);
});
