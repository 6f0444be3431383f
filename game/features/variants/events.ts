import { OUTCOMES } from '../../levels/outcome/outcomes';
import type { Mission } from '../../missions';
import { vandrel } from '../../vandrel';
import { WordGame } from '../../words/WordGame';

/** By name: only the games that have these events give their types a number. */
export function findEvent(name: string): Mission | undefined {
  return vandrel.missionManager.getRunningMissions().find((mission) => mission.name === name);
}

/** Calls back after each regular level. */
export function onOutcome(callback: (isWon: boolean, game: WordGame) => void): void {
  vandrel.eventBus.on('outcome', (outcome) => {
    if (WordGame.currentGame) callback(outcome === OUTCOMES.VICTORY, WordGame.currentGame);
  });
}
