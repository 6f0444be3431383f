import type { FrameHandle } from '#engine';
import { bundles } from '../../bundles/catalogue';
import type { Next } from '../../core/ActionPlayer';
import { vandrel } from '../../vandrel';
import { WordGame } from '../../words/WordGame';

export interface Prize {
  id: string;
  readonly image?: FrameHandle;
  receive(next: Next): void;
  /** How many lots it has in the draw; one when absent. */
  probability?: number;
}

/** Key in `persist` of the node from which the prize's letter flies. */
export const HAND_OVER = 'ScoreBarAvatar';

/** By game type. */
export const PRIZES: Record<string, Prize[]> = {
  board: [
    {
      id: 'hint_booster',
      get image() {
        return bundles.reward_icons?.frames.hint_icon_png;
      },
      receive(next) {
        WordGame.currentGame?.hintBooster?.onExecute();
        next();
      },
      probability: 1,
    },
  ],
};

/** Takes away what no letter has flown from. */
export function clearHandOver(): void {
  vandrel.persist.acceptNode(HAND_OVER)?.removeFromParent();
}
