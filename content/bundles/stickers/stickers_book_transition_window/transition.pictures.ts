/*
 * Sets the album, doubled in size and slightly tilted, on a still stage in morning light.
 */
import { at } from '../../../kit/draw';
import { LIGHTS } from '../../../kit/scene';
import { stillStage } from '../../../kit/stage';
import { album } from '../../../kit/stickers';

export default {
  album_png: stillStage(
    { width: 548, height: 280, light: LIGHTS.morning, sun: 16, shore: -56, shadow: [-104, 120] },
    at({ y: 4, scale: 2, turn: -5 }, album()),
  ),
};
