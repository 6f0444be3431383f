import { expect, onTestFinished, test, vi } from 'vitest';
import { BundleManifests } from '../../bundles/BundleManifests';
import { bundles } from '../../bundles/catalogue';
import type { LoadUrlsOptions } from '../../bundles/FileLoads';
import { createHandle } from '../../bundles/Handle';
import { Messages } from '../../bundles/Messages';
import { VirtualUrl } from '../../bundles/VirtualUrl';
import { Level, LevelTypes } from '../../levels/model/Level';
import { pass } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { GameSaver } from '../../words/GameSaver';
import { Player } from '../../words/testing/Player';
import { WordGame } from '../../words/WordGame';
import { LanguagesWindow } from './LanguagesWindow';

function chooses(player: Player, language: string): void {
  vandrel.focusManager.showWindow({ focus: 'LanguagesWindow', stack: true }, () => new LanguagesWindow());
  (player.app.window as LanguagesWindow).buttonClicked(language);
  pass(3000);
  player.game = WordGame.currentGame!;
}

const findsWord = (player: Player) => player.joins(player.game.board.getUndiscoveredWords()[0]!);

test.each([
  ['at once', false],
  ['after a kill', true],
])('a level goes on where it was when its language comes back %s, and pays no coin twice', (_, isKilled) => {
  const player = new Player({ level: 5, coins: 0 });
  const { board, levelContent } = player.opens();
  const [last, ...others] = board.getUndiscoveredWords();
  player.joins(...others);
  const { gold } = vandrel.user;
  const found = board.getAllFoundWords();

  chooses(player, 'de');
  expect(player.game.levelContent.words).not.toEqual(levelContent.words);
  expect(player.game.board.getAllFoundWords()).toEqual([]);
  findsWord(player);
  const german = player.game.board.getAllFoundWords();
  const germanCoins = vandrel.user.gold - gold;
  pass(2000);
  if (isKilled) {
    player.restarts();
    player.opens();
  }

  chooses(player, 'en');
  expect(player.game.board.getAllFoundWords()).toEqual(found);
  player.joins(...others);
  expect(vandrel.user.gold).toBe(gold + germanCoins);
  chooses(player, 'de');
  expect(player.game.board.getAllFoundWords()).toEqual(german);

  chooses(player, 'en');
  player.joins(last!);
  pass(2000);
  expect(GameSaver.load(0, 4, 'de')).toBeUndefined();
});

test('a bonus level that is won in another language pays the coins of both', () => {
  const player = new Player({ level: 15, coins: 0, isOnline: false });
  player.opens();
  player.joins('tram');
  const collected = player.game.bonusLevelCounter!.getCoins();
  chooses(player, 'de');
  const paid = vandrel.user.gold;
  player.solves();
  pass(5000);
  expect([collected, player.place]).toEqual([4, '1.0.0']);
  expect(vandrel.user.gold - paid).toBe(player.game.basicReward + collected);
});

test('a level of the cup stays one in another language', () => {
  const player = new Player({ level: 5 });
  player.opens(new Level(0, 2, { type: LevelTypes.DAILYCUP }));
  chooses(player, 'de');
  const { levelNo, levelType } = player.game.level;
  expect([levelNo, levelType, player.game.language]).toEqual([2, LevelTypes.DAILYCUP, 'de']);
});

const mishaps: [name: string, language: string, happen: (load: LoadUrlsOptions, url: VirtualUrl) => void][] =
  [
    ['fails to load', 'en', (load) => load.onFailure!([], 3)],
    [
      'goes with its window while it is on its way',
      'de',
      () => vandrel.bundleLoader.deleteBundle('some_window'),
    ],
    ['is given up while it is on its way', 'en', (_, url) => vandrel.bundleLoader.deleteLazyResource(url)],
  ];
test.each(mishaps)('a dictionary that %s gives the screen back, in "%s"', (_, language, happen) => {
  const player = new Player({ level: 5 });
  const { bundleLoader } = vandrel;
  player.app.showMap();
  pass(3000);
  BundleManifests.addBundle('some_window', {});
  onTestFinished(() => void Reflect.deleteProperty(bundles, 'some_window'));
  const url = new VirtualUrl('some_window', 'dictionary_de', 'de.json');
  Object.assign(Reflect.get(bundles, 'some_window').urls, { dictionary_de: url });
  bundleLoader.handles.some_window = { ...createHandle(), loaded: true, counter: 1 };
  Messages.addBundle('some_window');
  vi.mocked(bundleLoader.deleteBundle).mockRestore();
  const load = vi.spyOn(bundleLoader, 'loadUrls').mockImplementation((_urls, options) => {
    setTimeout(() => happen(options!, url), 500);
  });
  chooses(player, 'de');
  expect(load).toHaveBeenCalled();
  expect([vandrel.settings.language, vandrel.focusManager.focus]).toEqual([language, false]);
});
