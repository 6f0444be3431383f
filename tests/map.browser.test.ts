/*
 * Plays the map and what surrounds it: the end of an episode, bundles that load ahead of need, the
 * end of all levels, and the backdrop of a sticker. Each test starts at a given level and moves on
 * by visible texts or by functions evaluated in the page. Levels near the end of a language are
 * counted from its content, so they move along when levels are added.
 */
import { readFileSync } from 'node:fs';
import { expect } from 'vitest';
import { FORCE_IDS } from '../game/core/forceIds';
import { play } from './game';
import { collectsStickers } from './goesTo';

/** Every language has its own number of episodes. */
function countLevels(language: string): number {
  const file = new URL(`../content/levels/${language}/levels.txt`, import.meta.url);
  // One line counts as one level, so the count is also the number of the last level. An empty file
  // splits into one empty string, which the filter drops, and gives 0.
  return readFileSync(file, 'utf8').trim().split('\n').filter(Boolean).length;
}

const TURNED = { width: 667, height: 375 };

play('a full page turns by itself, also after the app was killed', { level: 15 }, async (player) => {
  await player.taps('Bonus level');
  await player.taps('PLAY');
  await player.solves();
  await player.sees('Level complete!');
  await player.taps('Tap to continue');
  await player.sees('Episode complete!');
  // Opens the game anew between the episode's window and the turn of the page, so the turn has to
  // come from what was stored.
  await player.opens();
  await player.taps('OK');
  // Also while the page is on its way.
  await player.page.setViewportSize(TURNED);
  await player.sees('Episode 2');
  await player.seesNoMore('Episode 1');
  await player.sees('Level 16');
});

play('the daily gift is there before the player can tap it', { level: 8 }, async (player) => {
  const isNear = () => globalThis.vandrel?.bundleLoader?.isLoaded('minigame');
  await player.waitFor('waits for the gift', isNear, null);
});

play('the album is there when the hand first points at it', { level: 20 }, async (player) => {
  await player.isFree();
  await player.page.evaluate((id) => vandrel.forces.clearForce({ id }), FORCE_IDS.STICKERS_BOOK_FORCE);
  await player.opens();
  await player.waitFor('sees the hand', () => globalThis.vandrel?.forces?.isRunningForce(), null);
  const isNear = () => vandrel.bundleLoader.isLoaded('stickers_book_window');
  await player.waitFor('has the album near', isNear, null);
  // Nobody follows the hand here, so it is closed before the test ends, which asks for a free
  // screen.
  await player.page.evaluate(() => vandrel.forces.closeRunningForce());
});

const last = countLevels('nl');
play('the last victory leads to what comes soon', { language: 'nl', level: last }, async (player) => {
  await player.taps('Bonuslevel');
  await player.taps('Spelen');
  await player.solves();
  await player.taps('Tik om verder te gaan');
  await player.taps('OK');
  await player.sees('Alles gehaald!');
  await player.pressesBack();
  await player.sees('Binnenkort meer!');
  await player.taps('Spelen');
  await player.isFree();
  expect(await player.page.evaluate(() => vandrel.environment.getScreen())).toBe('game');
});

// There the English levels have ended long before.
const late = countLevels('ru') - 3;
play('an episode says how long the words of its language are', { language: 'ru', level: late }, (player) =>
  player.sees('Буквы: 3 - '),
);

play('the map darkens evenly behind a new sticker', { level: 21 }, async (player) => {
  await player.isFree();
  await player.page.evaluate(() => {
    // The first moment stays.
    eyes.hurry(0);
    vandrel.stickersBook!.givePrize(1, 'test');
    vandrel.focusManager.showWindow({ focus: 'sticker' }, () => new vandrel.StickersRewardWindow());
  });
  // A falsy result means waiting on, so the opacity comes wrapped in an object: a bare 0, the very
  // value expected, would never end the wait.
  const findBackdrop = () => {
    const window = vandrel.focusManager.currentWindow();
    if (!(window instanceof vandrel.StickersRewardWindow) || !window.tapToCollect) return undefined;
    return { opacity: window.backdrop.opacity };
  };
  expect(await player.waitFor('sees the sticker', findBackdrop, null)).toEqual({ opacity: 0 });
  // With time at a standstill the window could not move on, so it has to run again before the
  // stickers are collected.
  await player.page.evaluate(() => eyes.hurry(4));
  await collectsStickers(player);
});
