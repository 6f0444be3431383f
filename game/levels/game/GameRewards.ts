import { EventEmitter } from '../../core/EventEmitter';
import { throwAsync } from '../../core/errors';
import { PseudoRandom } from '../../core/PseudoRandom';
import { readAs, shape } from '../../core/shapes';
import { vandrelEvents } from '../../core/vandrelEvents';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { RewardsConfig } from '../../player/rewards/RewardsConfig';
import { vandrel } from '../../vandrel';
import type { Level } from '../model/Level';
import type { Outcome } from '../outcome/outcomes';

export interface MissionReward {
  missionType: number | string;
  amount: number;
}

/** Features add entries of their own. */
export interface LevelRewards extends RewardRecord {
  hard: number;
  mission?: MissionReward[];
  /** Marks of the races that were caught in this level. */
  kingsCup?: number;
  lightningRush?: number;
}

/** Amounts by reward tag. */
export type AmountsByTag = { default: number } & Record<string, number>;

/** How far players come in each game. A reward of several games is worth the same in all of them. */
const AVG_LEVELS_FINISHED: Record<string, number> = { board: 5.08, match3: 4.95 };
const MAX_RATIO = 3;

const isMissionType = (type: unknown): type is number | string => ['number', 'string'].includes(typeof type);
const MISSION_REWARD = shape.record({ missionType: shape.where(isMissionType, ''), amount: shape.count(0) });
const SAVED_REWARDS = shape.record({
  hard: shape.count(0),
  soft: shape.count(),
  kingsCup: shape.count(),
  lightningRush: shape.count(),
  mission: shape.optional(shape.list(MISSION_REWARD)),
});

interface RunningGameEvents {
  beforeStartActions: [];
  showMessage: [key: string];
  rewardHard: [amount: number];
  rewardSoft: [amount: number, extra: unknown];
  outcome: [outcome: Outcome];
  /** The outcome is known, and no window is in the way of showing it. */
  haveOutcome: [outcome: Outcome];
  stop: [];
  WrongWord_Booster: [];
  openWord: [];
}

/** What a level will pay. It is collected while the level runs and given when the level is won. */
export abstract class GameRewards extends EventEmitter<RunningGameEvents> {
  static readonly REWARD_HARD = 'hard';
  static readonly REWARD_SOFT = 'soft';
  static readonly REWARD_STICKERS = 'stickers';
  static readonly REWARD_BOOSTERS = 'boosters';
  static readonly REWARD_EXP = 'exp';
  static readonly EXP_PRIZE = 1;
  static readonly HARD_LEVEL_EXP_PRIZE = 3;
  static readonly DANGER_REWARD = 15;

  rewards: LevelRewards = { hard: 0 };
  /** Coins for a won level of this kind; none on a bonus level, which pays what was collected. */
  basicReward = 0;

  constructor(readonly level: Level) {
    super();
  }

  /** Another way to play the same levels, such as for points. */
  abstract getMode(): string;

  protected setupRewards(saved?: RewardRecord): void {
    this.setBasicReward();
    const { stickersBook, exp } = vandrel;
    const { level } = this;
    if (level.isRegular() && !level.isBonus()) {
      if (exp.isAvailable()) {
        this.rewards.exp = level.isHard() ? GameRewards.HARD_LEVEL_EXP_PRIZE : GameRewards.EXP_PRIZE;
      }
      if (stickersBook?.isAvailable() && !stickersBook.isCompleted()) {
        this.rewards.stickers = stickersBook.getLevelReward();
      }
    }
    const { hard, soft, mission, kingsCup, lightningRush, ...ofFeatures } = readAs(
      shape.table(shape.unknown()),
      saved,
    );
    const checked = readAs(SAVED_REWARDS, { hard, soft, mission, kingsCup, lightningRush }, (field) =>
      throwAsync(`The level's save has a broken reward: ${field}`),
    );
    Object.assign(this.rewards, ofFeatures, checked);
    if (this.hasDanger()) this.rewards.hard ||= GameRewards.DANGER_REWARD;
  }

  setBasicReward(): void {
    const { level } = this;
    const isPaid =
      level.isRegular() ||
      level.isDailyCup() ||
      level.isAdsLevel() ||
      level.isBonusWorldLevel() ||
      level.isWeeklyTournamentLevel();
    const { LevelBasicReward } = RewardsConfig;
    const entry = LevelBasicReward[level.getRewardTag() ?? 'default'] ?? LevelBasicReward.default;
    this.basicReward = isPaid && !level.isBonus() && this.getMode() !== 'highscore' ? entry!.hard : 0;
  }

  /** It pays more, and is lost by leaving it. */
  hasDanger(): boolean {
    return this.level.isDanger();
  }

  /** On victory. */
  addBasicReward(): void {
    this.addHardReward(this.basicReward);
  }

  addHardReward(amount: number, silent?: boolean): void {
    this.rewards.hard = (this.rewards.hard || 0) + amount;
    if (!silent) this.trigger('rewardHard', amount);
  }

  addSoftReward(amount: number, extra?: unknown): void {
    this.rewards.soft = (this.rewards.soft || 0) + amount;
    this.trigger('rewardSoft', amount, extra);
  }

  addMissionReward(missionType: number | string, amount: number): void {
    this.rewards.mission ??= [];
    const { mission } = this.rewards;
    const entry = mission.find((reward) => reward.missionType === missionType);
    if (entry) entry.amount += amount;
    else mission.push({ missionType, amount });
  }

  getMissionRewardAmount(missionType: number | string): number {
    return this.rewards.mission?.find((reward) => reward.missionType === missionType)?.amount ?? 0;
  }

  /** A table of another game, scaled to this one. What is left of a whole number is left to chance. */
  getNormalizedLevelReward(table: AmountsByTag, referenceType: string): number {
    const base = table[this.level.getRewardTag() ?? 'default'] ?? table.default;
    const own = AVG_LEVELS_FINISHED[vandrel.config.type];
    if (!own) return base;
    const value = base * Math.min(AVG_LEVELS_FINISHED[referenceType]! / own, MAX_RATIO);
    const whole = Math.floor(value);
    return value - whole > PseudoRandom.mathRandom() ? whole + 1 : whole;
  }

  logCurrencyReward(): void {
    const { LEVEL_BASE_REWARD, LEVEL_EXTRA_REWARD } = vandrelEvents.EARN;
    const extra = this.rewards.hard - this.basicReward;
    const log = (event: string, value: number) => {
      if (value > 0) vandrel.metrics.logEvent(`${event}_${GameRewards.REWARD_HARD}`, { value });
    };
    log(LEVEL_BASE_REWARD, this.basicReward);
    log(LEVEL_EXTRA_REWARD, extra);
  }
}
