import { accumulate } from '../../core/callbacks';
import { isMergeGame } from '../../core/gameType';
import { hasPassed } from '../../core/intervals';
import { shape } from '../../core/shapes';
import { TYPES } from '../../player/store/storageKeys';
import { vandrel } from '../../vandrel';

export const REPORT_DELAY_MS = 1000;

const RECORD = shape.record({ score: shape.amount(), lastReport: shape.amount(0) });

/** Where a report opens a dialog of the portal: not for beginners, not at once, and only at round scores. */
const DIALOG = { firstLevel: 5, quietMs: 60_000, earlyStep: 50, stepFromLevel: 9, step: 10 };

/** Tells a portal with a leader board how far the player is, as one number. */
export class ScoreTracker {
  /** The last one that the portal has taken. */
  score: number;
  lastReport: number;
  readonly withDialog = connector.info.source === connector.INSTANT;
  readonly levelUpOnly = connector.info.source === connector.SAMSUNG && isMergeGame();
  readonly REPORT_TIMEOUT = chooseTimeout();
  /** When one is due. */
  readonly report = accumulate(REPORT_DELAY_MS, () => this.reportNow());

  constructor() {
    const { dataLoader } = vandrel;
    const own = dataLoader.read(TYPES.SCORE, RECORD);
    // Older releases kept both with the tournament.
    const record = own.score === undefined ? dataLoader.read(TYPES.INSTANT_TOURNAMENT, RECORD) : own;
    this.score = record.score ?? 0;
    this.lastReport = record.lastReport;
  }

  calcScore(): number {
    const { user } = vandrel;
    const part = this.levelUpOnly ? 0 : user.getExp() / user.getExpThreshold();
    return Math.round(100 * (user.getLevel() + part));
  }

  setScore(score: number): void {
    this.score = score;
    vandrel.dataLoader.save(TYPES.SCORE, { score, lastReport: this.lastReport });
  }

  needToReport(): boolean {
    const { user, timeStart } = vandrel;
    if (!hasPassed(this.REPORT_TIMEOUT, this.lastReport)) return false;
    if (!this.withDialog) return true;
    const level = user.getLevel();
    if (level < DIALOG.firstLevel || !timeStart || Date.now() - timeStart < DIALOG.quietMs) return false;
    const step = level < DIALOG.stepFromLevel ? DIALOG.earlyStep : DIALOG.step;
    return this.calcScore() >= (Math.floor(this.score / step) + 1) * step;
  }

  private reportNow(): void {
    const { platformLogic } = vandrel;
    if (!platformLogic.reportScore || !connector.platform.isConnected() || !this.needToReport()) return;
    const score = this.calcScore();
    platformLogic.reportScore(score, (code) => {
      if (code !== connector.CODE_SUCCEED) return;
      this.lastReport = Date.now();
      this.setScore(score);
    });
  }
}

function chooseTimeout(): string {
  const { info, YOUTUBE, GAMESNACK, INSTANT } = connector;
  if (info.source === YOUTUBE || info.source === GAMESNACK) return '0 seconds';
  return info.source === INSTANT && isMergeGame() ? '2 days' : '10 minutes';
}
