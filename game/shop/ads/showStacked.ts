import type { Node } from '#engine';
import { once } from '../../core/callbacks';
import { windowStep } from '../../scenes/focus/windowStep';
import { vandrel } from '../../vandrel';

/**
 * Opens a window over whatever holds the screen. `done` runs once its focus is free again, and also when the focus was
 * refused or taken away: an ad's request waits for it, and no other ad could run meanwhile.
 */
export function showStacked(focus: string, open: () => Node, done: () => void): void {
  const { focusManager } = vandrel;
  const finish = once(done);
  const finishIfLost = () => {
    if (focusManager.findFocus(focus)) return;
    watching.clear();
    finish();
  };
  const release = (next: () => void) => {
    watching.clear();
    next();
    finish();
  };
  const watching = focusManager.on('changeFocus', finishIfLost);
  focusManager.display({ focus, stack: true, actions: [windowStep(open), release] });
  finishIfLost();
}
