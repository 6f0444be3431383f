import { addEntries } from '../../core/addEntry';
import { findSideBar } from '../../hud/sidebar';
import { getRunningScene } from '../../media/runningScene';
import { Environment } from '../../ui/Environment';
import { levels, vandrel } from '../../vandrel';
import { WordGame } from '../../words/WordGame';
import { Placements } from './Placements';

declare module '../../core/config' {
  interface Availables {
    CREATE_SHORTCUT: Availability;
    JOIN_GROUP: Availability;
    CHECK_CONNECTION: Availability;
  }
}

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
  createShortcut: {
    type: FREE_FOCUS_MAIN,
    throttled: true,
    interval: '10 minutes',
    filter: () =>
      !vandrel.config.features.includes('shortcut_mission') &&
      connector.platform.canCreateShortcut() &&
      vandrel.user.checkAvailable(vandrel.config.availables.CREATE_SHORTCUT),
    action: () => connector.platform.createShortcutCallback(),
  },
  joinGroup: {
    type: FREE_FOCUS_MAIN,
    throttled: true,
    interval: '7 days',
    delayFromStart: '10 minutes',
    filter: () =>
      connector.social.isSupportsNativeCommunityJoin &&
      vandrel.user.checkAvailable(vandrel.config.availables.JOIN_GROUP),
    action: () => connector.social.joinCommunityNativeCallback(() => {}),
  },
  showRestore: {
    type: FREE_FOCUS,
    filter: () => vandrel.paymentsLogic.pendingPurchaseToRestore,
    action: () => vandrel.paymentsLogic.showRestore(),
  },
  sideBarIcons: {
    type: FREE_FOCUS,
    action: () => vandrel.sideBar.resetOnFreeFocus(),
  },
  /** Without a bar on the scene this and `toolbarForce` would take the focus again and again, for nothing. */
  sideBarForce: {
    type: FREE_FOCUS,
    priority: 7,
    throttled: true,
    filter: () =>
      !vandrel.environment.isGameScene() &&
      vandrel.sideBar.anyIconWithForceIndex() !== undefined &&
      findSideBar(),
    action: () => vandrel.sideBar.showAnyForce(),
  },
  /** Stages of the level that waited for a window to close. */
  triggerGameCounter: {
    type: FREE_FOCUS_GAME,
    filter: () => WordGame.currentGame,
    action: () => WordGame.currentGame!.counter.trigger(),
  },
  toolbarForce: {
    type: FREE_FOCUS_MAIN,
    throttled: true,
    filter: () => vandrel.toolbar.onGetView() && vandrel.toolbar.anyItemWithForce(),
    action: () => vandrel.toolbar.showAnyForce(),
  },
  localPushes: {
    type: ONSHOW_OR_STARTUP,
    action: () => vandrel.user.sendLetsPlayPush(),
  },
  /** The focus is never given back: the window only reloads the page. */
  showTwoTabsWindow: {
    type: FREE_FOCUS | Placements.SYSTEM_FAULT,
    priority: 10000,
    filter() {
      const { playInTwoTabs, TwoTabsWindow, environment } = vandrel;
      if (!playInTwoTabs.wantsTwoTabsWindow || TwoTabsWindow.showed) return false;
      const isTool =
        environment.isSceneWithPreview() || environment.hasScene([Environment.SCENE_ATLAS_ANALYZER]);
      return !isTool && getRunningScene()?.sceneComponent?.isSceneReady();
    },
    action: () =>
      vandrel.focusManager.display({
        focus: 'TwoTabsWindow',
        action: () => void new vandrel.TwoTabsWindow(),
      }),
  },
  checkConnection: {
    type: FREE_FOCUS,
    throttled: true,
    interval: '7 days',
    filter: () =>
      !vandrel.flags.nologin &&
      !connector.social.isLoggedIn() &&
      vandrel.user.checkAvailable(vandrel.config.availables.CHECK_CONNECTION),
    action: () =>
      vandrel.focusManager.display({
        focus: 'checkConnection',
        action: (next) => vandrel.SocialManager.enforceLogin(() => next(), { withWindow: true }),
      }),
  },
  friendRequests: {
    type: ONSHOW_OR_STARTUP,
    interval: '1 minute',
    action() {
      levels.friendRequests.serverReload(true);
      vandrel.FakeRequestSender.sendIfNeed();
    },
  },
  startTutorialScenario: {
    type: FREE_FOCUS_MAIN | FREE_FOCUS_OTHER,
    priority: -1000,
    filter: () => vandrel.tutorial.getAvailableScenario(),
    action: () => vandrel.tutorial.startScenario(),
  },
  savedTutorialScenario: {
    type: FREE_FOCUS_MAIN | FREE_FOCUS_OTHER,
    priority: 99,
    filter: () => vandrel.tutorial.hasSavedTutorial(),
    action: () => vandrel.tutorial.startScenario(),
  },
});
