/*
 * Plays the tutorial lessons through a simulated player and checks which word is taught, which
 * force runs and who holds the focus. `begin` makes the player, allows lessons and opens the
 * level, so a lesson may already be running at a test's first check. From there the tests act
 * through the player's gestures or the game's own handlers, and push time forward before they look
 * again. Results are read from the shared `vandrel` object, whose tutorial, forces, focus and
 * boosters change together.
 */
import { describe, expect, test } from 'vitest';
import type { Node } from '#engine';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import { type GameStart, pass, skip } from '../../testing/startGame';
import { Forces } from '../../tutorials';
import { vandrel } from '../../vandrel';
import { allowLessons } from '../testing/lessons';
import { Player } from '../testing/Player';

/**
 * Lessons are allowed before the level opens, so that `opens` already finds them permitted.
 * `start` chooses the level, the coins or stored values; without it the tests run on the first
 * level.
 */
function begin(start?: GameStart): Player {
  const player = new Player(start);
  allowLessons();
  player.opens();
  return player;
}

/** The word that is taught, and the key of what the hero says. */
const lesson = () => [vandrel.tutorial.getCurrentStep()?.word, vandrel.forces.getRunningForce()?.text];
/**
 * Who holds the focus: 'basic' in the lesson of words, 'booster' in that of a booster, `false`
 * when nobody does and the player is left alone.
 */
const holder = () => vandrel.focusManager.focus;

describe('the first level', () => {
  test('teaches its last words first, speaks once, takes no other word, and is won at the end', () => {
    const player = begin();
    // The lesson runs from the board's last word to its first. The spread makes a copy, because
    // `reverse` would turn the board's own array round.
    const [last, middle, first] = [...player.game.board.words].reverse() as [string, string, string];
    expect(lesson()).toEqual([last, 'Keypad.force']);
    // Neither a whole word out of its turn nor the first two letters of the right one may count,
    // so the number of discovered words stays 0.
    player.joins(first, last.slice(0, 2));
    expect(player.game.board.countDiscoveredWords()).toBe(0);
    player.joins(last);
    expect(lesson()).toEqual([middle, '']);
    player.joins(middle, first);
    player.solves();
    expect(player.place).toBe('0.1.0');
  });

  // After the name come the number of words joined before the restart, the index in the reversed
  // list of the word taught afterwards, and the text key. With one word found, the lesson goes on
  // at index 1 with an empty text.
  const restarts: [name: string, found: number, taughtAfter?: number, text?: string][] = [
    ['before a word begins anew', 0, 0, 'Keypad.force'],
    ['after one word goes on in silence', 1, 1, ''],
    ['after two words leaves the player alone', 2],
  ];
  test.each(restarts)('a restart %s', (_, found, taughtAfter, text) => {
    const player = begin();
    const words = [...player.game.board.words].reverse();
    player.joins(...words.slice(0, found));
    pass(2000);
    player.restarts();
    player.opens();
    // With no step and no running force `lesson()` gives undefined twice, which matches the row
    // that leaves both values out.
    expect(lesson()).toEqual([taughtAfter === undefined ? undefined : words[taughtAfter], text]);
    expect(holder()).toBe(taughtAfter === undefined ? false : 'basic');
  });

  test('passes over a word whose cells have all opened by themselves', () => {
    const player = begin();
    const { board } = player.game;
    const [last, middle, first] = [...board.words].reverse() as [string, string, string];
    player.swipes(last);
    // Hints open the middle word's cells without its being joined, so that word has nothing left
    // to teach when the next step is chosen.
    for (const [row, column] of board.listWordIndexes(middle)) board.addHint(row, column);
    pass(5000);
    expect(lesson()[0]).toBe(first);
  });

  test('gives the wheel back when a window has lain above the change of steps', () => {
    const player = begin();
    const { focusManager, forces } = vandrel;
    const [last, middle] = [...player.game.board.words].reverse() as [string, string];
    player.swipes(last);
    // The window takes the focus before the step changes and frees it afterwards, so the new step
    // begins while another holder is on top.
    focusManager.grabFocus('window');
    pass(4000);
    focusManager.freeFocus('window');
    expect(lesson()).toEqual([middle, '']);
    // The right word alone would not prove much: the force's element must also get its touches
    // back.
    expect(focusManager.checkEventNode(forces.getRunningForce()!.element!)).toBe(true);
  });

  test('resumes a snapshot whose step is past the words that are left', () => {
    const player = begin();
    const [last, middle, first] = [...player.game.board.words].reverse() as [string, string, string];
    player.joins(last, middle);
    // Taken after two words, the snapshot holds just the tutorial's state. The lesson must settle
    // on `first`, the word not joined yet, and stay silent.
    vandrel.loadedSnapshot = { tutorial: vandrel.tutorial.getInfo() };
    player.opens();
    expect(lesson()).toEqual([first, '']);
  });

  test('tells the metrics where the player stayed away, and where they gave up', () => {
    const { app } = begin();
    // `stop` comes with no resume in between, yet the pause is expected to be closed first, with
    // its length in seconds: 7000 ms gives 7.
    vandrel.tutorial.onPause();
    skip(7000);
    vandrel.tutorial.stop();
    expect(app.events.filter(([name]) => name.startsWith('tutorial_'))).toMatchObject([
      ['tutorial_basic_0', undefined],
      ['tutorial_step_hide', { itemId: 'basic_0' }],
      ['tutorial_step_resume', { value: 7 }],
      ['tutorial_step_quit', { details: { reason: 'other', window: '' } }],
    ]);
    expect([holder(), vandrel.forces.isShown(Forces.KEYPAD)]).toEqual([false, false]);
  });
});

describe('the lesson of a booster', () => {
  const press = (player: Player, name: 'hintBooster' | 'openLetterBooster') => {
    player.game[name]!.onPressed(EMPTY_FUNCTION);
    pass(1000);
  };
  const countClosed = ({ game }: Player) => game.board.listEmptyPositions().length;

  test('gives the first hint for nothing, and does not come again', () => {
    const player = begin({ level: 2 });
    // Both are noted before the press. Afterwards one cell fewer is closed while the stored amount
    // is the same, which is what makes the hint free.
    const [closed, held] = [countClosed(player), vandrel.boosters.getAmount(3)];
    expect(lesson()[1]).toBe('hintTutorialMessage');
    press(player, 'hintBooster');
    pass(2000);
    expect([countClosed(player), vandrel.boosters.getAmount(3), holder()]).toEqual([closed - 1, held, false]);
    player.restarts();
    expect([player.opens().hintBooster!.isFreePrice, holder()]).toEqual([false, false]);
  });

  test('leads from the magnifier to a letter, for nothing', () => {
    const player = begin({ level: 3, coins: 1000 });
    const closed = countClosed(player);
    press(player, 'openLetterBooster');
    expect(lesson()[1]).toBe('OpenLetter.force2');
    // The touched letter may stand in several cells, so the check asks for fewer closed cells, not
    // for exactly one fewer.
    player.game.keypad.touchBegan(player.game.keypad.letters[0]);
    pass(4000);
    expect(countClosed(player)).toBeLessThan(closed);
    expect([holder(), vandrel.forces.isRunningForce()]).toEqual([false, false]);
    expect(vandrel.user.gold).toBeGreaterThanOrEqual(1000);
  });

  test('a restart in the choice of a letter leaves a free level, and costs nothing', () => {
    // One booster 24 is in store, so a charge for the broken choice would show as 0.
    const player = begin({ level: 3, stored: { quillery_boosters_counter: { 3: 1, 24: 1 } } });
    press(player, 'openLetterBooster');
    pass(2000);
    player.restarts();
    player.opens();
    expect([holder(), vandrel.boosters.getAmount(24)]).toEqual([false, 1]);
  });

  test('a snapshot of the choice of a letter opens a free level', () => {
    const player = begin({ level: 3 });
    press(player, 'openLetterBooster');
    // Saved halfway through the choice, the state must not bring back a lesson that holds the
    // focus.
    vandrel.loadedSnapshot = { tutorial: vandrel.tutorial.getInfo() };
    player.opens();
    expect(holder()).toBe(false);
  });

  // Looks up the running force when called, so it hides the wheel on level 1 and the button on
  // level 2.
  const hideTarget = () => vandrel.forces.getRunningForce()!.element!.setVisible(false);
  const mishaps: [name: string, level: number, happen: (player: Player) => void][] = [
    ['the wheel is hidden', 1, hideTarget],
    ['the button is hidden', 2, hideTarget],
    ['the button is gone', 2, ({ game }) => (game.hintBooster!.onGetView() as Node).removeFromParent()],
    ['somebody else closes its force', 2, () => vandrel.forces.closeRunningForce()],
    ['it is skipped', 3, () => vandrel.tutorial.skip()],
    [
      'it is stopped in the choice of a letter',
      3,
      (player) => {
        press(player, 'openLetterBooster');
        vandrel.tutorial.stop();
      },
    ],
  ];
  test.each(mishaps)('a lesson frees the screen when %s', (_, level, happen) => {
    const player = begin({ level });
    happen(player);
    pass(7000);
    // A booster left free by a broken lesson would go on helping for nothing, so the price is
    // checked beside the focus and the force.
    const isFree = vandrel.boosters.listBoosters().some((booster) => booster.isFreePrice);
    expect([holder(), vandrel.forces.isRunningForce(), isFree]).toEqual([false, false, false]);
  });

  test('a lesson whose screen is taken away ends, and comes again', () => {
    const player = begin({ level: 2 });
    // Kept from before `opens`, since the reopened level starts a force of its own and the old one
    // must have stopped.
    const before = vandrel.forces.getRunningForce();
    player.opens();
    expect(before?.running).toBe(false);
    expect([holder(), lesson()[1]]).toEqual(['booster', 'hintTutorialMessage']);
  });
});
