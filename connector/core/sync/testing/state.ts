/** The game of the simulation, as its pages and the simulation around them share it. */
export const TABLES = ['users', 'boosters', 'missions', 'settings', 'coins'] as const;
export type TableName = (typeof TABLES)[number];

export interface Position extends Record<string, unknown> {
  episode: number;
  level: number;
  progress: number;
  progressCompare: number;
}

/** Each table names the move that changed it last, so a mixture of two copies gives itself away. */
export interface Stamp {
  last: number;
}

export type State = Record<TableName, Stamp> & { users: Position & Stamp };

export interface Move {
  users: State['users'];
  changed: Exclude<TableName, 'users'>[];
}

/** What the simulation puts into a page. */
export interface World {
  /** False when the store believes that somebody has tampered with it. */
  onStart(checksumMatch?: boolean): void;
  playOn(users: State['users']): Move;
  onPlayed(state: State): void;
  onFlushed(state: State): void;
  onStatus(status: string): void;
  /** The app goes to the background, or comes back. */
  onPlatform(event: string, listener: () => void): void;
  beforeUpdateInfo(): void;
  pickDelay(): number;
  pickPlayInterval(): number;
}

export function compareProgress(a?: Partial<Position>, b?: Partial<Position>): number {
  for (const name of ['episode', 'level', 'progress', 'progressCompare'] as const) {
    const difference = (a?.[name] ?? 0) - (b?.[name] ?? 0);
    if (difference) return difference;
  }
  return 0;
}
