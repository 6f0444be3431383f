import { expect } from 'vitest';
import { type Player, play } from '../../../tests/game';
import { PATIENCE_MS } from '../../../tests/Player';

interface Progress {
  level: number;
  coins: number;
}

const readProgress = ({ page }: Player): Promise<Progress> =>
  page.evaluate(() => ({ level: vandrel.user.getHumanReadableNumber(), coins: vandrel.user.gold }));

/** Without the wheel: how words are joined is not the matter here. The page may be gone before this ends. */
const solves = ({ page }: Player): Promise<void> =>
  page
    .evaluate(async () => {
      const game = vandrel.Game.currentGame!;
      for (const word of game.board.getUndiscoveredWords()) {
        game.onAttempt(word);
        while (game.counter.isActive() && !game.stopped) await new Promise((done) => setTimeout(done, 20));
      }
    })
    .catch(() => {});

/** What the running level pays: the basic reward, and the coins on its cells. */
const readPrize = ({ page }: Player): Promise<number> =>
  page.evaluate(() => {
    const { basicReward, levelContent } = vandrel.Game.currentGame!;
    return basicReward + (levelContent.gold?.length ?? 0);
  });

type Moment = 'won' | 'stored' | 'back';

/** From that moment on the phone stores nothing, and the app is gone. */
const diesWhen = ({ page }: Player, moment: Moment): Promise<void> =>
  page.evaluate((name) => {
    const game = vandrel.Game.currentGame!;
    const moments: Record<Moment, () => boolean> = {
      won: () => game.outcome !== undefined,
      stored: () => game.stopped,
      back: () => vandrel.environment.isMainScene(),
    };
    const look = () => {
      if (!moments[name]()) {
        setTimeout(look, 0);
        return;
      }
      // The page lives until the blank one is there. A flush that only removes records would damage the save, and the
      // server would hear of a level that the phone has never stored.
      Object.assign(Storage.prototype, { setItem() {}, removeItem() {} });
      XMLHttpRequest.prototype.send = () => {};
      location.assign('about:blank');
    };
    look();
  }, moment);

const deaths: [when: string, moment: Moment, wasStored: boolean][] = [
  ['with its last word', 'won', false],
  ['when the result has just been stored', 'stored', true],
  ['while the coins fly to their counter', 'back', true],
];
for (const [when, moment, wasStored] of deaths) {
  play(`a level counts once, and pays once, if the app dies ${when}`, { level: 4 }, async (player) => {
    const before = await readProgress(player);
    await player.taps('Level 4');
    await player.isFree();
    const prize = await readPrize(player);
    await diesWhen(player, moment);
    // This wait spans the whole level, which a crowded machine does not play in the driver's half minute.
    const death = player.page.waitForURL('about:blank', { timeout: 2 * PATIENCE_MS });
    await solves(player);
    if (moment === 'back') await player.taps('Tap to continue');
    await death;

    await player.opens();
    await player.isFree();
    if (!wasStored) {
      await player.taps('Level 4');
      await player.isFree();
      await solves(player);
      await player.taps('Tap to continue');
      await player.isFree();
    }
    expect(await readProgress(player)).toEqual({ level: before.level + 1, coins: before.coins + prize });
  });
}

play('a lost level can be tried again', { level: 4 }, async (player) => {
  await player.taps('Level 4');
  await player.isFree();
  await player.page.evaluate(() => vandrel.Game.currentGame!.setOutcome(vandrel.Game.OUTCOME_LOST));
  await player.taps('Try again');
  await player.isFree();
  const [number, outcome] = await player.page.evaluate(() => {
    const game = vandrel.Game.currentGame!;
    return [game.level.getHumanReadableNumber(), game.outcome];
  });
  expect([number, outcome]).toEqual([4, undefined]);
});

play('nothing of a victory stays when another flow takes the screen', { level: 4 }, async (player) => {
  const { page } = player;
  await player.taps('Level 4');
  await player.isFree();
  const coins = await page.evaluate(() => {
    const game = vandrel.Game.currentGame!;
    game.win();
    return vandrel.user.gold + game.basicReward;
  });
  await player.sees('Level complete!');
  await page.evaluate(() => vandrel.Scenes.SceneRefresh());
  await player.sees('Level 5');
  await player.isFree();
  const left = await page.evaluate(() => [
    vandrel.user.gold,
    vandrel.SceneComponent.RETAINED_NODES.size,
    vandrel.pendingRewards.get('hard'),
  ]);
  expect(left).toEqual([coins, 0, 0]);
});

play('a lost level pays nothing, and can be tried again', { level: 4 }, async (player) => {
  await player.taps('Level 4');
  await player.isFree();
  const before = await readProgress(player);
  await player.page.evaluate(() => vandrel.Game.currentGame!.lose());
  await player.taps('Try again');
  await player.waitFor('is back in the level', () => !vandrel.Game.currentGame!.outcome, null);
  await player.isFree();
  expect(await readProgress(player)).toEqual(before);
});
