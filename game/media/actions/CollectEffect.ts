import { CallFunc, easeInOut, easeOut, type Node, ScaleTo, Sequence } from '#engine';
import { vandrel } from '../../vandrel';

const HALF_SECONDS = 0.15;

/** A counter's short swell when something lands on it. It may run on any node. */
export class CollectEffect extends CallFunc {
  constructor(node: Node, factor = 1.1) {
    const { x, y } = vandrel.BaseScale(node);
    super(() => {
      if (!node.running) return;
      node.runAction(
        new Sequence(
          new ScaleTo(HALF_SECONDS, x * factor, y * factor).easing(easeOut(2)),
          new ScaleTo(HALF_SECONDS, x, y).easing(easeInOut(2)),
        ),
      );
    });
  }
}
