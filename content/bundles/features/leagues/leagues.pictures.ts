import { LEAGUE_COLOURS, leagueBadge } from '../../../kit/leagues';
import { rays, spark } from '../../../kit/sparkles';

export default {
  rays_png: rays(256, '#FFD35C'),
  spark_png: spark(48),
  ...Object.fromEntries(
    LEAGUE_COLOURS.map((_, league) => [`league_badge_${league}`, leagueBadge(league, 240)]),
  ),
};
