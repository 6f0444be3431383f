import type { Destination } from '../Setup';

export const support = {
  chat: {
    title: 'Support chat',
    hint: 'Menu, then support. Answer under "Support chat"',
    level: 6,
    coins: 100,
  },
  'more-games': { title: 'More games', hint: 'Menu, then "More games"', level: 6 },
} satisfies Record<string, Destination>;
