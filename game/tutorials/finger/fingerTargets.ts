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

export function findInSpaceOf(space: Node, { node, position }: TargetRecord): Point {
  return space.convertToNodeSpace(node.convertToWorldSpace(position));
}
