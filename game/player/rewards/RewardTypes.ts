import { toArray } from '../../core/lists';
import { vandrel } from '../../vandrel';
import { RewardType } from './RewardType';

export type RewardMembers = Partial<RewardType> & ThisType<RewardType>;

/** Every kind of reward by its key in reward records. Whoever owns a kind registers it while the game loads. */
export const RewardTypes: Record<string, RewardType> = {};

/** The first key is the kind's name, the others mean the same. */
export function registerReward(keys: string | string[], members: RewardMembers): RewardType {
  const names = toArray(keys);
  // Not a copy: its owner may fill it further.
  const type: RewardType = Object.setPrototypeOf(members, RewardType.prototype);
  type.type = names[0]!;
  for (const name of names) {
    if (RewardTypes[name] && vandrel.config.debugMode) {
      console.warn(`Reward type "${name}" registered twice, the later registration wins`);
    }
    RewardTypes[name] = type;
  }
  return type;
}
