import { expect, test } from 'vitest';
import { SnapshotAdapters, type StateSnapshot } from '../../player/sync/SnapshotAdapters';
import { startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { Player } from '../../words/testing/Player';

function extract(): StateSnapshot {
  let snapshot!: StateSnapshot;
  SnapshotAdapters.extractData((taken) => (snapshot = taken));
  return snapshot;
}

test('a snapshot holds the tables, then the sections, and every section takes its own record back', () => {
  startGame({ level: 20, coins: 70 }).showMap();
  const snapshot = extract();
  const names = Object.keys(snapshot);
  expect(names.slice(0, 4)).toEqual(['date', 'header', 'dataversion', 'users']);
  expect(names.slice(names.indexOf('noAds'), names.indexOf('flags'))).toEqual([
    'noAds',
    'weeklygoals',
    'random',
    'abtest',
    'playSession',
  ]);
  expect(snapshot).toMatchObject({
    users: { gold: 70, forcedVisited: vandrel.user.visited },
    settings: { language: 'en' },
  });

  vandrel.user.earnHard('other', 5);
  vandrel.settings.toggleMusic();
  vandrel.gameModes.toggle('noBg');
  for (const name of Object.keys(SnapshotAdapters) as 'users'[])
    SnapshotAdapters[name]!.updateInfo?.(snapshot[name]);
  expect(extract()).toEqual(snapshot);
});

test('a level goes on from a snapshot, with its wheel and the word that was being joined', () => {
  const player = new Player({ level: 2 });
  const { keypad } = player.opens();
  player.joins('car');
  keypad.letters.reverse().forEach((letter, index) => void letter.shuffle(index));
  for (const letter of keypad.findWordIndexes('ca')) keypad.push(letter);
  const { games, scene } = extract();
  expect([games, scene]).toMatchObject([
    { words: ['car'], episode: 0, level: 1 },
    { episodeNo: 0, levelNo: 1 },
  ]);

  const other = new Player({ name: 'anna', level: 2 });
  vandrel.loadedSnapshot = { games: games as never };
  const game = other.opens();
  expect([game.board.getAllFoundWords(), game.keypad.getInfo()]).toEqual([['car'], keypad.getInfo()]);
  expect(game.keypad.combineWord(game.keypad.listIndexes())).toBe('ca');
});
