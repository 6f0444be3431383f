import { EventEmitter } from '../../core/EventEmitter';
import { unique } from '../../core/lists';
import { PseudoRandom } from '../../core/PseudoRandom';
import type { Cell, LevelEntry } from '../../levels/model/LevelEntry';
import { STATUSES } from '../statuses';
import type { BoardEvents } from './BoardEvents';
import { placeWord } from './placeWord';

export interface Position {
  row: number;
  column: number;
}

type HintType = 0 | 1;
type GridType = 'crossword' | 'perline';

/** A cell by its row and column, given one after the other or as a pair. */
type Place = Cell | [cell: Cell];

const cellOf = (place: Place): Cell => (place.length === 2 ? place : place[0]);

const keyOf = (cell: Cell) => cell.join();

/** Which cells are open and which words are found. It knows the puzzle and nothing of the game around it. */
export class BoardRules extends EventEmitter<BoardEvents> {
  // Codes of `guessedField`.
  static readonly EMPTY = '.';
  static readonly NOT_GUESSED = '_';
  static readonly GOLD = '@';
  static readonly STAR = '*';
  static readonly GUESSED = '1';
  /** Codes of closed cells. Features that hide something in a cell add their own. */
  static readonly unguessedLetters = [BoardRules.NOT_GUESSED, BoardRules.GOLD, BoardRules.STAR];

  static readonly HINT_TYPES = { FIRST: 0, RANDOM: 1 } as const;
  /** One for the whole run: from the first crossword on, no board is opened from its corner. */
  static hintType: HintType = BoardRules.HINT_TYPES.FIRST;

  readonly words: string[];
  readonly wordsSet: Set<string>;
  /** Rows of letters, "." where there is no cell. */
  readonly field: readonly string[];
  /** The same cells, with a code for each. */
  readonly guessedField: string[];
  readonly gridType: GridType;
  /** As saved; words of an older puzzle are kept with them. */
  readonly allFoundWords: readonly string[];
  readonly foundWordsSet: Set<string>;
  /** Cells that no word has opened. */
  readonly hints: Cell[];
  private readonly wordIndexes = new Map<string, Cell[]>();
  /** Only a crossword has to be searched for its words. */
  readonly crosswordFindWordIndexes?: (word: string) => Cell[];

  constructor(
    { words, field }: Pick<LevelEntry, 'words' | 'field'>,
    isWordPerLine: boolean,
    foundWords: readonly string[] = [],
    hints: readonly Cell[] = [],
  ) {
    super();
    this.words = unique(words);
    this.wordsSet = new Set(this.words);
    this.gridType = field && !isWordPerLine ? 'crossword' : 'perline';
    this.field = field && !isWordPerLine ? field : this.words;
    this.guessedField = this.field.map((row) => row.replace(/[^.@*1]/g, BoardRules.NOT_GUESSED));
    this.allFoundWords = foundWords;
    this.foundWordsSet = new Set(foundWords.filter((word) => this.wordsSet.has(word)));
    this.hints = [...hints];
    if (this.gridType === 'perline') return;
    this.crosswordFindWordIndexes = (word) => {
      BoardRules.hintType = BoardRules.HINT_TYPES.RANDOM;
      return placeWord(this.field, word);
    };
  }

  // Words

  contains(word: string): boolean {
    return this.wordsSet.has(word);
  }

  getWordByIndexes(index: number): string | undefined {
    return this.words[index];
  }

  analyze(word: string): typeof STATUSES.BOARD | typeof STATUSES.BOARD_FOUND {
    return this.foundWordsSet.has(word) ? STATUSES.BOARD_FOUND : STATUSES.BOARD;
  }

  countTotalWords(): number {
    return this.words.length;
  }
  countDiscoveredWords(): number {
    return this.foundWordsSet.size;
  }
  getUndiscoveredWords(): string[] {
    return this.words.filter((word) => !this.foundWordsSet.has(word));
  }
  isComplete(): boolean {
    return this.words.every((word) => this.foundWordsSet.has(word));
  }

  /** For the save. */
  getAllFoundWords(): string[] {
    return unique([...this.allFoundWords, ...this.foundWordsSet]);
  }

  /** The cells of a word, by letter; none for a word that has no place. */
  listWordIndexes(word: string): Cell[] {
    let cells = this.wordIndexes.get(word);
    if (!cells) {
      cells = this.findWordIndexes(word);
      this.wordIndexes.set(word, cells);
    }
    return cells;
  }

  private findWordIndexes(word: string): Cell[] {
    if (this.crosswordFindWordIndexes) return this.crosswordFindWordIndexes(word);
    const row = this.words.indexOf(word);
    return row < 0 ? [] : Array.from(word, (_, column): Cell => [row, column]);
  }

  /** Hints and crossing words have opened all of it. */
  findNewlyOpenedWord(): string | undefined {
    return this.getUndiscoveredWords().find((word) => {
      const cells = this.listWordIndexes(word);
      return cells.length > 0 && cells.every((cell) => this.isLetterGuessed(cell));
    });
  }

  // Cells

  getCode(...place: Place): string {
    const [row, column] = cellOf(place);
    return this.guessedField[row]?.[column] ?? BoardRules.EMPTY;
  }

  protected setCode(row: number, column: number, code: string): void {
    const codes = this.guessedField[row]!;
    this.guessedField[row] = codes.slice(0, column) + code + codes.slice(column + 1);
  }

  isLetterGuessed(...place: Place): boolean {
    return this.getCode(...place) === BoardRules.GUESSED;
  }
  isEmptyLetterUnguessed(...place: Place): boolean {
    return this.getCode(...place) === BoardRules.NOT_GUESSED;
  }
  /** The code of a closed cell. */
  isLetterUnguessed(...place: Place): string | undefined {
    const code = this.getCode(...place);
    return BoardRules.unguessedLetters.includes(code) ? code : undefined;
  }

  /** The closed cells, row by row. */
  listEmptyPositions(): Position[] {
    return this.listPositions((row, column) => Boolean(this.isLetterUnguessed(row, column)));
  }
  /** Those in which nothing lies. */
  listEmptyUnguessedPositions(): Position[] {
    return this.listPositions((row, column) => this.isEmptyLetterUnguessed(row, column));
  }
  private listPositions(accept: (row: number, column: number) => boolean): Position[] {
    return this.guessedField.flatMap((codes, row) =>
      Array.from(codes, (_, column) => ({ row, column })).filter(({ column }) => accept(row, column)),
    );
  }

  // Help

  /** The cell that the next hint opens. */
  selectHintPosition(): Position | undefined {
    const closed = this.listEmptyPositions();
    const isRandom = BoardRules.hintType === BoardRules.HINT_TYPES.RANDOM;
    return isRandom ? PseudoRandom.GET().choose(closed) : closed[0];
  }

  /** The closed cells that hold the letter. */
  selectLettersPositions(letter: string): Cell[] {
    const cells = this.words.flatMap((word) =>
      this.listWordIndexes(word).filter(
        (cell, index) => word[index] === letter && this.isLetterUnguessed(cell),
      ),
    );
    return unique(cells, keyOf);
  }

  /** For the save: the open cells that no found word explains. */
  calcHints(): Cell[] {
    const covered = new Set([...this.foundWordsSet].flatMap((word) => this.listWordIndexes(word).map(keyOf)));
    const opened = this.listPositions((row, column) => this.isLetterGuessed(row, column));
    const cells = [...this.hints, ...opened.map(({ row, column }): Cell => [row, column])];
    return unique(
      cells.filter((cell) => !covered.has(keyOf(cell))),
      keyOf,
    );
  }
}
