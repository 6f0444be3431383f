/*
 * Moves nodes from where they stand to their new places by way of a ring round their common
 * middle, in 1.5 seconds altogether. Each node runs its own sequence, and `onCircled` is called
 * for each between the whirl and the last move.
 */
import { CallFunc, easeIn, easeInOut, easeOut, MoveTo, type Node, type Point, Sequence } from '#engine';
import { MoveInCircle } from '../../media/actions/paths';

export interface ShuffledNode extends Node {
  /** Its new place, in the parent's space. */
  getShuffleFinishPosition(): Point;
}

const PULL_SECONDS = 0.375;
const CIRCLE_SECONDS = 0.75;

/** The letters are drawn towards the middle, whirl round it, and are thrown out to their new places. */
export function animateShuffle<T extends ShuffledNode>(
  nodes: readonly T[],
  onCircled?: (node: T) => void,
): void {
  const center = { x: 0, y: 0 };
  for (const { x, y } of nodes) {
    center.x += x / nodes.length;
    center.y += y / nodes.length;
  }
  const distanceOf = ({ x, y }: Point) => Math.hypot(x - center.x, y - center.y);
  const radius = Math.max(...nodes.map(distanceOf)) / 2;
  for (const node of nodes) {
    // On a wheel of radius 200 the ring's is 100, and each letter is drawn to between 80 and 120
    // from the middle. The 1 avoids dividing by zero for a node exactly there.
    const share = (radius * (0.8 + 0.4 * Math.random())) / (distanceOf(node) || 1);
    const pulled = { x: center.x + (node.x - center.x) * share, y: center.y + (node.y - center.y) * share };
    const end = node.getShuffleFinishPosition();
    node.runAction(
      new Sequence(
        new MoveTo(PULL_SECONDS, pulled).easing(easeIn(3)),
        new MoveInCircle(CIRCLE_SECONDS, center, end).easing(easeOut(1.1)),
        new CallFunc(() => onCircled?.(node)),
        new MoveTo(PULL_SECONDS, end).easing(easeInOut(3)),
      ),
    );
  }
}
