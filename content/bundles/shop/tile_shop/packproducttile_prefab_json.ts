/*
 * Describes a wide card for packs, with title and rewards beside the picture.
 */
import { rewards, tile, title } from './tileParts';

const source = 'PackProductTilePropertySource';

export default tile({
  source,
  controller: 'ProductTileController',
  card: 'wide_tile_bg_png',
  isWide: true,
  parts: [title(source), rewards(source)],
});
