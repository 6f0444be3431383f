import { Node, type Point } from '#engine';
import { WideMode } from '../../media/WideMode';
import { forMode } from '../../ui/layout/forMode';
import { defineStyles } from '../../ui/styles/styles';
import { vandrel } from '../../vandrel';

export const STYLE = defineStyles('GuideWindow', {
  /** The picture's box and the line's, each by its middle above that of the card. */
  stages: { width: 400, height: 440, y: 84, description: { width: 400, height: 156, y: -205 } },
  /** Between a stage and an arrow. */
  defaultMargin: [24, 20, 20],
  arrowWidth: 130,
  contentPadding: { top: 60 },
  padding: [{ top: 40, bottom: 30 }, { bottom: 30 }, { x: 60, y: 30 }],
});

/** Upright, a stage reaches this far beside the one before it, as a share of its height. */
const ZIGZAG_STEP = 0.53;

/**
 * Lays three stages and two arrows out: in a row on a wide screen, two and one on a
 * square one, in a zigzag upright.
 */
export function arrangeGuide(stages: readonly Node[], arrows: readonly Node[]): Node {
  const { width, height } = stages[0]!;
  const margin = forMode(STYLE.defaultMargin);
  const step = width + STYLE.arrowWidth + 2 * margin;
  const at = (x: number, y: number): Point => ({ x, y });
  // The middles of the stages, and of the arrows.
  let places = [at(0, 0), at(step, 0), at(2 * step, 0), at(step / 2, 0), at(1.5 * step, 0)];
  if (vandrel.resolution.mode === WideMode.SQUARE) {
    const down = -height - margin;
    places = [
      at(0, 0),
      at(step, 0),
      at(step / 2, down),
      at(step / 2, 0),
      at(step + margin + STYLE.arrowWidth / 2, down + height / 3),
    ];
  } else if (vandrel.resolution.mode === WideMode.VERTICAL) {
    const right = width + margin;
    const down = -height * ZIGZAG_STEP;
    const beside = right - width / 4;
    places = [
      at(0, 0),
      at(right, down),
      at(0, 2 * down),
      at(beside, height / 8),
      at(beside, 2 * down - height / 8),
    ];
  }
  const content = new Node();
  content.setAnchorPoint(0.5, 0.5);
  [...stages, ...arrows].forEach((node, index) => {
    const { x, y } = places[index]!;
    node.setPosition(x, y);
    content.addChild(node);
  });
  return content;
}
