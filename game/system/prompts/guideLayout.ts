import { Node, type Point } from '#engine';
import { WideMode } from '../../media/WideMode';
import { defineStyles } from '../../ui/styles/styles';
import { vandrel } from '../../vandrel';
import { forLayout } from '../parts';

export const STYLE = defineStyles('GuideWindow', {
  stages: { width: 400, height: 520, margin: [20, 50, 50], description: { width: 400, height: 156 } },
  /** Between a stage and an arrow. */
  defaultMargin: [60, 80, 120],
  arrowWidth: 130,
  contentPadding: { top: 60 },
  padding: [{ top: 80 }, {}, { x: 60, y: 60 }],
});

/** Upright, a stage reaches this far beside the one before it, as a share of its height. */
const ZIGZAG_STEP = 0.7;

/**
 * Lays three stages, each with its picture on top, and two arrows out: in a row on a wide screen, two and one on a
 * square one, in a zigzag upright.
 */
export function arrangeGuide(stages: readonly Node[], arrows: readonly Node[]): Node {
  const { width } = STYLE.stages;
  const margin = forLayout(STYLE.defaultMargin);
  const height = Math.max(...stages.map((stage) => stage.height));
  const step = width + STYLE.arrowWidth + 2 * margin;
  const at = (x: number, y: number): Point => ({ x, y });
  // The middles of the pictures, and of the arrows.
  let places = [at(0, 0), at(step, 0), at(2 * step, 0), at(step / 2, 0), at(1.5 * step, 0)];
  if (vandrel.resolution.mode === WideMode.SQUARE) {
    const down = -height - margin;
    places = [at(0, 0), at(step, 0), at(step / 2, down), at(step / 2, 0), at(step, down + width / 3)];
  } else if (vandrel.resolution.mode === WideMode.VERTICAL) {
    const right = width + margin / 2;
    const down = -height * ZIGZAG_STEP;
    const beside = right - width / 6;
    places = [
      at(0, 0),
      at(right, down),
      at(0, 2 * down),
      at(beside, -width / 4),
      at(beside, 2 * down - width / 10),
    ];
  }
  const content = new Node();
  content.setAnchorPoint(0.5, 0.5);
  [...stages, ...arrows].forEach((node, index) => {
    const { x, y } = places[index]!;
    const belowPicture = index < stages.length ? (node.height - STYLE.stages.height) / 2 : 0;
    node.setPosition(x, y - belowPicture);
    content.addChild(node);
  });
  return content;
}
