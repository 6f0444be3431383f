import { onTestFinished, vi } from 'vitest';
import { type App, type GameStart, startGame } from '../../testing/startGame';
import { PersonalBestBotAlgorithm } from '../competition/PersonalBestBotAlgorithm';
import { Mission } from '../model/Mission';
import type { MissionConfig } from '../model/MissionConfig';
import { REGISTRATIONS } from '../model/registry';

export const [RACE, OTHER] = [900, 901];

/** Bots make 60 points a day, give or take. */
export const WEEKLY_RACE = {
  name: 'Race',
  semaphore: Mission.SEMAPHORE_ALWAYS,
  schedule: 'MON-FRI',
  competition: {
    amount: [20, 30],
    algo: PersonalBestBotAlgorithm,
    avgSpeed: 'kingscup',
    forceCoef: [90, 120],
  },
  prize: [{ hard: 100 }, { hard: 50 }],
  prepareRewardByRich: false,
} satisfies MissionConfig;

/** A game that has these types of mission and no others, over restarts too. */
export function startWithMissions(configs: Record<number, MissionConfig>, options?: GameStart): App {
  const { initialize } = Mission;
  const own = () => {
    REGISTRATIONS.clear();
    for (const [type, config] of Object.entries(configs)) REGISTRATIONS.set(Number(type), () => config);
    initialize();
  };
  // A mock is the one thing that a restart does not put back.
  const spy = vi.spyOn(Mission, 'initialize').mockImplementation(own);
  onTestFinished(() => spy.mockRestore());
  return startGame({ level: 8, coins: 0, ...options });
}
