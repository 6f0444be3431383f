import { type Action, easeInOut, MoveTo, type Node, RemoveSelf, Sequence } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { locateMiddle } from '../../core/geometry';
import { createLoop } from '../../media/animations/skeletons';
import { getMovingNode } from '../../media/runningScene';
import type { Spine } from '../../media/Spine';
import { defineStyles } from '../../ui/styles/styles';

/** Units a second. */
const STYLE = defineStyles('FlyHintAnimation', { speed: 3500 });

/** A spark that flies from one node to the middle of another. Whoever takes the action runs it on the spark. */
export function animateHintFly(from: Node, to: Node): { spark: Spine; action: Action } {
  const layer = getMovingNode(to)!;
  const [start, end] = [locateMiddle(from, layer), locateMiddle(to, layer)];
  const spark = createLoop(bundles.game!.jsons.hint_json!, 'idle');
  spark.setPosition(start);
  layer.addChild(spark);
  const seconds = Math.hypot(end.x - start.x, end.y - start.y) / STYLE.speed;
  return { spark, action: new Sequence(new MoveTo(seconds, end).easing(easeInOut(2)), new RemoveSelf()) };
}
