import { RewardsConfig } from '../../player/rewards/RewardsConfig';
import { Forces } from '../../tutorials';
import { Environment } from '../../ui/Environment';
import { vandrel } from '../../vandrel';

declare module '../../core/config' {
  interface Availables {
    DAILY_CUP: Availability;
  }
}

const daily = {
  get available() {
    return vandrel.config.availables.DAILY_CUP;
  },
  /** Where the standings are kept up to date. */
  scenes: [Environment.SCENE_MAIN, Environment.SCENE_DAILY_CUP],
  /** By place, the first place first. */
  get rewards() {
    return RewardsConfig.DailyCup;
  },
  force: Forces.DAILY_CUP,

  // What the server is to enforce. The game reads none of it.
  get duration() {
    return vandrel.config.debugMode ? '3 minutes' : '3 hours';
  },
  cooldown: 0,
  topLimit: 25,
  statsLimit: 25,
};

export type CupConfig = typeof daily;

export const CupsConfig = {
  TYPE_DAILY: 'daily',
  TYPES: { daily } as Record<string, CupConfig>,
  IsEnabled: (type: string): boolean => type in CupsConfig.TYPES,
};
