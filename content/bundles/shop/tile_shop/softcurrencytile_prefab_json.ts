/*
 * Describes a narrow card with an amount under its picture and a spark beside it for products that
 * have an animation.
 */
import { amount, frame, tile } from './tileParts';

const source = 'SoftCurrencyTilePropertySource';

const sparkle = {
  type: 'sprite',
  name: 'iconSparkle',
  if: `#${source}.hasIconSparkle`,
  src: frame('spark_png'),
  position: { x: 230, y: 250 },
};

export default tile({
  source,
  controller: 'SoftCurrencyTileController',
  card: 'tile_bg_png',
  parts: [sparkle, amount(source)],
});
