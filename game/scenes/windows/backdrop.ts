import { type Node, Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { CENTER } from '../components/alignments';

/** Multiple of the content's size: the outer third of the picture fades out. */
const SPREAD = 1.6;
const LEAST_WIDTH = 1100;
const ZORDER = -10;

/**
 * Deep water behind the content of a window without a frame. Through the shadow alone, the tiles of a board and the
 * numbers of the map can still be read, and mix with the window's own words.
 */
export function addBackdrop(content: Node): Node {
  const backdrop = new Sprite(bundles.windows!.frames.window_backdrop_png);
  const width = Math.max(LEAST_WIDTH, SPREAD * content.width);
  backdrop.setScale(width / backdrop.width, (SPREAD * content.height) / backdrop.height);
  content.addChild(backdrop, ZORDER);
  backdrop.setAlignment(CENTER);
  return backdrop;
}
