import { beforeEach, expect, test, vi } from 'vitest';
import { pass } from '../../testing/startGame';
import type { TutorialStep } from '../../tutorials';
import { vandrel } from '../../vandrel';
import { STATUSES } from '../statuses';
import { Player } from '../testing/Player';

let player: Player;
beforeEach(() => {
  player = new Player();
  player.opens();
});

/** "tea" drags across the letters, "t e a" taps them one by one; the wheel is "teas". */
function touches(gesture: string): string {
  const { keypad } = player.game;
  const find = (symbol: string) => keypad.letters.find((letter) => letter.symbol === symbol)!;
  for (const press of gesture.split(' ')) {
    const [first, ...others] = [...press].map(find);
    if (!keypad.touchBegan(first)) return 'refused';
    if (others.length) keypad.swipe();
    for (const letter of others) keypad.letterTouched(letter);
    keypad.touchEnded();
  }
  return keypad.combineWord(keypad.indexes);
}

const gestures: [name: string, gesture: string, attempt: string | undefined, path: string][] = [
  ['a drag submits on release', 'tea', 'tea', ''],
  ['going back takes letters back', 'teasaes', 'tes', ''],
  ['a letter cannot come twice', 'teat', 'tea', ''],
  ['taps wait for the button', 't e a', undefined, 'tea'],
  ['a tap on the last letter takes it back', 't e a a', undefined, 'te'],
  ['a tap on another chosen letter does nothing', 't e a t', undefined, 'tea'],
  ['a slip of the finger while tapping adds one letter', 't eas', undefined, 'te'],
  ['the last letter taken back ends the word', 't t', undefined, ''],
];
test.each(gestures)('%s', (_name, gesture, attempt, path) => {
  const onAttempt = vi.spyOn(player.game, 'analyze');
  expect(touches(gesture)).toBe(path);
  expect(onAttempt.mock.lastCall?.[0]).toBe(attempt);
  player.game.keypad.cancel();
  pass(2000);
  expect(vandrel.focusManager.focus).toBe(false);
});

test('nothing is joined while letters fly or the wheel turns', () => {
  touches('tea');
  expect(touches('eat')).toBe('refused');
  pass(2000);
  player.game.keypad.shuffle();
  pass(1400);
  expect(touches('eat')).toBe('refused');
  pass(200);
  expect(touches('e')).toBe('e');
});

const lastMoments: [name: string, begin: () => unknown, isFingerDown?: boolean][] = [
  ['in the middle of a swipe', () => player.game.keypad.touchBegan(player.game.keypad.letters[0]), true],
  ['between two taps', () => touches('t e')],
  ['while a letter is chosen', () => player.game.openLetterBooster!.onPressed(() => {})],
];
test.each(lastMoments)(
  'a level whose time is up %s takes nothing more, and ends',
  (_name, begin, isFingerDown) => {
    const { game } = player;
    const { keypad } = game;
    begin();
    let lift = () => {};
    if (isFingerDown) {
      const action = (next: () => void) => (lift = next);
      vandrel.focusManager.display({ focus: 'dragging', stack: true, action });
    }
    game.win();
    keypad.letterTouched(keypad.letters[2]!);
    expect([keypad.indexes, touches('tea')]).toEqual([[], 'refused']);
    lift();
    pass(2000);
    expect([game.stopped, vandrel.boosters.getAmount(24)]).toEqual([true, 1]);
  },
);

test('the tutorial takes only its own word', () => {
  const step: { word?: string } = { word: 'sea' };
  vandrel.tutorial.isActive = () => true;
  vandrel.tutorial.getCurrentStep = () => step as TutorialStep;
  const { board, keypad } = player.game;
  expect([touches('tea'), touches('se'), board.countDiscoveredWords()]).toEqual(['', '', 0]);
  touches('sea');
  expect([board.countDiscoveredWords(), keypad.indexes]).toEqual([1, []]);

  // A step that is about something else takes none.
  pass(2000);
  step.word = undefined;
  touches('tea');
  expect([board.countDiscoveredWords(), keypad.indexes]).toEqual([1, []]);
});

const verdicts: [name: string, word: string, verdict: number][] = [
  ['a word of the board', 'tea', STATUSES.BOARD],
  ['the same word again', 'east', STATUSES.BOARD_FOUND],
  ['a word without a place on the board', 'seat', STATUSES.EXTRA],
  ['the same one again', 'eat', STATUSES.EXTRA_FOUND],
  ['no word', 'set', STATUSES.WRONG],
  ['shorter than every word of the board', 'as', STATUSES.SHORT],
];
test.each(verdicts)('%s', (_name, word, verdict) => {
  player.joins('east', 'eat');
  expect(player.game.analyze(word)).toBe(verdict);
});

test('every second word in a row is cheered, but not the last one of the board', () => {
  player.isAt(0, 5);
  player.opens();
  const { board } = player.game;
  // Its stages open letters, which may complete a word.
  player.game.scoreBar = undefined;
  vi.spyOn(vandrel.exclamation, 'getCongratulations').mockReturnValue(['bravo']);
  const show = vi.spyOn(vandrel.exclamation, 'show');
  const cheers = [...board.words].map((word) => {
    show.mockClear();
    player.joins(word);
    return show.mock.calls.length;
  });
  expect(cheers.slice(0, 5)).toEqual([0, 1, 0, 1, 0]);
  expect(cheers.at(-1)).toBe(0);
});
