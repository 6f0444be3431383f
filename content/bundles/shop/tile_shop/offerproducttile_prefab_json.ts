/*
 * Describes a wide card with a title and rewards beside its picture.
 */
import { rewards, tile, title } from './tileParts';

const source = 'OfferProductTilePropertySource';

export default tile({
  source,
  controller: 'OfferProductTileController',
  card: 'offer_tile_bg_png',
  isWide: true,
  parts: [title(source), rewards(source)],
});
