/** Both from 0. */
export type Cell = readonly [row: number, column: number];

/** One puzzle as an episode pack holds it; all words in lower case. Nobody changes it. */
export interface LevelEntry {
  /** Hidden on the board. */
  words: readonly string[];
  /** More that the wheel spells, without a place on the board. */
  extra?: readonly string[];
  /** The letters of the wheel. */
  base: string;
  /** Rows of the crossword, "." where it has no cell. Without it every word has a row of its own. */
  field?: readonly string[];
  /** Cells with a coin. */
  gold?: readonly Cell[];
  /** Cells that are open from the start. */
  opened?: readonly Cell[];
  tutorial?: string;
  /** A won level leads straight into the next one. */
  skipVictoryWindow?: boolean;
  /** The same for all versions that may continue each other's saves. */
  puzzle_key?: string;
  version?: number;
}
