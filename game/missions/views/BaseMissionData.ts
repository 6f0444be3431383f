import { RewardsConfig } from '../../player/rewards/RewardsConfig';
import { vandrel } from '../../vandrel';
import type { MissionConfig } from '../model/MissionConfig';
import { MissionWindow } from './MissionWindow';

declare module '../../core/config' {
  interface Availables {
    BASE_MISSION: Availability;
  }
}

/** A registration to build on: a race of one day in the common window. */
export function BaseMissionData() {
  return {
    available: vandrel.config.availables.BASE_MISSION,
    view: MissionWindow,
    duration: '1 day',
    prize: RewardsConfig.Tournament.places,
    teaser: true,
  } satisfies Partial<MissionConfig>;
}
