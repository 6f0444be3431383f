import { EventEmitter } from '../../core/EventEmitter';
import type { ScrollTable } from '../../hud/tables';
import type { Rewards } from '../../levels/rewards/RewardWindow';
import type { MissionType } from '../../missions';
import type { LightningRush } from './LightningRushLogic';

/** What the table's window knows of the tournament. It outlives the content, which a turn of the screen builds anew. */
export class LightningRushWindowController {
  readonly eventBus = new EventEmitter<{ show: []; hide: []; contentChanged: [] }>();

  constructor(private readonly mission: LightningRush) {}

  getMission(): LightningRush {
    return this.mission;
  }
  getType(): MissionType {
    return this.mission.type;
  }
  getName(): string {
    return this.mission.name;
  }
  getTable(): ScrollTable | undefined {
    return this.mission.runningCompetition?.table;
  }
  getPrize(): Rewards | undefined {
    return this.mission.getPrize();
  }
  isRunning(): boolean {
    return this.mission.logic.isActiveState();
  }
  isPrizeState(): boolean {
    return this.mission.logic.isPrizeState();
  }
  getTimeLeft(): number | undefined {
    return this.mission.logic.competitionTimeLeft();
  }

  onShow(): void {
    this.eventBus.trigger('show');
  }

  onHide(): void {
    this.eventBus.trigger('hide');
  }

  onClose(): void {
    const { mission } = this;
    // The window's own countdown may end a moment before that of the logic.
    if (this.isRunning() && !this.getTimeLeft()) mission.onUpdateState();
    mission.logic.receivePrize();
  }
}
