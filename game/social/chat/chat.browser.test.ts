import { expect } from 'vitest';
import { play } from '../../../tests/game';

play(
  'a question is typed, and the gift that answers it is taken',
  { level: 6, user: { gold: 100 } },
  async (player) => {
    const { page } = player;
    const desk = player.game.servers.makers.services.chat;
    const user = await page.evaluate(() => connector.platform.getUserID()!);
    await player.taps('MenuControlButton');
    await player.taps('Support');
    await player.isFree();
    await page.locator('textarea').fill('Где $$ #1?');
    await player.taps('chatSend');
    await player.sees('Где $$ #1?');
    await expect.poll(() => desk.readSnapshot(user)).toBeDefined();
    desk.sendGift(user, { presents: [{ type: 'gold', amount: 50 }] });
    await page.evaluate('vandrel.chat.load()');
    await player.taps('Accept');
    await player.taps('Tap to claim');
    await player.isFree();
    expect(await page.evaluate('vandrel.user.gold')).toBe(150);
    expect(await page.locator('textarea').count()).toBe(0);
  },
);
