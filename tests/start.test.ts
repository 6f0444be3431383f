import { expect } from 'vitest';
import { atLevel, play } from './game';

play('a new player begins in the first level', {}, async (player) => {
  await player.isFree();
  expect(await player.page.evaluate(() => vandrel.environment.getScreen())).toBe('game');
});

play('a returning player begins on the map', { record: atLevel(4) }, async (player) => {
  await player.isFree();
  expect(await player.page.evaluate(() => vandrel.environment.getScreen())).toBe('main');
});
