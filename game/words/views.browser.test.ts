/*
 * Plays word levels in a browser and compares what is drawn with what the game believes. `look` is
 * the common measure: it waits until nothing moves, then counts letters, open cells and cookies
 * inside the page. The cases act through the player's taps and joined words, wait with `isFree`
 * and look again. Code given to `page.evaluate` runs in the browser, so it finds the game in the
 * global `vandrel` there and gets the test's own values as arguments.
 */
import { expect } from 'vitest';
import { type Player, play } from '../../tests/game';
import type { Spine } from '../media/Spine';
import type { Levels } from '../vandrel';

/**
 * `letters` and `open` count the same cells from two sides, the drawn board and the level's
 * record, and so do `cookies` and `inJar` for the jar. A difference means that the screen has lost
 * touch with the game.
 */
type Look = Record<'letters' | 'open' | 'shown' | 'cookies' | 'inJar', number>;

/** What stands on the screen when nothing moves any more, beside what the level believes to be open. */
async function look({ page }: Player): Promise<Look> {
  await page.waitForFunction(() => {
    const { Scenes, Game, WordGameSceneComponent } = vandrel;
    if (Game.currentGame!.counter.isActive() || Scenes.GetMovingNode()!.children.length) return false;
    const cells = Scenes.GetSceneComponent(WordGameSceneComponent)!.boardView.grid.listCells(1);
    // With few frames a second, the flash behind a letter that pops up outlasts the counter.
    return !cells.some(({ children }) => children.some((child) => 'spine' in child));
  });
  return page.evaluate(() => {
    const { Scenes, Game, WordGameSceneComponent } = vandrel;
    const { boardView, currentView } = Scenes.GetSceneComponent(WordGameSceneComponent)!;
    const { cookieJar } = (vandrel as unknown as { levels: Levels }).levels;
    const jar = vandrel.aims.getTarget('cookie') as Spine;
    // A cell with a single child counts as a letter. Splitting at '1' gives one piece more than
    // there are ones: '0110' falls into 3 pieces, so 2 cells are open.
    return {
      letters: boardView.grid.listCells(1).filter(({ children }) => children.length === 1).length,
      open: Game.currentGame!.board.guessedField.join('').split('1').length - 1,
      shown: currentView!.lettersHolder.children.length,
      cookies: cookieJar.getCounterValue(),
      inJar: jar.spine
        .updatePose()
        .slots.filter(({ data, attachment }) => attachment && /^cookie/.test(data.name)).length,
    };
  });
}

const listWords = ({ page }: Player): Promise<string[]> =>
  page.evaluate(() => vandrel.Game.currentGame!.board.getUndiscoveredWords());

/** Past the map, on which the player would look for it. */
async function goesTo({ page }: Player, number: number): Promise<void> {
  // Levels are numbered from 1 here, while `CreateByNumber` gets an index from 0: number 4 becomes
  // 3.
  await page.evaluate((index) => {
    const { Level, focusManager } = vandrel;
    focusManager.display({ focus: 'test', action: (next) => Level.CreateByNumber(index).play(next) });
  }, number - 1);
}

play(
  'the next word may begin while the letters of the last one are on their way',
  { pace: 1 },
  async (player) => {
    await player.skipsLesson();
    const [first] = await listWords(player);
    // Looks out from before the word: on a busy machine the letters land before a look that begins after it.
    const lookOut = player.waitFor(
      'sees the wheel free under flying letters',
      () => {
        // Both must hold at the same moment: the counter is idle, yet something is still in
        // flight.
        const { Game, Scenes } = vandrel;
        return !Game.currentGame!.counter.isActive() && Scenes.GetMovingNode()!.children.length;
      },
      null,
    );
    await Promise.all([lookOut, player.joins(first!)]);
  },
);

play('a turn of the phone lands the letters that are on their way', { pace: 1 }, async (player) => {
  await player.skipsLesson();
  const [first, second] = await listWords(player);
  await player.joins(first!);
  // The turn follows the word at once, without `isFree`, to catch letters in flight. The second
  // word then has to work in the new layout.
  await player.page.setViewportSize({ width: 844, height: 390 });
  await player.isFree();
  await player.joins(second!);
  await player.isFree();
  const { letters, open } = await look(player);
  expect(letters).toBe(open);
});

play('whatever the verdict, the wheel is free again and the last word is gone', {}, async (player) => {
  await player.skipsLesson();
  await player.page.evaluate(() => vandrel.forces.saveForce(vandrel.Forces.COOKIEJAR));
  const [board] = await listWords(player);
  const { extra, wrong } = await player.page.evaluate(() => {
    const { levelContent, analyze } = vandrel.Game.currentGame!;
    const { base, extra: words = [] } = levelContent;
    // Rotations use just the letters of the wheel, so they can be joined: 'abc' gives 'abc', 'bca'
    // and 'cab'. The first that the game calls wrong is taken.
    const turns = [...base].map((_, start) => base.slice(start) + base.slice(0, start));
    // Taken out of its object, `analyze` has lost its `this`, so the game is passed in again.
    const isWrong = (word: string) => analyze.call(vandrel.Game.currentGame, word) === vandrel.STATUSES.WRONG;
    return { extra: words.find((word) => word.length > 2)!, wrong: turns.find(isWrong)! };
  });
  // The order counts: a word's second try must follow its first, since a repeat opens nothing and
  // earns no cookie.
  const attempts = [
    { word: board!, opens: board!.length, cookies: 0 },
    { word: board!, opens: 0, cookies: 0 },
    { word: wrong, opens: 0, cookies: 0 },
    { word: wrong.slice(0, 2), opens: 0, cookies: 0 },
    { word: extra, opens: 0, cookies: 1 },
    { word: extra, opens: 0, cookies: 0 },
  ];
  for (const { word, opens, cookies } of attempts) {
    const before = await look(player);
    await player.joins(word);
    await player.isFree();
    // The rows share one game, so the look before the attempt is the base, not fixed totals.
    // `shown` is 0 whatever the verdict.
    expect(await look(player), word).toEqual({
      letters: before.letters + opens,
      open: before.open + opens,
      cookies: before.cookies + cookies,
      inJar: before.cookies + cookies,
      shown: 0,
    });
  }
});

const JAR_LEVEL = 24;

/**
 * Ways to leave the jar's window, keyed by the name that a failed check prints. Whichever is
 * taken, the prize must still be there to claim afterwards.
 */
const closings: Record<string, (player: Player) => Promise<unknown>> = {
  'the back button': (player) => player.pressesBack(),
  'its cross': (player) => player.taps('closeButton'),
  'a tap beside it': async (player) => {
    // The cross at rest shows that the window has fully opened; a tap before that would prove
    // nothing about closing it.
    await player.waitFor('sees the cross', () => eyes.atRest(eyes.findControl('closeButton')), null);
    await player.page.touchscreen.tap(5, 5);
  },
  'its prize': (player) => player.taps('prize'),
  'its prize, and the back button before that has vanished': async (player) => {
    await player.waitFor('sees the prize', () => eyes.atRest(eyes.findControl('prize')), null);
    // With the pace at 0 the prize is still on the screen when the back button follows; the pace
    // of 3 then lets the rest play out.
    await player.page.evaluate(() => eyes.hurry(0));
    await player.taps('prize');
    await player.pressesBack();
    await player.page.evaluate(() => eyes.hurry(3));
  },
  'the end of the app, and then a tap on the jar': async (player) => {
    // The app is left with the window open and started again, so the full jar must be found on the
    // reopened level.
    await player.page.evaluate(() => phone.setForeground(false));
    await player.opens();
    await player.isFree();
    await goesTo(player, JAR_LEVEL);
    await player.isFree();
    await player.taps('cookieJar');
    await player.taps('closeButton');
  },
};

play('a full jar pays once, however its window is closed', { level: JAR_LEVEL }, async (player) => {
  await player.isFree();
  await goesTo(player, JAR_LEVEL);
  await player.isFree();
  const extra = await player.page.evaluate(() => {
    const { levelContent } = vandrel.Game.currentGame!;
    return levelContent.extra!.find((word) => word.length > 2)!;
  });
  const coins = () => player.page.evaluate(() => vandrel.user.gold);
  for (const [name, close] of Object.entries(closings)) {
    const before = await coins();
    await player.page.evaluate(() => {
      // Fourteen cookies and the one for the extra word make the 15 that fill the jar. The found
      // words are cleared because the same word is joined in each round and would earn nothing the
      // second time.
      (vandrel as unknown as { levels: Levels }).levels.cookieJar.countOfCookies = 14;
      vandrel.Game.currentGame!.extra.foundWordsSet.clear();
    });
    await player.joins(extra);
    await player.sees('15/15');
    // Waiting for the bundle keeps its loading time out of the closing that is tested.
    await player.waitFor('has the prize near', () => vandrel.bundleLoader.isLoaded('reward_window'), null);
    await close(player);
    await player.taps('Tap to claim');
    await player.isFree();
    const { cookies, inJar } = await look(player);
    // The gain is taken for each round by itself: 12 coins, where a double payment would give 24,
    // and a jar that is empty in the count and on the screen.
    expect([(await coins()) - before, cookies, inJar], name).toEqual([12, 0, 0]);
  }
});

play('who leaves the choice of a letter keeps the booster', { level: 4 }, async (player) => {
  await player.isFree();
  await goesTo(player, 4);
  await player.isFree();
  const amount = () => player.page.evaluate(() => vandrel.boosters.getAmount(24));
  await player.page.evaluate(() => vandrel.boosters.add(24));
  await player.taps('hint_24');
  await player.taps('Cancel');
  await player.isFree();
  // Cancelling neither spends the booster nor opens a cell.
  expect([await amount(), (await look(player)).open]).toEqual([1, 0]);

  const [word] = await listWords(player);
  await player.taps('hint_24');
  // During the choice a single letter is enough, so just the word's first one is joined.
  await player.joins(word![0]!);
  await player.isFree();
  const { letters, open } = await look(player);
  // The letter may open several cells, so the drawn letters are compared with the open cells and
  // not with a fixed number.
  expect([await amount(), letters]).toEqual([0, open]);
  expect(open).toBeGreaterThan(0);
});

/** The last one of an episode is a bonus level, and some before it are hard. */
const places: [layout: 'upright' | 'square' | 'wide', level: number][] = [
  ['upright', 15],
  ['square', 10],
  ['wide', 12],
];
for (const [layout, level] of places) {
  play(`the board keeps clear of all around it: ${layout}`, { layout, level }, async (player) => {
    await player.isFree();
    await goesTo(player, level);
    await player.isFree();
    const { overlaps, drawCalls } = await player.page.evaluate(() => {
      const { Scenes, WordGameSceneComponent, resolution } = vandrel;
      const component = Scenes.GetSceneComponent(WordGameSceneComponent)!;
      const grid = component.boardView.grid.getGlobalBoundingBox();
      const screen = resolution.getBgSize();
      const isOff = grid.x < 0 || grid.x + grid.width > screen.width || grid.y + grid.height > screen.height;
      const others = component.getOverlappingNodes().map((node) => node.getGlobalBoundingBox());
      // Two boxes overlap when each begins before the other ends, on both axes. The comparisons
      // are strict, so a box that ends at 100 and a grid that starts at 100 merely touch and do
      // not count.
      const covers = others.filter(
        ({ x, y, width, height }) =>
          x < grid.x + grid.width && grid.x < x + width && y < grid.y + grid.height && grid.y < y + height,
      );
      // A grid off the screen adds 1 to the covers, so a single 0 answers for both.
      return { overlaps: covers.length + Number(isOff), drawCalls: eyes.countDrawCalls() };
    });
    expect(overlaps).toBe(0);
    expect(drawCalls).toBeLessThanOrEqual(8);
  });
}
