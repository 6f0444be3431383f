/*
 * Keeps the rules of the mission between its stored record and the window: won levels add shovels,
 * taps spend them, and the result picks the field. On creation the stored details become
 * fieldState, the object that TreasureSearch takes over and changes in place. Gains and costs both
 * pass through processEvent, which updates the mission before it tells the view and the icon. Once
 * the time is over, the remaining shovels decide whether the player may still dig.
 */
import { fromBit } from '../../core/bits';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import { EventEmitter } from '../../core/EventEmitter';
import { MISSION_TYPES } from '../../core/missionTypes';
import { readAs, shape } from '../../core/shapes';
import { vandrelEvents } from '../../core/vandrelEvents';
import type { GameBase } from '../../levels/game/GameBase';
import { Mission, type MissionDetails, type MissionLogic, type MissionStatus } from '../../missions';
import { vandrel } from '../../vandrel';
import { WordGame } from '../../words/WordGame';
import { FIELD_SIZE_BY_STAGES, type FieldSize, LAST_STAGE, toCellKey } from './stages';
import { TreasureSearchWindow } from './TreasureSearchWindow';

declare module '../../missions/model/MissionLogic' {
  interface MissionLogics {
    [MISSION_TYPES.TYPE_TREASURE_SEARCH]: TreasureSearchMissionLogic;
  }
}

export type TreasureSearchMission = Mission<TreasureSearchMissionLogic>;

export interface FieldState {
  /** Absent until a window has shown the field. */
  seed?: number;
  /** The index of each uncovered cell, by its key. */
  opened: Record<string, number>;
}

/**
 * An untouched field is saved as an empty record, since getInfo gives the seed only with at least
 * one uncovered cell. So both parts must be allowed to be absent.
 */
const DETAILS = shape.record({ seed: shape.optional(shape.amount()), opened: shape.count(0) });
const SHOVELS_BY_TAG = { hard: 4.5, tricky: 2, bonus: 2, default: 1.5 };

/** Won levels bring shovels, and shovels uncover fields. The mission's result counts the fields that are done. */
export class TreasureSearchMissionLogic
  extends EventEmitter<{ updateResult: []; updateStatus: [] }>
  implements MissionLogic
{
  readonly minigame: Mission['minigame'];
  fieldState: FieldState = { opened: {} };
  /** The player has closed the field after the end of the time. */
  finishWindowClosed = false;
  /** Set by the view. */
  onUpdateCurrency: () => void = EMPTY_FUNCTION;

  constructor(readonly mission: TreasureSearchMission) {
    super();
    this.minigame = mission.minigame;
    this.load(mission.details);
    // A mission whose stored result is already past the last stage is completed as soon as it is
    // loaded.
    this.checkComplete();
    if (mission.isRunning()) {
      mission.logEvent(Mission.EVENTS.MISSION_STAGE, { itemId: String(mission.result), once: true });
    }
  }

  /**
   * Turns the stored bits back into cells: on a field 4 wide, index 6 is column 2 of row 1, so its
   * key is "2_1". This must mirror the sum in TreasureSearch.open. Indexes beyond the field are
   * dropped, and without a seed all are, since they would belong to an unknown layout. The whole
   * object is replaced, so a TreasureSearch built earlier keeps the old one.
   */
  load(details: MissionDetails): void {
    const { seed, opened } = readAs(DETAILS, details);
    const { width, height } = this.getFieldSize();
    const indexes = seed === undefined ? [] : fromBit(opened).filter((index) => index < width * height);
    const entries = indexes.map((index) => [toCellKey(index % width, Math.floor(index / width)), index]);
    this.fieldState = { seed, opened: Object.fromEntries(entries) };
  }

  // The field

  getStage(): number {
    // The result reaches 5 after the last chest, while the tables end at stage 4. The clamp keeps
    // lookups by stage in range.
    return Math.max(0, Math.min(Math.floor(this.mission.result), LAST_STAGE));
  }

  getFieldSize(): FieldSize {
    return FIELD_SIZE_BY_STAGES[this.getStage()]!;
  }

  getClosedCellsCount(): number {
    const { width, height } = this.getFieldSize();
    return this.isFinished() ? 0 : width * height - Object.keys(this.fieldState.opened).length;
  }

  // Shovels

  gamePlayed(game: GameBase): void {
    if (game.outcome !== WordGame.OUTCOME_VICTORY) return;
    game.addMissionReward(this.mission.type, game.getNormalizedLevelReward(SHOVELS_BY_TAG, 'match3'));
  }

  processEvent({ amount, details }: { amount: number; details?: MissionDetails }): void {
    // With an amount of 0 nothing happens at all, so details passed along with it are not stored
    // either.
    if (!amount) return;
    this.mission.updateCurrency(amount, details);
    if (amount > 0) {
      vandrel.metrics.logEvent(vandrelEvents.TREASURE_SEARCH_RECEIVE_SHOVELS, { value: amount });
      this.trigger('updateResult');
    } else vandrel.eventBus.trigger('use_shovels');
    this.onUpdateCurrency();
    this.updateIcon();
  }

  getCollectAmount(): number {
    return this.mission.currency ?? 0;
  }

  hasMoves(): boolean {
    return !this.isFinished() && this.mission.canPlayMinigame();
  }

  // The end

  isFinished(): boolean {
    return this.mission.result > LAST_STAGE;
  }

  checkComplete(): void {
    if (!this.isFinished()) return;
    this.mission.complete();
    this.mission.logEvent(Mission.EVENTS.MISSION_FINISH, { once: true });
  }

  /** The next chest is certain, wherever the items lie. */
  hasLastChance(): boolean {
    // Counts one shovel for each covered cell, which fits the price of 1: with 23 cells covered,
    // 23 shovels are enough and 22 are not.
    return this.hasMoves() && this.getCollectAmount() >= this.getClosedCellsCount();
  }

  isMinigameReadyToFinish(): boolean {
    const { mission } = this;
    // The end of the time alone does not stop the digging: where a last-chance view exists, it
    // goes on until hasMoves fails.
    return !mission.isRunning() && (!mission.lastChanceView || !this.hasMoves());
  }

  getFinishWindow(): ReturnType<NonNullable<MissionLogic['getFinishWindow']>> {
    return !this.finishWindowClosed && this.mission.hasLastChance() ? TreasureSearchWindow : undefined;
  }

  onGameWindowClosed(): void {
    const { mission } = this;
    // Closing the window while the mission still runs leaves the flag alone. Otherwise
    // getFinishWindow would not offer the field once the time is over.
    if (!mission.isRunning() && mission.hasLastChance()) this.finishWindowClosed = true;
  }

  canRemove(): boolean {
    return true;
  }

  // The icon

  onUpdateMission(delta: number): void {
    if (delta) this.trigger('updateStatus');
  }

  updateIcon(): void {
    this.mission.updateMissionIcon();
    this.trigger('updateStatus');
  }

  calcStatusInfo(): MissionStatus {
    return { text: `%% ${this.getCollectAmount()}`, icons: { '%%': this.mission.getIcon()! } };
  }
}
