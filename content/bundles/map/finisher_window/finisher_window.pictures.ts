/*
 * Draws the finisher's scene as one still picture, with stars, hero and trophy already on the
 * beach.
 */
import { at } from '../../../kit/draw';
import { thing } from '../../../kit/drawing';
import { hero } from '../../../kit/hero';
import { LIGHTS } from '../../../kit/scene';
import { stillStage } from '../../../kit/stage';
import { goldStar } from '../../../kit/star';

/**
 * The figures follow the stage's options from back to front, so the trophy is named last.
 */
export default {
  finisher_png: stillStage(
    { width: 548, height: 320, light: LIGHTS.golden, sun: 20, shore: -62, shadow: [-130, 190] },
    at({ x: -178, y: -36, turn: -18, scale: 0.6 }, goldStar()),
    at({ x: 176, y: -48, turn: 20, scale: 0.7 }, goldStar()),
    at({ x: -52, y: 128, scale: 0.58 }, hero('happy')),
    at({ x: 92, y: 60 }, thing('trophy', 142)),
  ),
};
