import { play } from '../../../tests/game';
import type { Vandrel } from '../../vandrel';

declare const vandrel: Vandrel;

play(
  'a page that has lost its session says so, and starts again at its button',
  { level: 20 },
  async (player) => {
    await player.page.evaluate(() => vandrel.playInTwoTabs.setSessionExpired());
    await player.sees('Attention!');
    await Promise.all([player.page.waitForEvent('load'), player.taps('Reload')]);
    await player.isFree();
  },
);
