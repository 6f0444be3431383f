import type { Step } from '../core/ActionPlayer';
import { ErrorHandler } from './ErrorHandler';

/** No scene will come: the player gets a word and a button instead of a screen that never moves. */
export function giveUp(): void {
  ErrorHandler.showRestartWindow({ cause: 'unknown', isGameBroken: true });
}

/** For work without which no scene can come. Its error is still raised, and so reported. */
export function doOrGiveUp<T>(work: () => T): T {
  try {
    return work();
  } catch (error) {
    giveUp();
    throw error;
  }
}

/** As `doOrGiveUp`, for a step. */
export function orGiveUp(step: Step): Step {
  return (next, fail) => doOrGiveUp(() => step(next, fail));
}
