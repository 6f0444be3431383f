/*
 * Withholds or falsifies the files of the game and checks what the player is told and how play
 * goes on. Routes set before the page opens spoil the start, which ends in the dialog of the page
 * and a reload. Routes or replaced methods set once the map is free spoil the opening of a level,
 * which ends in a window of the game or, when a scene breaks, in the page's dialog. A trouble made
 * by a route must be lifted before the tap that tries again, or the next load would meet it too.
 */
import { expect } from 'vitest';
import { type Player, play } from '../game';
import {
  expectedErrors,
  files,
  playsOn,
  reloadsAfter,
  seesDialog,
  spoil,
  type Trouble,
  tapsDialog,
} from './troubles';

const PACKED = '**/res/packed/**';

const bridged: [trouble: string, before: Trouble][] = [
  ['no sound files', files('**/sounds/**', { status: 404 })],
  ['no loading picture', files('**/loading_scene_*/**')],
];
for (const [trouble, before] of bridged) {
  play(`starts with ${trouble}`, { before, expectedErrors }, playsOn);
}

/** Whatever is written in a younger language cannot be read: the scripts, and the page's own line of it. */
const oldWebView: Trouble = async (player) => {
  // Three question marks in a row are a syntax error in today's browsers, so the whole script is
  // refused just as an old web view refuses `??`.
  await files('**/connector.js', { body: 'null ??? true' })(player);
  await player.page.route(player.game.url, async (route) => {
    const response = await route.fetch();
    // The true answer is fetched and keeps its status and headers; only the first `null ??` in its
    // text is changed.
    await route.fulfill({ response, body: (await response.text()).replace('null ??', 'null ???') });
  });
};

/**
 * The message depends on how the load fails. Packed files whose requests are cut count as a
 * missing connection, while a wrong status or wrong content means that the game could not be
 * loaded. A cut script of the page gives the second message too.
 */
const ended: [trouble: string, before: Trouble, message: RegExp][] = [
  ['no connection', files(PACKED), /No internet connection/],
  ['files that the server cannot give', files(PACKED, { status: 500 }), /Couldn’t load the game/],
  ["a hotel's login page in place of each file", files(PACKED, { body: '<html>' }), /Couldn’t load the game/],
  ['a script of the page that does not come', files('**/game.js'), /Couldn’t load the game/],
  ['a script of the page that comes empty', files('**/connector.js', { body: '' }), /Couldn’t load the game/],
  ['a web view that is too old for the scripts', oldWebView, /Update Android System WebView/],
  [
    'a connector that cannot start',
    spoil('connector._platformManager.installPlugins', 'throws'),
    /Something went wrong on our side/,
  ],
  [
    "a bundle's script that comes empty",
    files('**/res/packed/menubar/**', { body: '' }),
    /Couldn’t load the game/,
  ],
  [
    'other data in place of a pack',
    files('**/res/packed/ui/**/*.json*', { body: '{"a":1}' }),
    /Couldn’t load the game/,
  ],
];
for (const [trouble, before, message] of ended) {
  const options = { before, expectedErrors, skipsWaits: true };
  play(`says what is wrong with ${trouble}, and starts when it is over`, options, async (player) => {
    await seesDialog(player, message);
    // This lifts the troubles made by routes. The spoiled connector needs no lifting, since
    // `spoil` leaves a mark in sessionStorage and does nothing after the reload.
    await player.page.unrouteAll();
    await reloadsAfter(player, () => tapsDialog(player));
    await playsOn(player);
  });
}

/**
 * In the first case the German text cannot come from the game's script, which never arrives.
 */
const inGerman: [trouble: string, before: Trouble, message: RegExp][] = [
  ['without the game’s script', files('**/game.js'), /Neu laden/],
  ['without a dictionary', files(PACKED), /Kein Internet/],
];
for (const [trouble, before, message] of inGerman) {
  const options = { before, expectedErrors, skipsWaits: true, language: 'de' };
  play(`a start ${trouble} fails in the language of the phone`, options, async (player) => {
    await seesDialog(player, message);
    await player.page.unrouteAll();
    await reloadsAfter(player, () => tapsDialog(player));
    await player.isFree();
  });
}

const later = { level: 5, expectedErrors, skipsWaits: true };
/** The page itself fetches the files of the first episode's levels, whoever plays. */
const inSecondEpisode = { ...later, level: 16 };

/** Until the last atlas pages are there, the page shows a dialog of its own in the place of the game's. */
async function hasAllPictures(player: Player): Promise<void> {
  await player.isFree();
  await player.waitFor('waits for the last pictures', () => vandrel.hasLaterPages(), null);
}

play('a level whose files do not come can be tried again', inSecondEpisode, async (player) => {
  // Files are cut only after the last pictures have come, so that the failure falls on the level
  // and not on them.
  await hasAllPictures(player);
  await files(PACKED)(player);
  await player.taps('Level 16');
  await player.sees('No internet connection');
  // There is nothing behind this window to go back to.
  await player.pressesBack();
  // The way must be free before the retry, and the button tapped next shows that the window has
  // outlived the back key.
  await player.page.unrouteAll();
  await player.taps('Try again');
  await player.isFree();
  expect(await player.page.evaluate(() => vandrel.environment.isGameScene())).toBe(true);
});

/**
 * The answer is valid JSON with status 200, so only a look at its content can tell that it holds
 * no levels. The route is set before the start because the page fetches these levels early.
 */
const noLevels = { ...later, before: files('**/res/packed/levels/**', { body: '[1]' }) };
play('other data in place of the levels can be tried again', noLevels, async (player) => {
  await hasAllPictures(player);
  await player.taps('Level 5');
  await player.sees('Couldn’t load the game');
  await player.page.unrouteAll();
  await player.taps('Try again');
  await player.isFree();
  expect(await player.page.evaluate(() => vandrel.environment.isGameScene())).toBe(true);
});

play('a scene that cannot be built ends in a dialog', later, async (player) => {
  await hasAllPictures(player);
  await player.page.evaluate(() => {
    // Replaced only now, so the map has been built in the usual way and the next scene is the
    // first to fail. The reload brings the true method back.
    vandrel.environment.setScene = () => {
      throw new Error('spoiled');
    };
  });
  await player.taps('Level 5');
  await seesDialog(player, /Something went wrong/);
  await reloadsAfter(player, () => tapsDialog(player));
  await player.sees('Level 5');
});

play('a scene whose description is broken ends in a dialog', later, async (player) => {
  await hasAllPictures(player);
  await player.page.evaluate(() => {
    vandrel.GameScene.getJson = () => {
      throw new Error('spoiled');
    };
  });
  await player.taps('Level 5');
  await seesDialog(player, /Something went wrong/);
});

play('after three tries in vain the game offers to start anew', inSecondEpisode, async (player) => {
  await hasAllPictures(player);
  await files(PACKED)(player);
  await player.taps('Level 16');
  // The tap on the level fails once and the three retries fail as well, so four loads have failed
  // when the button changes to "Reload".
  for (let tries = 0; tries < 3; tries++) await player.taps('Try again');
  await player.sees('Reload');
  await player.page.unrouteAll();
  await reloadsAfter(player, () => player.taps('Reload'));
  await player.sees('Level 16');
});

play('the window of a load that fails before the curtain has closed outlives it', later, async (player) => {
  await hasAllPictures(player);
  await player.page.evaluate(() => {
    const { scenes, bundleLoader } = vandrel;
    const { replaceScene } = scenes;
    // The failing loader is put in place only when the scene is about to change, so no earlier
    // load uses up the one failure.
    scenes.replaceScene = (...args) => {
      bundleLoader.loadBundles = (_names, { onFailure } = {}) => {
        // Deleting the object's own property uncovers the inherited method, so only this one call
        // fails and "Try again" really loads.
        Reflect.deleteProperty(bundleLoader, 'loadBundles');
        // The timer puts the failure after replaceScene has returned, but without a delay that
        // would let the curtain close first.
        setTimeout(() => onFailure!([]));
      };
      replaceScene.apply(scenes, args);
    };
  });
  await player.taps('Level 5');
  await player.taps('Try again');
  await player.isFree();
  expect(await player.page.evaluate(() => vandrel.environment.isGameScene())).toBe(true);
});
