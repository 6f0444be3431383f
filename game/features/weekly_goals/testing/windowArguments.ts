import { vandrel } from '#game';
import type { WindowArguments } from '../../../scenes/testing/windowTable';

export const WINDOW_ARGUMENTS: WindowArguments = {
  WeeklyGoalsWindow: {
    /** The player is below the level of the goals. */
    prepare() {
      const goals = vandrel.weeklyGoals!;
      const day = [3, 4, 6, 7, 8].map((type) => [type, 10, 0]);
      goals.load({ goals: Array(7).fill(day).flat(), progress: { 3: 10, 4: 6 }, week: 0, points: 85 });
    },
  },
};
