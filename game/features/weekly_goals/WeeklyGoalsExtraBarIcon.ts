/** How the goals would stand on the extra bar, which only other kinds of game have. */
export const WeeklyGoalsExtraBarIcon = {
  type: 'prefab',
  bundle: 'weekly_goals_icon',
  weight: 100004,
} as const;
