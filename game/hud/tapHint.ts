import type { Node } from '#engine';
import type { FingerView } from '../tutorials';
import { vandrel } from '../vandrel';

/** The player may find the button without it. */
const DELAY_SECONDS = 1.6;

interface Owner {
  finger?: FingerView;
}

/** The finger that calls for a tap on a button of the HUD. */
export function showTapHint(owner: Owner, target: Node): void {
  owner.finger = vandrel.FingerView.hintTap(target, { delay: DELAY_SECONDS });
}

export function hideTapHint(owner: Owner): void {
  vandrel.FingerView.remove(owner.finger);
  owner.finger = undefined;
}
