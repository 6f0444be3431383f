import { scheduleDays } from '../core/schedules';
import { Missions, SEMAPHORE_COOLDOWNS } from '../missions/model/registry';
import { Offers } from '../shop/offers';

/** For a game that is just being launched: its first players wait for no weekday and no pause. */
export function applyLaunchConfig(): void {
  for (const mission of Object.values(Missions)) {
    if (mission?.schedule)
      Object.assign(mission, { duration: `${scheduleDays(mission.schedule)} days`, fixedFinish: true });
    delete mission?.schedule;
    delete mission?.cooldown;
  }
  for (const offer of Offers.list()) Object.assign(offer, { schedule: undefined, cooldown: undefined });
  for (const semaphore of Object.keys(SEMAPHORE_COOLDOWNS))
    SEMAPHORE_COOLDOWNS[Number(semaphore)] = '1 second';
}
