import { expect, onTestFinished, test, vi } from 'vitest';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import type { VirtualUrl } from '../../bundles/VirtualUrl';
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

const mishaps: [name: string, happen: (fail?: () => void) => void][] = [
  ['fails to load', (fail) => fail?.()],
  ['goes with its window while it is on its way', () => Messages.removeBundle('main')],
];
test.each(mishaps)('a dictionary that %s still gives the screen back', (_, happen) => {
  const player = new Player({ level: 5 });
  player.app.showMap();
  pass(3000);
  bundles.main!.urls.dictionary_de = { getUrl: () => 'de.json' } as VirtualUrl;
  onTestFinished(() => void delete bundles.main!.urls.dictionary_de);
  Messages.addBundle('main');
  const load = vi.spyOn(vandrel.bundleLoader, 'loadLazyResource').mockImplementation((_url, _done, fail) => {
    setTimeout(() => happen(fail), 500);
  });
  chooses(player, 'de');
  expect(load).toHaveBeenCalled();
  expect([vandrel.settings.language, vandrel.focusManager.focus]).toEqual(['de', false]);
});
