/*
 * Runs the sticker book inside a started app: storage is filled with a chosen state, stickers are
 * drawn, bought or rewarded, and the book is then read. Several tests restart the app, so that
 * what they check comes from storage and not from memory. Random rolls are replaced where the
 * outcome depends on them.
 */
import { expect, test, vi } from 'vitest';
import { PseudoRandom } from '../../core/PseudoRandom';
import { RewardsList } from '../../player/rewards/RewardsList';
import { SyncAdapters } from '../../player/sync/SyncAdapters';
import { Product } from '../../shop/products/Product';
import { collectErrors, type GameStart, pass, startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { Player } from '../../words/testing/Player';
import { claimPrize } from './windows/StickersCompletedWindow';

const KEY = 'quillery_stickers_book_info';
/**
 * Nine open stickers and, as the lowest bit, a prize not yet taken. So FULL + 1 has its prize
 * taken, and FULL - 2 lacks the ninth sticker.
 */
const FULL = 0b1111111110;

const book = () => vandrel.stickersBook!;
const withBook = (info: object, more?: GameStart): GameStart => ({
  level: 20,
  coins: 0,
  stored: { [KEY]: info },
  ...more,
});
const give = (reward: Record<string, unknown>) =>
  new RewardsList(reward, { event: 'other' }).receiveRewards();

test('stickers and their marks are stored as words of bits, and come back', () => {
  const app = startGame({ level: 20 });
  const { stickers } = book().collections[1]!;
  stickers[0]!.open('level');
  stickers[8]!.open('level');
  stickers[8]!.setAttention(false);
  expect(app.sendTasks).toContain('stickersbook');
  pass(2000);
  app.restart();
  // In a word of ten bits the first sticker counts 512 and the ninth 2, which makes 514; the prize
  // bit is 0.
  expect(book().getInfo().collections.slice(0, 3)).toEqual([0, 514, 0]);
  // Marks have no prize bit, so the first sticker counts 256 here. The ninth had its mark cleared.
  expect(book().getAttentionInfo().slice(0, 3)).toEqual([0, 256, 0]);
  expect(
    book().collections.flatMap((one) => one.stickers.filter((sticker) => sticker.isRare())),
  ).toHaveLength(160);
});

test('a damaged word costs only its own collection, and a missing sticker has no mark', () => {
  const stored = {
    [KEY]: { collections: ['x', FULL], points: -3, jokers: 2 },
    quillery_stickers_book_attention: [511],
  };
  collectErrors(() => startGame({ level: 20, stored }));
  // The unreadable word becomes an empty collection and the full one keeps its place. The 511
  // marks all nine stickers of the first collection, but they are closed, so no mark remains.
  expect([book().getOpenedStickersAmount(), book().collections[1]!.isCompleted]).toEqual([9, true]);
  expect([book().points, book().jokers, book().hasAttention()]).toEqual([0, 2, 0]);
});

test('a draw holds no sticker twice, shows the rare ones first, and pays for duplicates by rarity', () => {
  startGame(withBook({ collections: Array(40).fill(FULL) }));
  PseudoRandom.GET().seed(1);
  // A roll of up to 0.1 asks for a rare sticker, so 0.1 and 0 do, while 0.5, 0.11 and all the
  // later 0.9 ask for a regular one.
  const rolls = [0.5, 0.1, 0.11, 0];
  vi.spyOn(PseudoRandom, 'mathRandom').mockImplementation(() => rolls.shift() ?? 0.9);
  book().givePrize(15, 'buy');
  const drawn = book().newStickers!;
  expect(new Set(drawn).size).toBe(15);
  expect(drawn.slice(0, 3).map((sticker) => sticker.isRare())).toEqual([true, true, false]);
  // Every sticker is open already, so each draw is a duplicate: 50 points for the two rare ones
  // and 65 for the rest, 115 in all.
  expect(book().points).toBe(2 * 25 + 13 * 5);
});

test('when the rare ones have run out, the draw goes on with the others', () => {
  startGame({ level: 20 });
  vandrel.config.availables.STICKERS_BOOK = { level: 2 };
  expect(
    book()
      .collections.slice(0, 3)
      .map((one) => one.getAvailableLevel()),
  ).toEqual([16, 36, 56]);
  // Each roll now asks for a rare sticker, so the regular ones come only through the fallback for
  // an empty pool.
  vi.spyOn(PseudoRandom, 'mathRandom').mockReturnValue(0);
  book().givePrize(6, 'buy');
  expect(book().collections[0]!.getOpenedStickersAmount()).toBe(6);
  // Puts back the setting that was changed above.
  vandrel.config.availables.STICKERS_BOOK = { actualLevel: 20 };
});

test.each([
  [19, 0, 0],
  [20, 2, 1],
])('at level %i a reward gives %i stickers and %i jokers', (level, stickers, jokers) => {
  startGame({ level });
  give({ stickers: 2, joker: 1, hard: 1 });
  expect([book().getOpenedStickersAmount(), book().jokers]).toEqual([stickers, jokers]);
});

test('points become jokers in one write', () => {
  const app = startGame(withBook({ points: 430 }));
  // 430 points give two jokers at 200 each and leave 30. Both numbers must survive the restart
  // together.
  give({ joker: book().exchangePointsToJokers() });
  pass(2000);
  app.restart();
  expect([book().points, book().jokers]).toEqual([30, 2]);
});

test('a prize is there once when the app is killed on its window', () => {
  const app = startGame(withBook({ collections: [0, 0, FULL, FULL - 2] }));
  app.showMap();
  pass(1000);
  claimPrize(book().collections[2]!);
  pass(100);
  expect(vandrel.focusManager.focus).toBe('StickersCompletedWindow');
  app.restart();
  // The first was claimed before the restart, the second lacks a sticker, so neither may pay. The
  // gold below shows a single payment.
  for (const index of [2, 3]) expect(book().collections[index]!.onPrizeCollect()).toBeUndefined();
  expect([vandrel.user.gold, book().getUnissuedPrizes()]).toEqual([87, []]);
});

test('a won level pays a sticker, and shows it after the victory', () => {
  const player = new Player({ level: 21 });
  vi.spyOn(Math, 'random').mockReturnValue(0.5);
  player.opens();
  player.solves();
  expect(book().getOpenedStickersAmount()).toBe(1);
  player.app.closeWindow();
  pass(3000);
  expect(vandrel.focusManager.currentWindow()).toBeInstanceOf(vandrel.StickersRewardWindow);
  // The list of drawn stickers is used up once the window shows them.
  expect(book().newStickers).toBeUndefined();
});

test.each([
  ['stickers2', 180, 2],
  ['stickers1', 440, 6],
  ['stickers0', 880, 15],
])('the pack %s costs %i coins and holds %i stickers', (itemId, coins, stickers) => {
  // The player gets exactly the price, so a balance of zero proves the cost.
  const app = startGame({ level: 20, coins });
  app.showMap();
  Product.CreateById(itemId)!.buy();
  expect([vandrel.user.gold, book().getOpenedStickersAmount()]).toEqual([0, stickers]);
});

test("the server's copy replaces the book, and is not sent back", () => {
  const app = startGame(withBook({ collections: [FULL], jokers: 3 }));
  // Emptied so that only tasks caused by the server's copy would show up.
  app.sendTasks = [];
  // 515 is the first and ninth sticker with the prize taken. It wins although the book here had
  // all nine open.
  SyncAdapters.stickersbook!.updateInfo!({ collections: [515], points: 5, jokers: 1, version: 7 });
  const { collections, ...rest } = book().getInfo();
  expect([collections[0], rest, app.sendTasks]).toEqual([515, { points: 5, jokers: 1, version: 7 }, []]);
});

test('a second book closes this one, which pays what was not claimed and is empty', () => {
  // Two collections are full, but the last one's prize is already taken, so only the third pays
  // its 87 coins.
  const app = startGame(withBook({ collections: [0, 0, FULL, 0, 0, FULL + 1], jokers: 1 }));
  vandrel.stickersBook2 = { getLevelReward: () => 1 };
  app.showMap();
  pass(1000);
  expect(vandrel.focusManager.focus).toBe('StickersBookTransition');
  app.closeWindow();
  pass(1000);
  expect([book().isAvailable(), book().hasProgress(), vandrel.user.gold]).toEqual([false, false, 87]);
});
