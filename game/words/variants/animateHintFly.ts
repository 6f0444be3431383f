import { type Action, easeInOut, MoveTo, type Node, RemoveSelf, Sequence } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { getMovingNode } from '../../media/runningScene';
import { Spine } from '../../media/Spine';
import { defineStyles } from '../../ui/styles/styles';

/** Units a second. */
const STYLE = defineStyles('FlyHintAnimation', { speed: 3500 });

/** A spark that flies from one node to the middle of another. Whoever takes the action runs it on the spark. */
export function animateHintFly(from: Node, to: Node): { spark: Spine; action: Action } {
  const layer = getMovingNode(to)!;
  const [start, end] = [from, to].map((node) =>
    layer.convertToNodeSpace(node.convertToWorldSpace({ x: node.width / 2, y: node.height / 2 })),
  ) as [{ x: number; y: number }, { x: number; y: number }];
  const spark = new Spine(bundles.game!.jsons.hint_json!);
  spark.setAnimation(0, 'idle', true);
  spark.setPosition(start);
  layer.addChild(spark);
  const seconds = Math.hypot(end.x - start.x, end.y - start.y) / STYLE.speed;
  return { spark, action: new Sequence(new MoveTo(seconds, end).easing(easeInOut(2)), new RemoveSelf()) };
}
