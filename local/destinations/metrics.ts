import type { Destination } from '../Setup';

const firstStart = {
  hint: 'See what arrives under Metrics, Attribution and Analytics',
  level: 1,
  // Only the run that makes the player's record reports an install.
  isFirstStart: true,
};

export const metrics = {
  'metrics-paid': { ...firstStart, title: 'A new player from an ad', choices: { 'adjust.origin': 'an ad' } },
  'metrics-arrival': {
    ...firstStart,
    title: 'A new player from another game',
    choices: { 'adjust.origin': 'another game' },
  },
} satisfies Record<string, Destination>;
