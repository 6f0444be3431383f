import { color, DrawNode, type Node } from '#engine';

const NAME = 'debugBorder';
const LINE_WIDTH = 2;

/** Shows where a node ends, for who lays out a screen. */
export function debugBorder(node: Node): void {
  cleanupBorder(node);
  const border = new DrawNode();
  border.name = NAME;
  border.drawRect({ x: 0, y: 0 }, { x: node.width, y: node.height }, null, LINE_WIDTH, color(255, 0, 0));
  node.addChild(border, Number.MAX_SAFE_INTEGER);
}

export function cleanupBorder(node: Node): void {
  node.getChildByName(NAME)?.removeFromParent();
}
