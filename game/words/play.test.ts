import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { BundleManifests } from '../bundles/BundleManifests';
import { bundles } from '../bundles/catalogue';
import { PlayButton } from '../features/playbutton/PlayButton';
import type { TapToSkip } from '../hud/TapToSkip';
import { GameSceneComponent } from '../levels/scene/GameSceneComponent';
import { pass } from '../testing/startGame';
import { levels, vandrel } from '../vandrel';
import { GameSaver } from './GameSaver';
import { Player } from './testing/Player';
import type { WordGame } from './WordGame';

let player: Player;
beforeEach(() => {
  player = new Player();
});

/** The first level pays nothing, a hard one more than the others. Two coins lie on a board, 31 on the bonus level's. */
const PACK_COINS = 12 * 7 + 15 + 2 + 31;

test('an episode is played from its first level to its last, and pays what it promises', () => {
  const places: string[] = [];
  for (let level = 0; level < 15; level++) {
    places.push(player.place);
    player.opens();
    player.solves();
  }
  expect(places).toEqual(Array.from({ length: 15 }, (_, level) => `0.${level}.0`));
  expect([player.place, vandrel.user.gold]).toEqual(['1.0.0', PACK_COINS]);
  expect(vandrel.meta.getSelectedLocation()).toMatchObject({ stage: 0, progress: 15 });
});

test('a word is found together with its coin, wherever the app is killed', () => {
  const results = new Set<string>();
  for (let ms = 0; ms < 1700; ms += 50) {
    player = new Player();
    player.isAt(0, 2);
    const { start } = player.opens().timer;
    player.swipes('sir');
    pass(ms);
    player.restarts();
    const { board, timer } = player.opens();
    results.add(`${board.countDiscoveredWords()} word, ${vandrel.user.gold} coin`);
    expect(timer.start).toBe(start);
    if (!board.countDiscoveredWords()) player.joins('sir');
    expect([vandrel.user.gold, board.calcHints()]).toEqual([1, []]);
  }
  expect([...results]).toEqual(['0 word, 0 coin', '1 word, 1 coin']);
});

test('a level that is won counts once, wherever the app is killed after the last word', () => {
  for (const ms of [0, 500, 1000, 2000, 5000]) {
    player = new Player();
    player.isAt(0, 1);
    player.opens();
    player.joins('scar');
    player.swipes('car');
    pass(ms);
    player.restarts();
    if (player.place === '0.1.0') {
      player.opens();
      player.solves();
    }
    expect([player.place, vandrel.user.gold]).toEqual(['0.2.0', 7]);
  }
});

test('a won level leaves no save behind, though missions pay for it at the very end', () => {
  const gamePlayed = ({ outcome }: WordGame) => outcome && player.game.addMissionReward(7, 2);
  Object.assign(vandrel.missionManager, { getRunningMissions: () => [{ gamePlayed }] });
  player.isAt(0, 3);
  player.opens();
  player.solves();
  expect([player.place, player.game.getMissionRewardAmount(7)]).toEqual(['0.4.0', 2]);
  expect(GameSaver.load(0, 3)).toBeUndefined();
});

test('past the last episode the player goes on with levels that they know', () => {
  player.isAt(1, 14);
  player.opens();
  player.solves();
  expect([player.place, vandrel.user.getVirtualLevel()]).toEqual(['2.0.0', 31]);
  const seen = new Set<string>();
  for (let number = 0; number < 10; number++) {
    const { base } = player.opens().levelContent;
    pass(2000);
    player.restarts();
    expect(player.opens().levelContent.base).toBe(base);
    player.solves();
    seen.add(base);
  }
  expect([player.place, vandrel.user.getVirtualLevel(), seen.size > 3]).toEqual(['2.0.10', 41, true]);
});

test('in another language the same place is another puzzle, and begins closed', () => {
  player.opens().board.addHint(2, 0);
  player.joins('east');
  vandrel.settings.setLanguage('de');
  pass(2000);
  player.restarts();
  const german = player.opens();
  const cells = german.levelContent.field!.join('').replaceAll('.', '');
  expect(german.board.getUndiscoveredWords()).toEqual(german.levelContent.words);
  expect(german.board.listEmptyPositions()).toHaveLength(cells.length);
  player.solves();
  expect(player.place).toBe('0.1.0');
});

test('what is said of a word does not wait until the next one has been found', () => {
  const { notification } = vandrel;
  player.isAt(0, 3);
  const { levelContent } = player.opens();
  const [extra] = levelContent.extra!;
  player.joins(extra!, extra!);
  expect(notification.queue).toHaveLength(1);
  player.joins(levelContent.words[0]!);
  expect(notification.queue).toEqual([]);
});

test('on a bonus level no answer to a word lies over the chest', () => {
  player.isAt(0, 14);
  const { words, extra } = player.opens().levelContent;
  player.joins(words[0]!, words[0]!, extra![0]!, extra![0]!);
  expect(vandrel.notification.queue).toEqual([]);
});

test('after a level the player is back in the location that it was started from, once', () => {
  const { boatswain } = player.opens();
  const ways: unknown[] = [];
  vandrel.playButton = Object.assign(new PlayButton(), { playedFromLocationId: 'event' });
  vandrel.meta.switchLocation = (id) => void ways.push(id);
  vandrel.meta.gotoLocationScene = (done) => done();
  vandrel.meta.gotoMainLocation = () => void ways.push('main');
  boatswain.playIntent(() => boatswain.playIntent(() => {}));
  expect(ways).toEqual(['event', 'main']);
});

test('the last one in a race is reminded of the hint once a minute, until the level ends', () => {
  const game = player.opens();
  const listeners: Record<string, () => void> = {};
  let [place, reminders] = [0, 0];
  game.competition = { results: [{}, {}], onChangeResultsListeners: listeners, calcPlace: () => place };
  vandrel.notification.create = () => void reminders++;
  game.hintNotification.start();
  const after = (ms: number, newPlace: number) => {
    pass(ms);
    place = newPlace;
    for (const listener of Object.values(listeners)) listener();
    return reminders;
  };
  expect([after(0, 0), after(0, 1), after(5000, 1), after(60_000, 1)]).toEqual([0, 1, 1, 2]);
  game.stop();
  expect(after(60_000, 1)).toBe(2);
});

test('what left moves pay is shown to its end, or until the player has seen enough', () => {
  player.isAt(0, 4);
  const game = player.opens();
  const animateBonus = vi.fn();
  const hide = vi.fn();
  const createTapToSkip = vi.spyOn(GameSceneComponent.prototype, 'createTapToSkip');
  createTapToSkip.mockReturnValue({ hide } as unknown as TapToSkip);
  Object.assign(game, { needBonusByLeftMoves: () => true, animateBonus });
  player.solves();
  expect([player.place, animateBonus.mock.calls.length]).toEqual(['0.4.0', 1]);
  createTapToSkip.mock.calls[0]![0]();
  pass(5000);
  expect([player.place, hide.mock.calls.length]).toEqual(['0.5.0', 1]);
});

test('a danger level is announced, pays more, and is left only after a question', () => {
  player.isAt(0, 4);
  const level = Object.assign(levels.user.getCurrentLevel(), { meta: { tag: 'tricky' } });
  expect([level.isDanger(), vandrel.LevelStartWindow.isAvailable(level)]).toEqual([false, false]);
  vandrel.config.features = [...vandrel.config.features, 'danger'];
  expect(vandrel.LevelStartWindow.isAvailable(level)).toBe(true);
  const game = player.opens(level);
  expect([game.rewards.hard, game.basicReward, game.stillNoPenalty()]).toEqual([15, 12, false]);
});

test("a language's dictionary takes the place of the level's own extra words", () => {
  player.isAt(0, 4);
  const { extra: [own] = [], base } = player.opens().levelContent;
  const stranger = [...base].reverse().join('');
  const data = JSON.stringify({ [stranger]: 1 });
  BundleManifests.addBundle('extra_en', { jsons: { extra_dictionary_json: { inline: true, data } } });
  onTestFinished(() => void delete bundles.extra_en);
  const game = player.opens();
  player.joins(stranger, own!);
  expect([game.extra.foundList, levels.cookieJar.getCounterValue()]).toEqual([[stranger], 1]);
});

const ends = [
  ['win', 1],
  ['giveUp', 1],
  ['lose', 0],
] as const;
test.each(ends)('of the life that a level takes, "%s" gives back %d', (end, given) => {
  const lives = { take: vi.fn(), give: vi.fn() };
  Object.assign(vandrel, { lives });
  const game = player.opens();
  expect(lives.take).toHaveBeenCalledTimes(1);
  game[end]();
  expect(lives.give).toHaveBeenCalledTimes(given);
});
