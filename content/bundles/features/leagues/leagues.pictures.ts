/*
 * Draws the beach, wreath, bow and spark for the league prizes, and a badge for each league. The
 * beach takes its size from `STAGE`, as the skeletons do, so the two stay equal.
 */
import { CANDY } from '../../../kit/colours';
import { at, picture } from '../../../kit/draw';
import { laurel } from '../../../kit/laurel';
import { LEAGUE_COLOURS, leagueBadge } from '../../../kit/leagues';
import { LIGHTS } from '../../../kit/scene';
import { spark } from '../../../kit/sparkles';
import { halfStage } from '../../../kit/stage';
import { loops } from '../../../kit/wovenBox';
import { STAGE } from './badgeOnStage';

/**
 * Badges are numbered from 0 by their place in `LEAGUE_COLOURS`; a new order there changes which
 * badge a name means.
 */
export default {
  beach_png: halfStage({ ...STAGE, light: LIGHTS.noon, sun: 20, shore: -80, shadow: [-134, 120] }),
  wreath_png: picture(170, 276, laurel(122), { x: 3, y: -134, width: 170, height: 276 }),
  bow_png: picture(110, 60, at({ y: 4, scale: 0.8 }, loops(CANDY.red))),
  spark_png: spark(48),
  ...Object.fromEntries(
    LEAGUE_COLOURS.map((_, league) => [`league_badge_${league}`, leagueBadge(league, 226)]),
  ),
};
