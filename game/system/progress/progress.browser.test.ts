import { expect } from 'vitest';
import { play } from '../../../tests/game';
import type { Vandrel } from '../../vandrel';

declare const vandrel: Vandrel;

play(
  'a deletion is cancelled at the start, and a better copy takes over in the middle of a level',
  { level: 4 },
  async (player) => {
    await player.isFree();
    await player.page.evaluate(() => {
      vandrel.userDelete.updateInfo({ planned: Date.now() + 30 * 86_400_000 });
      vandrel.dataLoader.processSaveQueue();
    });
    await player.opens();
    await player.sees('Days left: 30');
    await player.seesNoMore('Loading...');
    await player.taps('Cancel');
    await player.taps('Level 4');
    await player.isFree();

    const user = await player.page.evaluate(() => connector.platform.getUserID()!);
    player.game.servers.makers.services.progress.plant(user, { users: { episode: 0, level: 4, gold: 900 } });
    await player.page.evaluate(() => vandrel.settings.toggleSound());
    await player.taps('Load');
    await player.sees('Level 5');
    await player.isFree();
    expect(await player.page.evaluate(() => [vandrel.user.gold, vandrel.userDelete.planned])).toEqual([
      900,
      undefined,
    ]);
  },
);
