import { type Node, type Size, Sprite } from '#engine';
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
  const backdrop = createBackdrop();
  spreadBackdrop(backdrop, content);
  content.addChild(backdrop, ZORDER);
  backdrop.setAlignment(CENTER);
  return backdrop;
}

export const createBackdrop = () => new Sprite(bundles.windows!.frames.window_backdrop_png);

/** For content of that size. */
export function spreadBackdrop(backdrop: Node, { width, height }: Size): void {
  // Another maker's art has no such picture.
  if (!backdrop.width) return;
  backdrop.setScale(
    Math.max(LEAST_WIDTH, SPREAD * width) / backdrop.width,
    (SPREAD * height) / backdrop.height,
  );
}
