/**
 * What has happened since the last frame was drawn. While all are false, the frame loop neither visits nor
 * draws, and the canvas keeps its picture.
 */
export const changes = {
  /** The tree, an order or a texture: the list of render commands is built anew. */
  order: true,
  /** Some node moved. Whether it is one that is drawn, only the transform pass tells. */
  transforms: true,
  /** Something looks different (colour, opacity, texture, uniform): draw the same list again. */
  picture: true,
};

/** For pictures that change without a node being told, such as a video or a uniform set by hand. */
export function requestDraw(): void {
  changes.picture = true;
}
