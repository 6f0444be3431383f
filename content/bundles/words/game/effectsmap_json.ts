import { effectMap } from '../../../sounds/effectMap';

/** One note for each joined letter, with a tick under the finger. */
const notes = Object.fromEntries(
  Array.from({ length: 10 }, (_, i) => [
    `board.nota.${i}`,
    [{ sound: `nota_${i}`, throttle: 0 }, { haptic: 10 }],
  ]),
);

export default effectMap('game', {
  ...notes,
  'board.show': 'board_show',
  'board.letter': 'board_letter',
  'board.letters': ['board_letters', 20],
  'board.word.extra': ['word_extra', 15],
  'board.word.already_found': 'word_known',
  'tile3.wrong': ['word_wrong', { haptic: { pattern: [15, 60, 15] } }],
  'board.word.last': 'word_last',
  'board.shuffle': 'board_shuffle',
  'flying_ad.show': 'flying_visitor',
  'flying_ad.fly': 'flying_visitor',
  'board.hint.letter': 'hint_letter',
  'board.keypad.hide': 'wheel_hide',
  // Each letter of the word says that it has landed.
  'board.cookiejar.collect': { sound: 'cookie', throttle: 600 },
});
