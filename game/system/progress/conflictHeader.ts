import type { Snapshot } from '#connector';
import { readAs, shape } from '../../core/shapes';
import { humanReadableNumber } from '../../core/texts';

/** What the player is shown of one copy of the progress. */
export interface ConflictHeader {
  level: number;
  visited?: number;
  exp?: number;
  hard?: number;
  soft?: number;
  wands?: number;
}

const COMPARED = ['level', 'exp', 'hard', 'soft', 'wands'] as const;
export type Compared = (typeof COMPARED)[number];

const USER = shape.record({
  episode: shape.count(0),
  level: shape.count(0),
  progress: shape.count(0),
  visited: shape.amount(),
  gold: shape.count(),
});

export function getHeader(snapshot?: Snapshot): ConflictHeader {
  const { episode, level, progress, visited, gold } = readAs(USER, snapshot?.users);
  const header: ConflictHeader = { level: humanReadableNumber(episode, level) + progress };
  if (visited !== undefined) header.visited = visited;
  if (gold !== undefined) header.hard = gold;
  return header;
}

/** In what the first is ahead of the second. */
export function getBetters(first: ConflictHeader, second: ConflictHeader): Compared[] {
  return COMPARED.filter((name) => (first[name] ?? 0) > (second[name] ?? 0));
}
