import { picture } from '../../../kit/draw';
import { thing } from '../../../kit/drawing';
import { LIGHTS } from '../../../kit/scene';
import { spark } from '../../../kit/sparkles';
import { halfStage } from '../../../kit/stage';
import { STAGE } from './measures';

/** Without the water that it was drawn with. */
const boat = [
  '<clipPath id="above"><rect x="-90" y="-90" width="180" height="142"/></clipPath>',
  `<g clip-path="url(#above)">${thing('sailboat', 176)}</g>`,
  '<ellipse cy="52" rx="66" ry="6" fill="#F4F1FF" opacity=".8"/>',
].join('');

export default {
  beach_png: halfStage({ ...STAGE, light: LIGHTS.dusk, sun: 0, shore: -92 }),
  boat_png: picture(180, 152, boat, { x: -90, y: -90, width: 180, height: 152 }),
  spark_png: spark(44),
};
