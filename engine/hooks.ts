import type { AlignmentRule } from './scene/alignment';
import type { Node } from './scene/Node';

export interface BundleEntry {
  /** For pictures that are packed into the atlases of other bundles: the names of those. */
  injectTo?: readonly string[];
  isLoaded(): boolean;
}

/** The caller goes on, and the error reaches the page's error event. */
export function throwLater(error: unknown): void {
  const raised = typeof error === 'string' ? new Error(error) : error;
  setTimeout(() => {
    throw raised;
  });
}

/**
 * What the engine asks of, and tells, whoever stands above it. The members are replaced at start-up; these
 * defaults let the engine run alone.
 */
export const hooks = {
  reportError: throwLater,
  debugMode: (): boolean => false,
  /** Before a scene is built: what its views ask for must be current. */
  beforeScene(): void {},
  childAdded(_parent: Node, _child: Node): void {},
  orderChanged(_node: Node): void {},
  sizeChanged(_node: Node): void {},
  entered(_node: Node): void {},
  left(_node: Node): void {},
  cleaned(_node: Node): void {},
  /** Picks from lists that hold one value per layout mode. */
  layoutMode: (): number => 0,
  /** The node in whose space scene boxes are given. */
  isSceneRoot: (node: Node): boolean => node.ignoreAnchorForPosition,
  /** Applies a rule now and whenever the parent or the layout changes. Alone, the engine applies it once. */
  align(node: Node, rule: AlignmentRule): void {
    const place = node.positionFromAlignment(rule);
    if (typeof place.x === 'number' && typeof place.y === 'number') node.setPosition(place.x, place.y);
  },
  alignAgain(_node: Node): void {},
  /** The catalogue's entry for a bundle of pictures; nothing for an unknown name. */
  findBundle: (_name: string): BundleEntry | undefined => undefined,
  /** The layer of what flies across the scene above everything else. */
  movingNode: (_node: Node): Node | null => null,
  /** An object has come out of its pool. */
  reused(_object: object): void {},
  frameError(error: unknown): void {
    console.error(error);
  },
  /** What to add to reports of graphics errors, such as the device's facts. */
  graphicsInfo: (): string | undefined => undefined,
  graphicsError(message: string): void {
    hooks.reportError(new Error(message));
  },
  frameLoopBroken(): void {},
  contextLost(): void {},
};

export type Hooks = typeof hooks;

/** For call-backs of others: one that fails is reported and keeps nobody else from being called. */
export function attempt(step: () => void): void {
  try {
    step();
  } catch (error) {
    hooks.reportError(error);
  }
}
