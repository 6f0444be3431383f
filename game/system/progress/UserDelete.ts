import type { Next } from '../../core/ActionPlayer';
import { parseInterval } from '../../core/intervals';
import { registerPlacement, TRIGGERS } from '../../core/placements';
import { getRunningScene } from '../../media/runningScene';
import { Placements } from '../../missions/placements/Placements';
import { TYPES } from '../../player/store/storageKeys';
import { switchOffStores } from '../../player/store/switchOffStores';
import { DELETION_PLAN, type DeletionPlan } from '../../player/sync/deletionPlan';
import { registerSyncTable, storeTable } from '../../player/sync/SyncAdapters';
import { readServerCopy } from '../../player/sync/serverCopy';
import { LoaderScene } from '../../scenes/loader/LoaderScene';
import { Plot } from '../../scenes/stage/Plot';
import { vandrel } from '../../vandrel';
import { DeleteAccountInformationWindow } from './DeleteAccountInformationWindow';
import { DeleteAccountRestartWindow } from './DeleteAccountRestartWindow';

declare module '../../player/sync/SyncAdapters' {
  interface SyncTables {
    userdelete: DeletionPlan;
  }
}

/** The decision shall win over the copies of the player's other devices. */
const DECISION_PROGRESS = 100;

/** The player's wish to have the account deleted, which can be taken back until its time has come. */
export class UserDelete {
  /** From this time on the account counts as deleted. */
  planned?: number;
  /** Plans up to this time were taken back, whoever still knows them. */
  private cancelled = 0;

  constructor() {
    this.load();
    vandrel.eventBus.on('userChanged', () => this.updateInfo({}));
  }

  load(): void {
    this.take(vandrel.dataLoader.read(TYPES.USER_DELETE, DELETION_PLAN));
  }

  save(isFromServer?: boolean): void {
    storeTable('userdelete', TYPES.USER_DELETE, this.getInfo(), isFromServer);
  }

  getInfo(): DeletionPlan {
    return { planned: this.planned, cancelled: this.cancelled };
  }

  updateInfo(record: unknown): void {
    this.take(readServerCopy(DELETION_PLAN, record, this.getInfo()));
    this.save(true);
  }

  private take({ planned, cancelled = 0 }: DeletionPlan): void {
    this.planned = planned;
    this.cancelled = cancelled;
  }

  isAvailable(): boolean {
    return Boolean(vandrel.config.debugMode);
  }

  getFullTime(): number {
    return parseInterval(vandrel.config.debugMode ? '5 minutes' : '90 days');
  }

  getTimeLeft(): number {
    return Math.max(0, (this.planned ?? 0) - Date.now());
  }

  isPlanned(): boolean {
    return this.getTimeLeft() > 0;
  }

  isDeleted(): boolean {
    return Boolean(this.planned) && !this.isPlanned();
  }

  /** The focus is never given back: the next start shows the plan. */
  startDeletion(): void {
    const { focusManager, dataLoader } = vandrel;
    const action = () => {
      focusManager.closeAllWindows();
      this.decide(Date.now() + this.getFullTime());
      dataLoader.processSaveQueue();
      connector.platform.locationReload();
    };
    focusManager.distract({ focus: 'DeleteAccount', action });
  }

  cancelDeletion(): void {
    vandrel.focusManager.distract({
      focus: 'CancelDeleteAccount',
      actions: [
        (next) => {
          this.decide(undefined);
          this.checkDeletion(next);
        },
        (next) => void Plot.onStartup(next),
      ],
    });
  }

  /** Goes on only when no deletion is planned or due. */
  checkDeletion(next: Next): void {
    if (!this.planned) {
      next();
      return;
    }
    const isDue = this.isDeleted();
    if (isDue) erase();
    // The screen will not be free in this run, and the server may still have to hear of the plan.
    else vandrel.placements.run(Placements.SYSTEM_FAULT);
    const scene = getRunningScene();
    if (scene instanceof LoaderScene) scene.stay();
    // Sounds come with the first scene, which does not open.
    vandrel.effects.preload('ui.button.haptic');
    // At the start the page's own picture still covers the game.
    vandrel.scenes.startGameAndShowCanvas(() => {
      if (isDue) new DeleteAccountRestartWindow();
      else new DeleteAccountInformationWindow();
    });
  }

  private decide(planned: number | undefined): void {
    this.cancelled = Math.max(this.cancelled, this.planned ?? 0);
    // Also a plan that was made on a clock ahead of time stays taken back.
    this.planned = planned && Math.max(planned, this.cancelled + 1);
    this.save();
    vandrel.user.incProgressCompare(DECISION_PROGRESS);
  }
}

function erase(): void {
  // The game runs on behind the window, and would write the account back.
  switchOffStores();
  connector.dataLoader.cleanAll();
  vandrel.dataLoader.cleanAll();
}

registerSyncTable('userdelete', {
  blank: {},
  getInfo: () => vandrel.userDelete.getInfo(),
  updateInfo: (record) => vandrel.userDelete.updateInfo(record),
});

registerPlacement('userDelete', {
  type: TRIGGERS.FREE_FOCUS,
  filter: () => vandrel.userDelete.isDeleted(),
  action: () =>
    vandrel.focusManager.display({
      focus: 'UserDeleteWindow',
      action: (next) => vandrel.userDelete.checkDeletion(next),
    }),
});
