import { Node, type Point } from '#engine';
import { vandrel } from '../../vandrel';

/** A point of a node. A drag selects the points that it passes. */
export interface TargetRecord {
  node: Node;
  position: Point;
  select?(): void;
  unselect?(): void;
}

/** A model that finds its own view, such as a letter of the wheel. */
export interface Locatable {
  selected?: boolean;
  onLocateView(): unknown;
}

export type FingerTarget = TargetRecord | Node | Locatable;

type SelectableView = Node & Pick<TargetRecord, 'select' | 'unselect'>;

const centerOf = (node: Node): TargetRecord => ({
  node,
  position: { x: node.width / 2, y: node.height / 2 },
});

export function toTargetRecord(target: FingerTarget): TargetRecord {
  if (target instanceof Node) return centerOf(target);
  if ('node' in target) return target;
  const view = target.onLocateView?.() as SelectableView | undefined;
  if (!view) {
    if (vandrel.config.debugMode) throw new Error('unknown finger target');
    // It is on no stage, so the finger goes.
    return centerOf(new Node());
  }
  // The hand only lights the view: the model's selection is the player's.
  const unselect = () => {
    if (!target.selected && !view.stopListeners) view.unselect?.();
  };
  return { ...centerOf(view), select: () => view.select?.(), unselect };
}

/** From here on a node is taken for a button with words in its middle. */
const WORDS_RATIO = 2;
const FROM_EDGE = 0.25;

/** The edge of a button from which the hand comes, so that it does not lie on the words. `degrees` is the hand's turn. */
export function besideWords(target: TargetRecord, degrees: number): TargetRecord {
  const { node, position } = target;
  const { width, height } = node;
  const isMiddle = position.x === width / 2 && position.y === height / 2;
  if (!isMiddle || width < WORDS_RATIO * height) return target;
  const inset = FROM_EDGE * height;
  // A hand that is not turned comes from below.
  const radians = (degrees * Math.PI) / 180;
  const x = Math.round(Math.sin(radians)) * (width / 2 - inset);
  const y = x ? 0 : Math.round(Math.cos(radians)) * (height / 2 - inset);
  return { ...target, position: { x: position.x - x, y: position.y - y } };
}

/** Towards the hand, which comes from below unless it is turned. */
export function standBack(target: TargetRecord, degrees: number, gap: number): TargetRecord {
  const radians = (degrees * Math.PI) / 180;
  const { x, y } = target.position;
  return { ...target, position: { x: x - gap * Math.sin(radians), y: y - gap * Math.cos(radians) } };
}

export function findInSpaceOf(space: Node, { node, position }: TargetRecord): Point {
  return space.convertToNodeSpace(node.convertToWorldSpace(position));
}
