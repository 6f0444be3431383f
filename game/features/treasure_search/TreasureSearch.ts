import { toBit } from '../../core/bits';
import { EventEmitter } from '../../core/EventEmitter';
import { Mission, type MissionDetails } from '../../missions';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { RewardsConfig } from '../../player/rewards/RewardsConfig';
import { RewardsList } from '../../player/rewards/RewardsList';
import { vandrel } from '../../vandrel';
import { CELL_EMPTY, type Placement, placeItems } from './placeItems';
import {
  type Cell,
  FIELD_SIZE_BY_STAGES,
  type FieldSize,
  ITEM_KEYS,
  ITEMS_BY_STAGE,
  type ItemKey,
  listCells,
  toCellKey,
} from './stages';
import type { FieldState, TreasureSearchMission } from './TreasureSearchMissionLogic';

export interface OpenedCell extends Cell {
  /** The item of which this was the last covered cell. */
  openedGoal: ItemKey | false;
}

/** A step of showing a completed stage. It lasts until each who has called `take` has called what that gave. */
export interface StageStep {
  stage: number;
  rewards: RewardsList;
  take(): () => void;
}

export interface TreasureSearchEvents {
  open: [cell: OpenedCell];
  /** The chest is paid by now, and the model has the next field. */
  completeStage: [stage: number, rewards: RewardsList];
  notEnoughCurrency: [];
  finish: [];
  // From the window to its view.
  beforeChangeStage: [step: StageStep];
  receiveRewards: [step: StageStep];
  changeStage: [step: StageStep];
}

/** The game on the mission's field, for as long as one window shows it. */
export class TreasureSearch extends EventEmitter<TreasureSearchEvents> {
  static readonly FIELD_SIZE_BY_STAGES = FIELD_SIZE_BY_STAGES;
  static readonly ITEMS_BY_STAGE = ITEMS_BY_STAGE;
  static readonly ITEM_KEYS = ITEM_KEYS;
  static readonly CELL_EMPTY = CELL_EMPTY;
  static readonly CURRENCY_HINT = 'TreasureSearchWindow.Currency.Text';
  static readonly TYPE_GARDEN = 0;
  static readonly TYPE_FISHING = 1;
  static readonly listCells = listCells;

  readonly type = vandrel.config.ui === 'tropical' ? TreasureSearch.TYPE_FISHING : TreasureSearch.TYPE_GARDEN;
  readonly fieldState: FieldState;
  running = true;
  /** While the view catches up with a completed stage. */
  paused = false;
  goals: Placement['goals'] = {};
  shapeRotation: Placement['shapeRotation'] = {};

  constructor(readonly mission: TreasureSearchMission) {
    super();
    this.fieldState = mission.logic.fieldState;
    this.fieldState.seed ??= Date.now();
    this.createField(this.getFieldSize());
    // Only a damaged record says so, and it may leave no cell to tap.
    if (this.isStageCompleted()) this.fieldState.opened = {};
  }

  pause(): void {
    this.paused = true;
  }

  resume(): void {
    this.paused = false;
  }

  finish(): void {
    if (!this.running) return;
    this.running = false;
    this.trigger('finish');
  }

  getInfo(): MissionDetails {
    const { seed, opened } = this.fieldState;
    const indexes = Object.values(opened);
    return indexes.length ? { seed, opened: toBit(indexes) } : {};
  }

  // The field

  createField(size: FieldSize): void {
    Object.assign(this, placeItems(size, ITEMS_BY_STAGE[this.getStage()]!, this.fieldState.seed!));
  }

  getFieldSize(): FieldSize {
    return this.mission.logic.getFieldSize();
  }

  isOpened(col: number, row: number): boolean {
    return toCellKey(col, row) in this.fieldState.opened;
  }

  getGoalType(col: number, row: number): ItemKey | undefined {
    return ITEM_KEYS.find((key) => this.goals[key]?.some((cell) => cell.col === col && cell.row === row));
  }

  isGoalOpened(key: ItemKey): boolean {
    return this.goals[key]?.every(({ col, row }) => this.isOpened(col, row)) ?? false;
  }

  isStageCompleted(): boolean {
    return ITEM_KEYS.every((key) => !this.goals[key] || this.isGoalOpened(key));
  }

  /** Cell, shovel, chest and stage are stored in one step. */
  open(col: number, row: number): void {
    const { mission } = this;
    // A mission that the server's copy has replaced stores nothing: its chest could be won again and again.
    if (mission.isMinigameReadyToFinish() || !vandrel.missionManager.missions.includes(mission)) {
      this.finish();
      return;
    }
    if (this.isOpened(col, row)) return;
    if (!this.canTakeCurrency()) {
      this.trigger('notEnoughCurrency');
      return;
    }
    this.fieldState.opened[toCellKey(col, row)] = row * this.getFieldSize().width + col;
    this.updateCurrency(-mission.getMinigamePrice(), this.getInfo());
    const key = this.getGoalType(col, row);
    this.trigger('open', { row, col, openedGoal: key && this.isGoalOpened(key) ? key : false });
    vandrel.tutorial.trigger('TreasureSearchOpen');
    if (this.isStageCompleted()) this.completeStage();
    if (mission.isMinigameReadyToFinish()) this.finish();
  }

  private completeStage(): void {
    const { mission, fieldState } = this;
    const { MISSION_PROGRESS, MISSION_PROGRESS_DAU, MISSION_REWARD_VALUE, MISSION_STAGE } = Mission.EVENTS;
    const stage = this.getStage();
    const rewards = new RewardsList(this.getStageReward(stage), { event: 'tsearch' });
    rewards.receiveRewards();
    mission.logEvent(MISSION_PROGRESS, { index: stage });
    mission.logEvent(MISSION_PROGRESS_DAU, { once: true });
    mission.logDailyReward(stage);
    mission.logEvent(MISSION_REWARD_VALUE, { reward: rewards, itemId: String(stage) });
    fieldState.seed = Date.now();
    fieldState.opened = {};
    mission.increaseResult(1, this.getInfo());
    mission.logEvent(MISSION_STAGE, { itemId: String(mission.result) });
    if (this.isFinished()) {
      this.complete();
      this.finish();
    } else this.createField(this.getFieldSize());
    this.trigger('completeStage', stage, rewards);
  }

  // Stages

  getStage(): number {
    return this.mission.logic.getStage();
  }

  isStagePassed(stage: number): boolean {
    return this.mission.result > stage;
  }

  getStageReward(stage: number): RewardRecord {
    return RewardsConfig.TreasureSearch.stages[stage]!;
  }

  isFinished(): boolean {
    return this.mission.logic.isFinished();
  }

  complete(): void {
    this.mission.logic.checkComplete();
  }

  // Shovels

  getCurrency(): number {
    return this.mission.logic.getCollectAmount();
  }

  canTakeCurrency(): boolean {
    return this.mission.canPlayMinigame();
  }

  updateCurrency(amount: number, details?: MissionDetails): void {
    this.mission.logic.processEvent({ amount, details });
  }
}
