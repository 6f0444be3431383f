/*
 * Draws a phone in a morning scene, with a round red cross over its lower right, as one still
 * picture.
 */
import { CANDY } from '../../../kit/colours';
import { at, fade } from '../../../kit/draw';
import { phone } from '../../../kit/saves';
import { LIGHTS } from '../../../kit/scene';
import { SIGNS } from '../../../kit/signs';
import { stillStage } from '../../../kit/stage';

const { face, lip } = CANDY.red;
/**
 * The discs go from large to small: radii 42, 38 and 35 leave a light rim 4 wide and a red one 3
 * wide.
 */
const refused = `<circle r="42" fill="#FFFDF4"/><circle r="38" fill="${lip}"/><circle r="35" fill="${fade(...face)}"/>`;

export default {
  storage_png: stillStage(
    { width: 520, height: 240, light: LIGHTS.morning, sun: 16, shore: -54, shadow: [-98, 100] },
    at({ y: 6, scale: 1.75 }, phone),
    at({ x: 62, y: 52 }, refused, at({ scale: 0.8 }, SIGNS.cross)),
  ),
};
