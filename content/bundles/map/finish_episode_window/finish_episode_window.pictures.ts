/*
 * Draws the beach and the group that stands on it as separate pictures, so that the skeleton can
 * move the prize over a still background.
 */
import { at, picture } from '../../../kit/draw';
import { thing } from '../../../kit/drawing';
import { hero } from '../../../kit/hero';
import { LIGHTS } from '../../../kit/scene';
import { spark } from '../../../kit/sparkles';
import { halfStage } from '../../../kit/stage';
import { goldStar } from '../../../kit/star';
import { STAGE } from './measures';

/**
 * Later shapes cover earlier ones: the stars stay behind, and the trophy stands in front of the
 * hero.
 */
const cheering = [
  at({ x: -172, y: -36, turn: -18, scale: 0.66 }, goldStar()),
  at({ x: 84, y: -104, turn: 10, scale: 0.52 }, goldStar()),
  at({ x: 172, y: -52, turn: 20, scale: 0.78 }, goldStar()),
  at({ x: -50, y: 146, scale: 0.67 }, hero('happy')),
  at({ x: 104, y: 72 }, thing('trophy', 156)),
].join('');

export default {
  beach_png: halfStage({ ...STAGE, light: LIGHTS.golden, sun: 20, shore: -70, shadow: [-146, 190] }),
  episode_prize_png: picture(440, 340, cheering, { x: -220, y: -186, width: 440, height: 340 }),
  spark_png: spark(44),
};
