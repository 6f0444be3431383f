import type { FrameHandle, Node } from '#engine';
import type { Next } from '../../core/ActionPlayer';
import type { IconProgress } from '../../hud/sidebar';
import type { GameBase } from '../../levels/game/GameBase';
import type { Level } from '../../levels/model/Level';
import type { Rewards } from '../../levels/rewards/RewardWindow';
import type { MissionValue } from '../../player/rewards/missionType';
import type { ControlNames } from '../../scenes/focus/HudControls';
import type { CustomIcons } from '../../ui/widgets/textIcons';
import type { CompetitionConfig, MissionDetails, MissionViewSource } from './MissionConfig';

/**
 * The logic class of each type. Its feature names it in its own file; the registration must then give that class, and
 * the manager's lookups know it:
 * `declare module '../../missions/model/MissionLogic' { interface MissionLogics { [MISSION_TYPES.TYPE_KINGSCUP]: KingsCupLogic } }`.
 */
// biome-ignore lint/suspicious/noEmptyInterface: the features fill it
export interface MissionLogics {}

export type AnyLogic = MissionLogic | undefined;
export type LogicOf<Type> = Type extends keyof MissionLogics ? MissionLogics[Type] : AnyLogic;

/** What the icon shows in place of the usual. */
export interface MissionStatus {
  /** For an icon on an extra bar, with the pictures that stand in it. */
  text?: string;
  icons?: CustomIcons;
  /** In place of the time left. */
  sidebarTitle?: string;
  disabled?: boolean;
  animation?: string;
  transition?: string;
  /** Laid over the registration's `sideBarProgressBar`. */
  progressBar?: IconProgress;
}

/**
 * What makes one type of mission its own. It is constructed while its mission is: `mission.logic` and the race do not
 * exist yet, and the manager does not list the mission. Every member may be left out.
 */
export interface MissionLogic {
  // Life

  /** Before every save: writes its state into `details`. */
  save?(details: MissionDetails): void;
  onUpdateState?(): void;
  onComplete?(): void;
  stop?(): void;
  destructor?(): void;
  /** False: no race is built. */
  isUnlocked?(): boolean;

  // Levels and points

  /** After the outcome of a regular level. */
  gamePlayed?(game: GameBase, level: Level): void;
  /** While it runs, the player plays its levels in place of those of the map. */
  getCurrentLevel?(): Level;
  /** Beside the rewards of every level, after its window. */
  receiveRewards?(next: Next): void;
  /** When both say so, the mission's view follows the level in place of the map. */
  hasIntent?(): boolean;
  willUseIntent?(level: Level): boolean;
  /** From the manager's `dispatchEvent`. */
  processEvent?(event: MissionValue): void;
  /** When a change of the result is shown: at once, or when its points have landed. */
  onUpdateMission?(delta: number): void;
  logResultChange?(delta: number): void;
  /** In place of the daily "mission_action-". */
  logMissionAction?(): void;
  getCollectRewardEffect?(): string | undefined;
  skipNext?(): boolean;

  // The race

  getCompetitionOptions?(): CompetitionConfig;
  /** It is built, and has not started. */
  onUpdateCompetition?(): void;
  /** Milliseconds. The mission does not end before them. */
  competitionTimeLeft?(): number | undefined;
  onChangeResults?(): void;

  // The prize and the end

  getPrize?(): Rewards | undefined;
  /** The prizes by place are those of "stage<number>". */
  getStage?(): number;
  /** For a minigame: its prize is due. */
  isFinished?(): boolean;
  isMinigameReadyToFinish?(): boolean;
  /** Asked until it gives nothing. It marks what it gives as taken; the mission is saved right after. */
  receiveReward?(): Rewards | undefined;
  getFinishWindow?(): (new (mission: never) => Node) | undefined;
  hasLastChance?(): boolean;
  /** The mission is removed as soon as this returns. */
  beforeRemove?(next: Next): void;
  /** Without it: when the prize was taken. */
  canRemove?(): boolean;
  /** True: it goes without any window. */
  canRemoveSilently?(): boolean;

  // The view and the icon

  getView?(): MissionViewSource<never> | undefined;
  /** True: the view opens by itself. */
  wantToShowNewState?(): boolean;
  /** False hides the icon. */
  isAvailable?(): boolean;
  calcStatusInfo?(): MissionStatus | undefined;
  isAttentionRequired?(): boolean;
  getAttentionCounter?(): number | undefined;
  getAttentionCounterFrame?(): FrameHandle | undefined;
  getSideBarSkin?(): string | undefined;
  getIncomeIcon?(): FrameHandle | undefined;
  /** Further names under which rewards fly to the icon. */
  getTargets?(): readonly string[];
  /** They stay visible beside the view. */
  getControls?(): ControlNames;
  logEventOnSideBarClick?(): void;
  /** In place of opening the view. */
  onPressed?(): void;
}
