import type { Fields } from '../../core/records';
import { shape } from '../../core/shapes';
import type { Rewards } from '../../levels/rewards/RewardWindow';
import { RewardsList } from '../../player/rewards/RewardsList';
import { TYPES } from '../../player/store/storageKeys';
import { Product } from '../../shop/products/Product';
import { vandrel } from '../../vandrel';
import type { Mission } from './Mission';
import type { MissionType } from './MissionConfig';
import { Missions } from './registry';

/** Each is followed by the mission's event name. */
export const MISSION_EVENTS = {
  MISSION_DAU: 'mission_dau-',
  MISSION_UNLOCKED: 'mission_unlock-',
  MISSION_POINTS: 'mission_points-',
  MISSION_POINTS_DAU: 'mission_points_dau-',
  MISSION_PROGRESS: 'mission_progress-',
  MISSION_PROGRESS_DAU: 'mission_progress_dau-',
  MISSION_STAGE: 'mission_stage-',
  MISSION_FINISH: 'mission_finish-',
  MISSION_WINDOW: 'mission_window-',
  MISSION_WINDOW_DAU: 'mission_window_dau-',
  MISSION_REWARD_VALUE: 'mission_rwcost-',
  MISSION_REWARD: 'mission_rw-',
  MISSION_PROLONGATION: 'mission_prolongation-',
  MISSION_START: 'mission_start-',
  MISSION_END: 'mission_end-',
  MISSION_ACTION: 'mission_action-',
  MISSION_ADS: 'mission_ads-',
  MISSION_ATTENTION_ON: 'mission_attention_on-',
  MISSION_ATTENTION_OFF: 'mission_attention_off-',
  MISSION_WIN_TIME: 'mission_wintime-',
  MISSION_LOSE_TIME: 'mission_losetime-',
  MISSION_STAGE_TIME: 'mission_stagetime-',
} as const;

export type MissionEvent = (typeof MISSION_EVENTS)[keyof typeof MISSION_EVENTS];

export interface MissionEventOptions {
  /** Follows the name. */
  index?: string | number;
  value?: number;
  itemId?: string | number;
  /** Its cost becomes the value. */
  reward?: Rewards;
  /** The time that it counts for. */
  event?: number;
  /** Once a day, whatever the index. */
  once?: boolean;
}

export function logMissionEvent(mission: Mission, prefix: MissionEvent, options: MissionEventOptions): void {
  const { index, value, itemId, reward, once } = options;
  const stem = prefix + (mission.eventName ?? mission.name.toLowerCase());
  const name = index === undefined ? stem : `${stem}_${index}`;
  // What is seen after the end still counts for the mission's own last day.
  const finish = mission.finishTime(true);
  const event = finish ? Math.min(options.event ?? Date.now(), finish - 1) : options.event;
  const key = once && index !== undefined ? stem : undefined;
  const given = Object.entries({ value, itemId, event, key, ...(reward && describeReward(reward)) });
  const parameters = Object.fromEntries(given.filter(([, parameter]) => parameter !== undefined));
  if (once) vandrel.playSession.logEventOnce(name, parameters);
  else vandrel.metrics.logEvent(name, parameters);
}

function describeReward(rewards: Rewards) {
  const list = rewards instanceof RewardsList ? rewards : new RewardsList(rewards);
  const { currency, items } = list.calcCostByKind();
  const reward: Fields = {};
  for (const { type } of list.rewards) {
    const values = list.rewards.filter((one) => one.type === type).map(({ value }) => value);
    reward[type] = values.length > 1 ? values : values[0];
  }
  const toUsd = (cost: number) => Math.round(100 * cost * Product.HARD_TO_USD) / 100;
  return {
    value: currency + items,
    details: { reward, usd: { currency: toUsd(currency), items: toUsd(items) } },
  };
}

/** By type: when a prize was last taken, and the highest place or stage of that day. */
const DAILY_REWARDS = shape.table(
  shape.optional(shape.record({ day: shape.amount(0), max: shape.amount(0) })),
);

export function logDailyReward(type: MissionType, place: number): void {
  const { dataLoader } = vandrel;
  const record = dataLoader.read(TYPES.MISSIONS_DAILY_REWARD, DAILY_REWARDS);
  record[type] = { day: Date.now(), max: Math.max(record[type]?.max ?? 0, place) };
  dataLoader.save(TYPES.MISSIONS_DAILY_REWARD, record);
}

export function flushDailyRewards(): void {
  const { dataLoader, metrics } = vandrel;
  for (const [type, { day, max }] of Object.entries(
    dataLoader.read(TYPES.MISSIONS_DAILY_REWARD, DAILY_REWARDS),
  )) {
    const config = Missions[type];
    if (config) metrics.logEvent(MISSION_EVENTS.MISSION_REWARD + max + config.name, { event: day });
  }
  dataLoader.save(TYPES.MISSIONS_DAILY_REWARD, {});
}
