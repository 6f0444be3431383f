import { Node, Scene } from '#engine';
import { throwAsync } from '../../core/errors';
import { getRunningScene } from '../../media/runningScene';
import type { PointerHandler } from './PointerHandler';

/** Counts for less than any before it: not running, not lifted, outside the running scene. */
const STOPPED = 4;
const ORDINARY = 2;
const OUTSIDE = 1;

interface Entry {
  handler: PointerHandler;
  /** The nodes from the root down to the target. */
  path: readonly Node[];
  rank: number;
}

/** Handlers as the finger meets them: what is drawn on top first, a child before its parent. */
export function sortHandlers(handlers: Iterable<PointerHandler>): PointerHandler[] {
  const scene = getRunningScene();
  const paths = new Map<Node, readonly Node[]>();
  const entries: Entry[] = [];
  for (const handler of handlers) {
    const path = getNodePath(handler.target, paths);
    const isOutside = path[0] !== scene;
    const isRunning = handler.target.running;
    if (isRunning && isOutside && scene) reportStuckHandler(handler);
    const isLifted = path.some((node) => node._globalZOrder);
    const rank = (isRunning ? 0 : STOPPED) + (isLifted ? 0 : ORDINARY) + (isOutside ? OUTSIDE : 0);
    entries.push({ handler, path, rank });
  }
  // Of several handlers on one node the newest comes first, since sorting keeps the order of equals.
  return entries
    .reverse()
    .sort(compareEntries)
    .map(({ handler }) => handler);
}

function getNodePath(node: Node, paths: Map<Node, readonly Node[]>): readonly Node[] {
  let path = paths.get(node);
  if (!path) {
    path = node.parent ? [...getNodePath(node.parent, paths), node] : [node];
    paths.set(node, path);
  }
  return path;
}

function compareEntries(a: Entry, b: Entry): number {
  if (a.rank !== b.rank) return a.rank - b.rank;
  if (a.rank >= STOPPED || a.path[0] !== b.path[0]) return 0;
  let fork = 1;
  while (fork < a.path.length && a.path[fork] === b.path[fork]) fork++;
  const one = a.path[fork];
  const other = b.path[fork];
  if (one && other) return Node.CHILDREN_ORDER_FN(other, one);
  return one ? -1 : other ? 1 : 0;
}

const LONGEST_REPORT = 40;

/** A node that still runs though its scene is gone was removed the wrong way, and goes on costing time. */
function reportStuckHandler(handler: PointerHandler): void {
  if (handler._reportedStuck) return;
  handler._reportedStuck = true;
  const descriptions: string[] = [];
  for (let node: Node | null = handler.target; node; node = node.parent) {
    if (descriptions.length === LONGEST_REPORT) break;
    descriptions.push(describe(node));
  }
  throwAsync(
    `node not properly removed from scene | leaf: ${descriptions.join(' < ')} | created: ${handler._creationStack}`,
  );
}

function describe(node: Node): string {
  const scene = getRunningScene();
  const isScene = node instanceof Scene;
  const { name } = node.constructor;
  const { movingNode } = node as Node & { movingNode?: Node };
  const flags = [
    node === scene && 'RUNNING_SCENE',
    isScene && node !== scene && 'DETACHED_SCENE',
    node === (scene as typeof node & { movingNode?: Node })?.movingNode && 'MOVING_NODE',
    movingNode && movingNode !== node && 'HAS_MOVING_NODE',
    !node.parent && 'ROOT',
  ].filter(Boolean);
  const type = isScene ? 'Scene' : name.length > 4 ? name : 'Node';
  const state = `(z=${node.zIndex},ch=${node.children.length},${node.running ? 'running' : 'exited'})`;
  return type + state + (flags.length ? `<${flags.join(',')}>` : '');
}
