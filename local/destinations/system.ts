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
} satisfies Record<string, Destination>;
