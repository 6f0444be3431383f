import { test } from 'vitest';
import { COLORS } from '../ui/styles/colors';
import { FONTS } from '../ui/styles/fonts';
import { vandrel } from '../vandrel';

// The compiler runs this test: an expected error that stays away fails the check of types.
test('a misspelt key does not compile', () => {
  void (() => [
    // @ts-expect-error An absent rule would mean "open".
    vandrel.user.checkAvailable(vandrel.config.availables.HINT_BOSTER),
    // @ts-expect-error
    vandrel.skins.getSlot('windwBg'),
    // @ts-expect-error The slot decides the type of its answer.
    vandrel.skins.getSlot<number>('windowBg'),
    // @ts-expect-error
    vandrel.flags.get('nologn'),
    // @ts-expect-error
    vandrel.flags.set('nologin', 'yes'),
    // @ts-expect-error
    vandrel.focusManager.showControlsWhileFocused('MenuBarGoldItm'),
    // @ts-expect-error
    FONTS.WINDOW_TXT,
    // @ts-expect-error
    COLORS.WHTE,
    // @ts-expect-error An index may find nothing.
    vandrel.config.languages[0].length,
  ]);
});
