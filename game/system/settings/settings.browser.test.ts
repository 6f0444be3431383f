import { expect } from 'vitest';
import { play } from '../../../tests/game';
import type { Player } from '../../../tests/Player';

const opensMenu = async (player: Player, title = 'Settings') => {
  await player.taps('MenuControlButton');
  await player.sees(title);
};

play('the rows and switches of the settings do what they say', { level: 5 }, async (player) => {
  const { page } = player;
  await opensMenu(player);
  await player.taps('sound');
  await player.taps('about');
  await player.taps('Privacy Policy');
  await player.waitFor('sees the phone open a page', () => Boolean(phone.sheets.top), null);
  expect(await page.evaluate(() => [vandrel.settings.sound, phone.sheets.top?.text])).toEqual([
    false,
    expect.stringContaining('privacy'),
  ]);
  await page.evaluate(() => phone.sheets.press('close'));
  await player.pressesBack();

  await player.turns('wide');
  await player.taps('Language');
  await player.taps('Deutsch');
  await player.isFree();
  await player.turns('upright');
  await opensMenu(player, 'Einstellungen');

  // The key comes while the window still loads.
  await player.pressesBack();
  await player.isFree();
  await player.taps('MenuControlButton');
  await player.pressesBack();
  await player.isFree();
  await opensMenu(player, 'Einstellungen');

  await page.evaluate(() => {
    connector.platform.closeApplication = () => void document.body.append('closed;');
  });
  await player.taps('exit');
  await player.sees('Schon Schluss?');
  await player.taps('Bleiben');
  await player.isFree();
  await player.pressesBack();
  await player.taps('Beenden');
  await player.isFree();
  expect((await page.innerText('body')).match(/closed;/g)).toHaveLength(1);
});
