import type { Node } from '#engine';
import type { VirtualJson } from '../../bundles/VirtualJson';
import type { Fields } from '../../core/records';
import type { Schedule } from '../../core/schedules';
import type { IconProgress } from '../../hud/sidebar';
import type { CollectIcon } from '../../hud/skins/defaultSkin';
import type { AvailabilityRule } from '../../levels/model/availability';
import type { LocationId } from '../../player/locations/LocationConfig';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import type { GuideOptions, GuideWindow } from '../../system/prompts/GuideWindow';
import type { ForceConfig } from '../../tutorials';
import type { AlgorithmOptions } from '../competition/BotAlgorithm';
import type { RaceRules } from '../competition/Competition';
import type { Mission } from './Mission';
import type { AnyLogic } from './MissionLogic';

/** A number of `MISSION_TYPES`, or "<number>_<location>" where a game has several locations. */
export type MissionType = number | string;

/** The logic's own state, as it was stored or has come from the server: read it with `readAs`. */
export type MissionDetails = Fields;

export type CompetitionConfig = RaceRules & AlgorithmOptions;

/** A window or a scene, as a class or a prefab. A prefab gets the parameter `mission`. */
export type MissionViewSource<Owner> = (new (mission: Owner) => Node) | VirtualJson;

/** By place, the first one first; the same under "stage<number>"; or the one prize of a minigame. */
export type MissionPrize = readonly RewardRecord[] | RewardRecord;

/** What a type of mission may say about itself. Each of its missions has all of this as its own members. */
export interface MissionTraits<Owner = never> {
  /** The stem of its focuses, its control and its texts ("Missions.<name>.Title"). */
  name: string;
  /** In metrics; the name in small letters when absent. */
  eventName?: string;

  // Who gets it

  available?: AvailabilityRule;
  /** A mission is removed when the player's groups change and this fails. */
  abTest?(): boolean;
  canStart?(): boolean;
  needsPayments?: boolean;
  /** A locked icon announces it a few levels before. */
  teaser?: boolean;
  /** Stored missions go on. */
  disabledNewMission?: boolean;
  location?: LocationId;
  allLocations?: boolean;

  // When

  schedule?: Schedule;
  /** Such as "2 days". */
  duration?: string;
  /** The end is stored at the start, whatever `duration` says later. */
  fixedFinish?: boolean;
  /** Runs until its logic completes it. */
  manualFinish?: boolean;
  /** Starts only while this feature of the calendar is on; without `duration` it lasts as long. */
  feature?: string;
  oncePerEvent?: boolean;
  /** When its logic completes it early, its result still waits for the end of its time. */
  tillTheTimeEnds?: boolean;
  /** From its removal to the next start. */
  cooldown?: string;
  oneShot?: boolean;
  /** One of `Mission.SEMAPHORE_…`: missions of one group never run together. */
  semaphore?: number;
  /** Decides alone, in place of the scheduler. */
  manualStart?(type: MissionType, options: Fields): boolean;
  /** False: `manualStart` is asked only on request. */
  autoStart?: boolean;

  // What is played, and for what

  competition?: CompetitionConfig;
  /** The mission holds a currency, of which one play costs `price`. */
  minigame?: { price: number };
  startCurrency?: number;
  /** A first place does not finish a mission that has stages. */
  stages?: unknown;
  prize?: MissionPrize;
  /** False: the prize does not depend on the player's wealth. */
  prepareRewardByRich?: boolean;
  /** Keys of the reward window's texts. */
  rewardTitle?: string;
  rewardText?: string;
  rewardShareId?: string;
  mainWorldReward?: boolean;

  // Windows

  view?: MissionViewSource<Owner>;
  /** `GuideWindow` opens the rules, and then the nudge. */
  startWindow?: MissionViewSource<Owner> | typeof GuideWindow;
  finishWindow?: MissionViewSource<Owner>;
  /** Its window sets `stay` when the player wants to play on. */
  lastChanceView?: MissionViewSource<Owner>;
  nudgeWindow?: MissionViewSource<Owner>;
  nudgeScene?: MissionViewSource<Owner>;
  guideWindow?: GuideOptions | (new (mission: Owner) => Node);
  /** Starts with the start window. */
  tutorialScenario?: string;
  bundle?: string | (() => string);
  /** What it shows inside a level: the scene loads them while the mission runs. */
  levelBundles?: readonly string[];

  // The icon

  /** Picture of its points. */
  collectIcon?: CollectIcon;
  /** False: it has no icon. */
  sideBarJson?: VirtualJson | false;
  sideBarPriority?: number;
  sideBarPlace?: boolean;
  sideBarProgressBar?: Pick<IconProgress, 'prefab' | 'income' | 'incomeEffect'>;
  sideBarProgressIconJson?: VirtualJson;
  extraBarIcon?: object;
  iconForce?: ForceConfig;
}

/** Without one of these a mission would have no end. */
export type MissionTiming =
  { schedule: Schedule } | { duration: string } | { manualFinish: true } | { feature: string };

export type LogicClass<Logic extends AnyLogic, Owner> = new (
  mission: Owner,
  isNew: boolean,
) => NonNullable<Logic>;

/** What a feature registers. Windows and logic must take a mission of that logic. */
export type MissionConfig<Logic extends AnyLogic = AnyLogic> = MissionTraits<Mission<Logic>> &
  MissionTiming &
  (undefined extends Logic
    ? { logic?: LogicClass<Logic, Mission<Logic>> }
    : { logic: LogicClass<Logic, Mission<Logic>> });

/** A registration as it stands in `Missions`. */
export interface RegisteredMission extends MissionTraits {
  type: MissionType;
  logic?: LogicClass<AnyLogic, never>;
}
