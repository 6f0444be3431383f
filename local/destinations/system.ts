import type { Destination } from '../Setup';

export const system = {
  settings: { title: 'Settings', hint: 'Tap the menu button; the back key asks before it leaves', level: 8 },
  rate: { title: 'Asked for a rating', hint: 'Win the level', level: 18 },
  'no-storage': {
    title: 'The phone refuses to store',
    level: 8,
    arrive() {
      vandrel.dataLoader.localStorage.supported = false;
      vandrel.focusManager.displayWhenFreeFocus({ focus: 'noStorage' });
    },
  },
  'no-connection': {
    title: 'A window that cannot load',
    hint: 'Try again',
    level: 8,
    arrive() {
      const { focusManager, ErrorHandler } = vandrel;
      const action = (next: () => void) =>
        ErrorHandler.showRestartWindow({ errors: [{ status: 0 }], onRetry: next });
      focusManager.displayWhenFreeFocus({ focus: 'sample', action });
    },
  },
  'delete-account': {
    title: 'Deleting the account',
    hint: 'Settings, "i", "Delete account". In this debug build it is due after five minutes',
    level: 8,
    choices: { 'configuration.debug': 'on' },
  },
  'debug-modes': {
    title: 'Modes of a debug build',
    hint: 'Play: the wheel has no buttons, frames show what keeps its place free, and Penna is a silhouette',
    level: 8,
    choices: { 'configuration.debug': 'on' },
    stored: () => ({
      quillery_game_modes: { showAvoidRects: true, showPersonSilhouette: true, hideKeypadControls: true },
    }),
  },
  'reported-error': {
    title: 'An error in a debug build',
    hint: 'Tap the notice',
    level: 8,
    choices: { 'configuration.debug': 'on' },
    arrive() {
      setTimeout(() => {
        throw new Error('A sample of an error');
      });
    },
  },
} satisfies Record<string, Destination>;
