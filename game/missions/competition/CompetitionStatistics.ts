import { readAs, shape } from '../../core/shapes';
import { TYPES } from '../../player/store/storageKeys';
import { registerSyncTable, storeTable } from '../../player/sync/SyncAdapters';
import { vandrel } from '../../vandrel';
import type { WordGame } from '../../words/WordGame';

declare module '../../player/sync/SyncAdapters' {
  interface SyncTables {
    competitionstatistics: Seconds;
  }
}

type Seconds = Record<string, number>;

const RECORD = shape.table(shape.amount());
const [FEWEST_LETTERS, MOST_LETTERS] = [4, 9];
/** A value that is so many times off its default comes from a pause or a cheat. */
const OUTLIER_FACTOR = 5;
const NEW_SHARE = 0.1;

/** How many seconds the player needs for a word, by the number of letters on the wheel. */
export class CompetitionStatistics {
  static readonly DEFAULTS: Readonly<Seconds> = {
    brd_l4: 8,
    brd_l5: 15,
    brd_l6: 20,
    brd_l7: 30,
    brd_l8: 40,
    brd_l9: 50,
    diff_time: 30,
  };

  private data: Seconds = {};

  constructor() {
    this.load();
  }

  load(): void {
    this.updateInfo(vandrel.dataLoader.read(TYPES.COMPETITION_STATISTICS, RECORD));
  }

  save(isFromServer?: boolean): void {
    storeTable('competitionstatistics', TYPES.COMPETITION_STATISTICS, this.getInfo(), isFromServer);
  }

  /** Only what differs from the defaults. */
  getInfo(): Seconds {
    return Object.fromEntries(
      Object.entries(this.data).filter(([key, seconds]) => seconds !== CompetitionStatistics.DEFAULTS[key]),
    );
  }

  updateInfo(record: unknown, isFromServer?: boolean): void {
    const sound = Object.entries(readAs(RECORD, record)).filter(([key, seconds]) =>
      isAcceptable(key, seconds),
    );
    this.data = { ...CompetitionStatistics.DEFAULTS, ...Object.fromEntries(sound) };
    if (isFromServer) this.save(true);
  }

  onGameStop({ outcome, timer, board, keypad }: WordGame): void {
    if (vandrel.config.type !== 'board' || outcome === undefined) return;
    const seconds = Math.floor(timer.getTime() / board.words.length / 1000);
    this.saveBoardGameWordOpenByKeypadLengthTime(keypad.letters.length, seconds);
  }

  getBoardGameWordOpenByKeypadLengthTime(letters: number): number {
    return this.data[`brd_l${Math.min(Math.max(letters, FEWEST_LETTERS), MOST_LETTERS)}`]!;
  }

  saveBoardGameWordOpenByKeypadLengthTime(letters: number, seconds: number): void {
    const key = `brd_l${letters}`;
    if (!isAcceptable(key, seconds)) return;
    this.data[key] = Math.round((1 - NEW_SHARE) * this.data[key]! + NEW_SHARE * seconds);
    this.save();
  }
}

function isAcceptable(key: string, seconds: number): boolean {
  const usual = CompetitionStatistics.DEFAULTS[key];
  return usual !== undefined && seconds > usual / OUTLIER_FACTOR && seconds < usual * OUTLIER_FACTOR;
}

registerSyncTable('competitionstatistics', {
  blank: {},
  getInfo: () => vandrel.competitionStatistics.getInfo(),
  updateInfo: (record) => vandrel.competitionStatistics.updateInfo(record, true),
});
