import { Scenes } from '../../scenes/stage/Scenes';
import { vandrel } from '../../vandrel';
import { type Placement, Placements } from './Placements';

const { ONSHOW_OR_STARTUP, INTERMEDIATE_OR_AFTER_FINISH } = Placements;
const { FREE_FOCUS, FREE_FOCUS_MAIN, FREE_FOCUS_GAME, FREE_FOCUS_OTHER } = Placements;

/** The game's own. Where priorities are equal, the place in this list decides. */
Object.assign(Placements.ENTRIES, {
  displaySceneIntro: {
    type: FREE_FOCUS,
    priority: 100,
    filter: () => !Scenes.GetRunningScene()!.introShown,
    action() {
      const scene = Scenes.GetRunningScene()!;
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
    filter: () => vandrel.Game.currentGame,
    action: () => vandrel.Game.currentGame!.counter.trigger(),
  },
  startTutorialScenario: {
    type: FREE_FOCUS_MAIN | FREE_FOCUS_OTHER,
    priority: -1000,
    filter: () => vandrel.tutorial.getAvailableScenario(),
    action: () => vandrel.tutorial.startScenario(),
  },
} satisfies Record<string, Placement>);
