import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import type { Next } from '../../core/ActionPlayer';
import { hideAfterFlights } from '../../hud/aims/hideAfterFlights';
import { RewardWindow } from '../../levels/rewards/RewardWindow';
import type { RewardsList } from '../../player/rewards/RewardsList';
import { windowStep } from '../../scenes/focus/windowStep';
import { type GuideOptions, GuideWindow } from '../../system/prompts/GuideWindow';
import { vandrel } from '../../vandrel';
import type { KingsCupMission } from './KingsCupLogic';
import { KingsCupWindow } from './KingsCupWindow';

const FOCUS = 'KingsCupWelcome';
const WELCOME_DELAY_MS = 300;

export function describeKingsCupRules(): GuideOptions {
  const bundle = bundles.kingscupruleswindow!;
  return {
    name: 'KingsCupRulesWindow',
    title: 'KingsCupRulesWindow.title',
    bundle,
    stagesContent() {
      return this.createSpineStages(Array(3).fill(bundle.jsons.rules_json));
    },
  };
}

/** The present that the player has got for joining, the rules, and the table. */
export function showWelcome(mission: KingsCupMission, present: RewardsList, done?: Next): void {
  const { focusManager, timeouts } = vandrel;
  focusManager.display({
    focus: FOCUS,
    stack: true,
    actions: [
      (next) => void timeouts.setTimeout(next, WELCOME_DELAY_MS),
      windowStep(() => new RewardWindow(present, { title: Messages.get('KingsCupRewardWindow.Title') })),
      (next) => {
        focusManager.hideControlsWhileFocused(present.listControls());
        // A booster is still flying to it.
        hideAfterFlights('play_button', FOCUS);
        next();
      },
      windowStep(() => new GuideWindow(describeKingsCupRules())),
      windowStep(() => new KingsCupWindow(mission)),
      (next) => {
        next();
        done?.();
      },
    ],
  });
}
