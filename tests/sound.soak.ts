/** Play at the pace of life, with the speaker recorded: `npm run soak -- sound`. */
import { expect } from 'vitest';
import { type Player, type PlayOptions, play } from './game';
import { goesTo } from './goesTo';
import { Listener } from './Listener';

/**
 * One note for each letter joined: notes(3) gives nota_0, nota_1 and nota_2, as for "sea".
 */
const notes = (count: number) => Array.from({ length: count }, (_, i) => `nota_${i}`);
const COINS = ['coin_0', 'coin_1', 'coin_2', 'coin_3', 'coin_4'];
const FOUND = ['board_letter', 'board_letters'];
const CLOSED = ['button', 'close_window_effect'];
/** They hop, and fly. */
const PAID = ['collect', ...COINS];
const WON = [
  'board_letter',
  'congratulate_sfx',
  'wheel_hide',
  'open_window_effect',
  'victory_effect',
  'confetti',
];

/** 32 bars of four beats, 90 beats a minute. */
const LOOP_SECONDS = (32 * 4 * 60) / 90;

/**
 * The callers drop the list itself. They wait for it as the sign that the board takes words again.
 */
const listWords = (player: Player) => player.waitFor('looks at the board', () => eyes.listNextWords(), null);
const findLetters = (player: Player, word: string) =>
  player.waitFor(`looks for "${word}"`, (letters) => eyes.atRest(eyes.findLetters(letters)), word);

/** Runs in the page: each word is flicked as soon as the wheel takes it, a letter every 30 ms. */
async function flickWords(): Promise<void> {
  const wait = () => new Promise((next) => setTimeout(next, 30));
  const game = vandrel.Game.currentGame!;
  // Runs until the game has an outcome. While no word is on offer, or its letters are not found,
  // the list of spots is empty and the round sends no events.
  while (!game.outcome) {
    const [word] = eyes.listNextWords() ?? [];
    const spots = (word && eyes.findLetters(word)) || [];
    // The last spot comes twice, because the finger is lifted where it lies: three letters make
    // four events, down, move, move and up. The index that equals the number of letters is the
    // lift.
    for (const [i, { x: clientX, y: clientY }] of [...spots, ...spots.slice(-1)].entries()) {
      const type = i === spots.length ? 'pointerup' : i ? 'pointermove' : 'pointerdown';
      const finger = { pointerId: 1, pointerType: 'touch', isPrimary: true, buttons: 1, clientX, clientY };
      vandrel.getCanvas().dispatchEvent(new PointerEvent(type, { ...finger, bubbles: true }));
      await wait();
    }
    // Needed even when nothing was sent: without a pause here, a round with no word would loop
    // without giving the page a turn, and the game could not go on to offer one.
    await wait();
  }
}

// Both scenes below are played twice, once for each engine. The choice is made in `before`, ahead
// of the play itself.
for (const engine of ['page', 'app']) {
  const listen = (
    name: string,
    options: PlayOptions,
    run: (player: Player, ear: Listener) => Promise<void>,
  ) => {
    const before = (player: Player) => Listener.joins(player, engine === 'app');
    // The fixed settings stand after the caller's options and win over them, so a scene cannot
    // change the pace of 1, at which the sounds have their natural lengths.
    play(
      `${name}, played by the ${engine}`,
      { ...options, before, pace: 1, isBlind: false, timeout: 600_000 },
      async (player) => {
        const ear = new Listener(player);
        await run(player, ear);
        // Comes after the whole scene, when there is nothing more to record.
        await ear.judgesAll();
      },
    );
  };

  listen('from the first word to the map', {}, async (player, ear) => {
    // The hand of a lesson would sound in between.
    await player.skipsLesson();
    await player.page.evaluate(() => {
      for (const { force } of vandrel.boosters.listBoosters()) vandrel.forces.saveForce(force);
    });
    await listWords(player);
    // The time that it takes to see a word.
    await player.page.waitForTimeout(700);
    // The list names the sounds that the action at the end should bring. "east" has four letters,
    // hence four notes, and then the sounds of the board.
    await ear.hears('the first word', [...notes(4), ...FOUND], () => player.joins('east'));
    // Kept for a comparison after the change of level: the same music has to be playing still, not
    // a fresh start of it.
    const music = await ear.hearsMusic('background_music_game');
    await ear.waitsFor('word_last', () => player.joins('sea'));
    await ear.hears('the next level', [...notes(3), 'board_letter', 'wheel_hide', 'board_show'], () =>
      player.joins('tea'),
    );
    await player.solves();
    await goesTo(player, 3);
    expect(await ear.hearsMusic('background_music_game'), 'the music goes on').toEqual(music);
    await ear.hears('a word with a coin', [...notes(4), ...FOUND, ...COINS], () => player.joins('lamp'));
    await ear.hears('another', [...notes(4), ...FOUND, ...COINS], () => player.joins('palm'));
    const victory = await ear.hears('the victory', [...notes(3), ...WON], () => player.joins('lap'));
    // Waits for the latest end among the voices so far. A voice without an end counts as 0, so it
    // does not hold up the wait.
    await ear.waitsUntil(Math.max(...(await ear.listVoices(0)).map(({ end }) => end ?? 0)));
    await ear.hearsNothing('after the flourish');
    const prize = await ear.hears(
      'the prize',
      [...CLOSED, 'reward_window_effect', ...PAID, 'button_play'],
      () => player.taps('Tap to continue'),
    );
    // A soft expectation is noted as a failure but lets the scene go on, so the sounds after it
    // are still heard.
    expect.soft(prize, 'a prize is quieter than the victory').toBeLessThan(victory);

    // The loop of the map is expected to last 32 * 4 * 60 / 90, about 85.3 seconds.
    const map = await ear.hearsMusic('background_music_map');
    // How the app goes round is its own affair.
    if (engine === 'page') await ear.hearsLoop(map, LOOP_SECONDS);
  });

  const user = { gold: 1000 };
  listen(
    'a hard level, a bonus level and the end of an episode',
    { level: 29, user },
    async (player, ear) => {
      await ear.hearsMusic('background_music_map');
      await ear.hears('the play button', ['button', 'button_play', 'levelstartwindow_open_hard_effect'], () =>
        player.taps('Hard level'),
      );
      await ear.hears(
        'the hard level',
        [...CLOSED, 'board_show', 'coins_land', 'message', 'open_window_effect'],
        () => player.taps('PLAY'),
      );
      await ear.hearsMusic('background_music_hard');
      // Banners wait for their turn, so the sound of one falls into whichever moment comes next.
      await player.page.evaluate(() => void Object.assign(vandrel.notification, { create() {} }));

      // As slowly as a hand: flicked letters ring together, louder than what answers them.
      const draws = async (word: string) => player.swipes(await findLetters(player, word), 8);
      // "worn" and "wron" have the same letters and ring the same four notes, so a difference in
      // loudness comes from the answer to the word.
      const right = await ear.hears('a word', [...notes(4), ...FOUND, ...COINS], () => draws('worn'));
      const wrong = await ear.hears('no word', [...notes(4), 'word_wrong'], () => draws('wron'));
      expect.soft(wrong, 'a wrong word is quieter').toBeLessThan(right);
      // The word is already on the board, so neither letters nor coins are expected this time.
      await ear.hears('the word again', [...notes(4), 'word_known'], () => player.joins('worn'));
      const spots = await findLetters(player, 'wron');
      // The finger passes w, r, o and n, then goes back over o and r. The steps back should ring
      // nota_3 and nota_2 again, the notes of the letters given up, and the "wr" that is left is
      // no word.
      await ear.hears('there and back', [...notes(4), 'nota_3', 'nota_2', 'word_wrong'], () =>
        player.swipes([...spots, spots[2]!, spots[1]!]),
      );
      await ear.hears('the shuffle', ['button', 'board_shuffle'], () => player.taps('ShuffleButton'));
      await listWords(player);
      await ear.hears('a hint that is paid for', ['button', 'booster', 'hint_letter', ...COINS], () =>
        player.taps('hint_3'),
      );
      await listWords(player);
      // Unlike the hint before it, this one should sound no coins.
      await ear.hears('the other booster', ['button', 'booster'], () => player.taps('hint_24'));
      // How many cells it opens depends on where the hint fell.
      await ear.waitsFor('board_letter', () => player.joins('c'));

      // Rings a few notes right before the game leaves the foreground, so that the silence is
      // asked for when there has just been something to hear.
      await player.joins('wron');
      await player.page.evaluate(() => phone.setForeground(false));
      await ear.hearsNothing('behind another app');
      await player.page.evaluate(() => phone.setForeground(true));
      await ear.hearsMusic('background_music_hard');

      // Listens while the page plays the rest of the level by itself; what sounds on the way does
      // not matter here.
      await ear.waitsFor('victory_hard', () => player.page.evaluate(flickWords));
      await goesTo(player, 30);
      await ear.hearsMusic('background_music_game');

      const [extra] = await player.page.evaluate(() => [...vandrel.Game.currentGame!.extra.wordsSet]);
      // The word comes from the level, so its length is not known beforehand: five letters would
      // give nota_0 to nota_4.
      const joined = notes(extra!.length);
      // A string is evaluated in the global scope of the page, where `levels` is found, and is not
      // checked by TypeScript. With 14 cookies in the jar, the next extra word fills it.
      await player.page.evaluate('levels.cookieJar.countOfCookies = 14');
      await ear.hears(
        'an extra word fills the jar',
        [...joined, 'word_extra', 'cookie', 'open_window_effect', 'prize_ready'],
        () => player.joins(extra!),
      );
      const opened = ['close_window_effect', 'open_window_effect', 'reward_window_effect', 'chest_open'];
      // The back key closes the window of the full jar, and the chest follows from that.
      await ear.hears('the jar brings a chest', opened, () => player.pressesBack());
      await ear.waitsFor('coin_4', () => player.taps('Tap to claim'));
      await player.isFree();
      // A repeated extra word is merely known: no cookie is expected for it.
      await ear.hears('the extra word again', [...joined, 'word_known'], () => player.joins(extra!));

      await ear.waitsFor('victory_bonus', () => player.page.evaluate(flickWords));
      await ear.hears(
        'the chest, and the new league',
        [...CLOSED, 'reward_window_effect', ...COINS, 'button_play', 'open_window_effect', 'confetti'],
        () => player.taps('Tap to continue'),
      );
      // Two waits lie around one walk to level 31, because both sounds belong to the same way and
      // neither may be missed while waiting for the other.
      await ear.waitsFor('finish_episode_effect', () => ear.waitsFor('page_next', () => goesTo(player, 31)));
      await ear.hearsMusic('background_music_game');
      await ear.hears('the way back', ['button', 'button_back', 'wheel_hide'], () =>
        player.taps('ExitControlButton'),
      );
      await ear.hearsMusic('background_music_map');
    },
  );
}
