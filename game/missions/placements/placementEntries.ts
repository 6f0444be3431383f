import { addEntries } from '../../core/addEntry';
import { getRunningScene } from '../../media/runningScene';
import { vandrel } from '../../vandrel';
import { WordGame } from '../../words/WordGame';
import { Placements } from './Placements';

const { ONSHOW_OR_STARTUP, INTERMEDIATE_OR_AFTER_FINISH } = Placements;
const { FREE_FOCUS, FREE_FOCUS_MAIN, FREE_FOCUS_GAME, FREE_FOCUS_OTHER } = Placements;

/** The game's own. Where priorities are equal, the place in this list decides. */
addEntries(Placements.ENTRIES, {
  displaySceneIntro: {
    type: FREE_FOCUS,
    priority: 100,
    filter: () => !getRunningScene()!.introShown,
    action() {
      const scene = getRunningScene()!;
      vandrel.focusManager.display({
        focus: 'Scene.intro',
        actions: [
          (next) => {
            scene.introShown = true;
            scene.sceneComponent!.playIntro(next, vandrel.silentIntro);
          },
          (next) => {
            vandrel.restoreProgress.update();
            vandrel.silentIntro = false;
            next();
          },
        ],
      });
    },
  },
  recalculateFlags: {
    type: ONSHOW_OR_STARTUP | INTERMEDIATE_OR_AFTER_FINISH,
    action: () => vandrel.flags.update(),
  },
  sideBarIcons: {
    type: FREE_FOCUS,
    action: () => vandrel.sideBar.resetOnFreeFocus(),
  },
  /** Stages of the level that waited for a window to close. */
  triggerGameCounter: {
    type: FREE_FOCUS_GAME,
    filter: () => WordGame.currentGame,
    action: () => WordGame.currentGame!.counter.trigger(),
  },
  startTutorialScenario: {
    type: FREE_FOCUS_MAIN | FREE_FOCUS_OTHER,
    priority: -1000,
    filter: () => vandrel.tutorial.getAvailableScenario(),
    action: () => vandrel.tutorial.startScenario(),
  },
});
