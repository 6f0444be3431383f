import { FadeIn, type Node, ScaleTo, Spawn } from '#engine';

const SECONDS = 0.4;
const SMALL = 0.7;

/** How all that belongs to the board comes in, at the same time. */
export function regularShowUp(node: Node): void {
  const { scaleX, scaleY } = node;
  node.setScale(SMALL * scaleX, SMALL * scaleY);
  node.setCascadeOpacityEnabledRecursively();
  node.setOpacity(0);
  node.runAction(new Spawn(new FadeIn(SECONDS), new ScaleTo(SECONDS, scaleX, scaleY)));
}
