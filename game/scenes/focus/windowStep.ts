import type { Node } from '#engine';
import { vandrel } from '../../vandrel';
import type { FocusStep } from './FocusManager';

/** The step of a focus that opens a window and goes on when the window is gone. */
export function windowStep(open: () => Node): FocusStep {
  return (next) => {
    vandrel.focusManager.onceNoWindowsListener = next;
    open();
  };
}
