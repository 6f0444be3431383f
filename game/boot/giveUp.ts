import type { Step } from '../core/ActionPlayer';
import { ErrorHandler } from '../network/ErrorHandler';

/** No scene will come: the player gets a word and a button instead of a loading picture that never ends. */
export function giveUp(): void {
  ErrorHandler.showRestartWindow({ cause: 'unknown', isGameBroken: true });
}

/** For a step without which start-up cannot go on. Its error is still raised, and so reported. */
export function orGiveUp(step: Step): Step {
  return (next, fail) => {
    try {
      step(next, fail);
    } catch (error) {
      giveUp();
      throw error;
    }
  };
}
