import { Messages } from '../../bundles/Messages';
import type { Next } from '../../core/ActionPlayer';
import { EventEmitter } from '../../core/EventEmitter';
import { withoutFuture } from '../../core/intervals';
import type { MISSION_TYPES } from '../../core/missionTypes';
import { readAs, shape } from '../../core/shapes';
import type { RowViewClass } from '../../hud/tables/TableRow';
import {
  type CompetitionConfig,
  Mission,
  type MissionLogic,
  MissionManager,
  type MissionStatus,
} from '../../missions';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { RewardsConfig } from '../../player/rewards/RewardsConfig';
import { RewardsList } from '../../player/rewards/RewardsList';
import { vandrel } from '../../vandrel';
import { WordGame } from '../../words/WordGame';
import { KingsCupStartWindow } from './KingsCupStartWindow';
import { KingsCupWindow } from './KingsCupWindow';
import { showWelcome } from './welcome';

declare module '../../missions/model/MissionLogic' {
  interface MissionLogics {
    [MISSION_TYPES.TYPE_KINGSCUP]: KingsCupLogic;
  }
}

export type KingsCupMission = Mission<KingsCupLogic>;

const DETAILS = shape.record({ unlocked: shape.flag(), ready: shape.flag(), start: shape.amount() });
const ICON = '%%';

/** The race of a week. One won level joins it; from then on the butterflies of each won level count. */
export class KingsCupLogic
  extends EventEmitter<{ updateResult: [points: number]; updateStatus: [] }>
  implements MissionLogic
{
  /** The prefab of the table names its rows by these keys. */
  static readonly ROW_VIEWS: Record<string, RowViewClass> = {};

  /** The player has joined this week. */
  unlocked: boolean;
  /** Chooses the texts before joining. */
  ready: boolean;
  /** Time of joining: the bots run from here. */
  start?: number;
  /** A level is won: the player joins when the map is free. */
  readyToUnlock = false;
  /** Points that have not flown to the icon yet. */
  pendingDelta = 0;

  constructor(readonly mission: KingsCupMission) {
    super();
    const { unlocked = false, ready = false, start } = readAs(DETAILS, mission.details);
    this.unlocked = unlocked;
    this.ready = ready;
    this.start = start && withoutFuture(start);
  }

  isUnlocked(): boolean {
    return this.unlocked;
  }

  setReady(isReady: boolean): void {
    this.ready = isReady;
    this.updateMissionData();
  }

  updateMissionData(delta = 0): void {
    const { unlocked, ready, start } = this;
    this.mission.update(delta, { unlocked, ready, start });
  }

  // Joining

  getWelcomeRewards(): RewardRecord {
    return RewardsConfig.KingsCupWelcomeBonus;
  }

  startCompetition(done?: Next): void {
    const { mission } = this;
    if (this.unlocked || !MissionManager.hasProperLocation(mission.type)) {
      done?.();
      return;
    }
    this.unlocked = true;
    this.start = Date.now();
    this.updateMissionData();
    mission.logEvent(Mission.EVENTS.MISSION_UNLOCKED);
    const welcome = new RewardsList(this.getWelcomeRewards(), {
      event: mission.name,
      fromRewardWindow: true,
      withoutSidebar: vandrel.resolution.isVertical(),
    });
    // In the step that joins: its window comes later, and nobody joins twice.
    welcome.receiveRewards();
    showWelcome(mission, welcome, done);
    mission.updateCompetition(true);
    this.updateIcon();
  }

  getCompetitionOptions(): CompetitionConfig {
    return { ...this.mission.competition, start: this.start ?? this.mission.started };
  }

  // Points

  earnPoints(points: number): void {
    if (!this.unlocked) return;
    this.mission.logEvent(Mission.EVENTS.MISSION_POINTS, { value: points });
    this.mission.logEvent(Mission.EVENTS.MISSION_POINTS_DAU, { once: true });
    this.updateMissionData(points);
    this.trigger('updateResult', points);
  }

  onUpdateMission(delta: number): void {
    if (delta > 0 && WordGame.currentGame) this.pendingDelta += delta;
  }

  receiveRewards(done: Next): void {
    const points = this.pendingDelta;
    this.pendingDelta = 0;
    this.mission.receiveIncome(points, done);
  }

  // The windows and the icon

  getView(): typeof KingsCupWindow {
    return this.unlocked ? KingsCupWindow : KingsCupStartWindow;
  }

  getFinishWindow(): typeof KingsCupWindow | undefined {
    return this.unlocked ? KingsCupWindow : undefined;
  }

  isAttentionRequired(): boolean {
    return this.mission.runningCompetition?.hasPlaceChanged() || (!this.unlocked && this.ready);
  }

  calcStatusInfo(): MissionStatus & { text: string } {
    const { mission } = this;
    if (this.unlocked) return { text: `${ICON} ${mission.result}`, icons: { [ICON]: mission.getIcon()! } };
    const text = this.ready ? Messages.get('SideBarPlace.Start') : Messages.get('KingsCup.inactive');
    return { text, sidebarTitle: text, ...(!this.ready && { animation: 'inactive', disabled: true }) };
  }

  updateIcon(): void {
    this.mission.updateMissionIcon();
    this.trigger('updateStatus');
  }
}
