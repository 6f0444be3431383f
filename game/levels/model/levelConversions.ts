import { vandrel } from '../../vandrel';

/** Names that the attribution services know. */
const LEVEL_UP = 'levelup';
const LEVEL_REACH = 'levelreach';
const FIRST_DAYS = 'd3r_level_1';
const FIRST_DAYS_LIMIT = 3;

const REPORTED = new Set([
  1, 2, 3, 4, 5, 6, 7, 8, 10, 13, 15, 20, 22, 25, 30, 35, 40, 45, 50, 60, 70, 80, 90, 100,
]);

/** Ads are paid for by how far the players come that they bring. */
export function reportEpisode(episode: number): void {
  const { conversions } = connector;
  conversions.trackEvent(LEVEL_UP, { nickname: 'd7a_level,d180a_level', level: episode });
  if (REPORTED.has(episode)) {
    const names = ['d180r_level_', 'day180_reach_', 'd7r_level_', 'day7_reach_'];
    const nickname = names.map((name) => name + episode).join(',');
    conversions.trackEvent(LEVEL_REACH + episode, { nickname });
  }
  if (episode === 1 && vandrel.user.getDaysSinceRegistration() <= FIRST_DAYS_LIMIT) {
    conversions.trackEvent(FIRST_DAYS);
  }
}
