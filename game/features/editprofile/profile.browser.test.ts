import { expect } from 'vitest';
import { play } from '../../../tests/game';
import type { Player } from '../../../tests/Player';

const readProfile = (player: Player) =>
  player.page.evaluate(() => [vandrel.settings.getAvatar(), vandrel.settings.getNickname()]);

async function edits(player: Player, button: string): Promise<void> {
  await player.isFree();
  await player.taps('avatar');
  await player.taps('generateName');
  await player.taps('avatar_dog');
  await player.taps(button);
  await player.isFree();
}

play('a name and a picture are kept only by "Save"', { level: 12 }, async (player) => {
  await player.isFree();
  const before = await readProfile(player);
  await edits(player, 'Cancel');
  expect(await readProfile(player)).toEqual(before);

  await edits(player, 'Save');
  const [avatar, nickname] = await readProfile(player);
  expect(avatar).toBe('#avatars/avatar_dog.png');
  expect(nickname).not.toBe(before[1]);
});
