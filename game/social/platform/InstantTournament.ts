import { accumulate } from '../../core/callbacks';
import { shape } from '../../core/shapes';
import { TYPES } from '../../player/store/storageKeys';
import { vandrel } from '../../vandrel';
import { REPORT_DELAY_MS } from './ScoreTracker';

const RECORD = shape.record({ id: shape.text() });

/** The portal's tournament that the player is in. Where there are tournaments, a score is reported only during one. */
export class InstantTournament {
  id = vandrel.dataLoader.read(TYPES.INSTANT_TOURNAMENT, RECORD).id;
  readonly reportScore = accumulate(REPORT_DELAY_MS, () => this.reportNow());

  constructor() {
    const { platform, STATUS_CONNECTED } = connector;
    if (platform.isConnected()) this.updateId();
    platform.on('changeStatus', (status: string) => {
      if (status === STATUS_CONNECTED) this.updateId();
    });
  }

  isAvailable(): boolean {
    return vandrel.platformLogic.getCurrentTournamentId !== undefined;
  }

  isInTournament(): boolean {
    return Boolean(this.id);
  }

  updateId(onUpdated?: () => void): void {
    vandrel.platformLogic.getCurrentTournamentId?.((code, id) => {
      if (code !== connector.CODE_SUCCEED) return;
      if (id !== this.id) {
        this.id = id;
        vandrel.dataLoader.save(TYPES.INSTANT_TOURNAMENT, { id });
      }
      onUpdated?.();
    });
  }

  private reportNow(): void {
    const { scoreTracker } = vandrel;
    if (!scoreTracker.needToReport() || !connector.platform.isConnected()) return;
    this.updateId(() => {
      if (this.id) scoreTracker.report();
    });
  }
}
