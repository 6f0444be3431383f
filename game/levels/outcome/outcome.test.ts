import { expect } from 'vitest';
import { type Player, play } from '../../../tests/game';

const PACE = 4;

interface Progress {
  level: number;
  coins: number;
}

const readProgress = ({ page }: Player): Promise<Progress> =>
  page.evaluate(() => ({ level: levels.user.getHumanReadableNumber(), coins: levels.user.gold }));

async function solves(player: Player): Promise<void> {
  const listLeft = () => player.page.evaluate(() => vandrel.Game.currentGame!.board.getUndiscoveredWords());
  for (let left = await listLeft(); left.length; left = await listLeft()) await player.joins(left[0]!);
}

/** What the running level pays: the basic reward, and the coins on its cells. */
const readPrize = ({ page }: Player): Promise<number> =>
  page.evaluate(() => {
    const { basicReward, levelContent } = vandrel.Game.currentGame!;
    return basicReward + (levelContent.gold?.length ?? 0);
  });

type Moment = 'won' | 'stored' | 'praised' | 'back';

/** From that moment on the phone stores nothing, and the app begins anew. */
const diesWhen = ({ page }: Player, moment: Moment): Promise<void> =>
  page.evaluate((name) => {
    const game = vandrel.Game.currentGame!;
    const { focusManager, environment } = vandrel;
    const moments: Record<Moment, () => boolean> = {
      won: () => game.outcome !== undefined,
      stored: () => game.stopped,
      praised: () => focusManager.currentWindow()?.name === 'victorywindow',
      back: () => environment.isMainScene(),
    };
    const look = () => {
      if (!moments[name]()) {
        setTimeout(look, 0);
        return;
      }
      Storage.prototype.setItem = () => {};
      location.reload();
    };
    look();
  }, moment);

const deaths: [when: string, moment: Moment, wasStored: boolean][] = [
  ['with its last word', 'won', false],
  ['when the result has just been stored', 'stored', true],
  ['before the victory window closes', 'praised', true],
  ['while the coins fly to their counter', 'back', true],
];
for (const [when, moment, wasStored] of deaths) {
  play(
    `a level counts once, and pays once, if the app dies ${when}`,
    { level: 4, pace: PACE },
    async (player) => {
      const before = await readProgress(player);
      await player.taps('Level 4');
      await player.isFree();
      const prize = await readPrize(player);
      await diesWhen(player, moment);
      const restart = player.page.waitForEvent('framenavigated');
      await solves(player).catch(() => {});
      if (moment === 'back') await player.taps('Tap to continue').catch(() => {});
      await restart;

      await player.isFree();
      if (!wasStored) {
        await player.taps('Level 4');
        await player.isFree();
        await solves(player);
        await player.taps('Tap to continue');
        await player.isFree();
      }
      expect(await readProgress(player)).toEqual({ level: before.level + 1, coins: before.coins + prize });
    },
  );
}
