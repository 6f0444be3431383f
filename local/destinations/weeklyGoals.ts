import { calcWeek } from '../../game/features/weekly_goals/calendar';
import type { Destination } from '../Setup';

export const weeklyGoals = {
  'weekly-goals': { title: 'A new week of goals', level: 21, stored: () => ({ quillery_weekly_goals: {} }) },
  'weekly-goals-claim': {
    title: 'Goals to claim, close to the final prize',
    hint: 'Tap the target in the toolbar',
    level: 21,
    stored: () => ({
      quillery_weekly_goals: {
        week: calcWeek(new Date()),
        goals: Array.from({ length: 7 }, () => [3, 4, 6, 7, 8].map((type) => [type, 5, 0])).flat(),
        progress: { 3: 5, 4: 5, 6: 5, 7: 2 },
        points: 550,
      },
    }),
  },
} satisfies Record<string, Destination>;
