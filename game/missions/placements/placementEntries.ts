import { addEntries } from '../../core/addEntry';
import { isMergeGame } from '../../core/gameType';
import { extractDateFromDateTime } from '../../core/intervals';
import { MISSION_TYPES } from '../../core/missionTypes';
import { vandrelEvents } from '../../core/vandrelEvents';
import type { SuppliesSaleLogic } from '../../features/supplies_sale';
import { findSideBar } from '../../hud/sidebar';
import { MenuControlButton } from '../../hud/top/ControlButtons';
import { reportScore } from '../../levels/outcome/ReportLevelOutcomeAction';
import { getRunningScene } from '../../media/runningScene';
import { SLOT_MAIN } from '../../player/store/slots';
import { Offers } from '../../shop/offers';
import { Subscription, SubscriptionWindow } from '../../shop/subscription';
import { ShopWindow } from '../../shop/window';
import { Environment } from '../../ui/Environment';
import { levels, vandrel } from '../../vandrel';
import { WordGame } from '../../words/WordGame';
import { showMainView, showView } from '../model/missionWindows';
import { Placements } from './Placements';

declare module '../../core/config' {
  interface Availables {
    CREATE_SHORTCUT: Availability;
    JOIN_GROUP: Availability;
    CHECK_CONNECTION: Availability;
  }
}

declare module '../../vandrel' {
  interface Optionals {
    /** Set by the tool that plays a single prefab. */
    prefabPlayer?: { played?: boolean; run(): void };
    /** A seasonal sale of the maker's other games. */
    fallSale?: { displayWindow(): void };
  }
}

const { ONSHOW_OR_STARTUP, INTERMEDIATE_OR_AFTER_FINISH } = Placements;
const { FREE_FOCUS, FREE_FOCUS_MAIN, FREE_FOCUS_GAME, FREE_FOCUS_OTHER } = Placements;

const isOnMapForReal = () => vandrel.environment.isMainScene() && !vandrel.config.demoMode;

function showMissionStart(): void {
  const mission = vandrel.missionManager.pendingStartWindow();
  if (mission) vandrel.missionManager.showStartWindow(mission);
}

const findKingsCup = () => vandrel.missionManager.findRunningMission(MISSION_TYPES.TYPE_KINGSCUP);
const findPiggyBank = () => vandrel.missionManager.findRunningMission(MISSION_TYPES.TYPE_PIGGY_BANK);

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
  prefabPlayerRun: {
    type: FREE_FOCUS,
    priority: -1000,
    filter: () => vandrel.prefabPlayer && !vandrel.prefabPlayer.played,
    action() {
      vandrel.prefabPlayer!.played = true;
      console.log('prefabPlayer run');
      vandrel.prefabPlayer!.run();
    },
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
  subscriptionOffer: {
    type: FREE_FOCUS_MAIN,
    throttled: true,
    interval: () => (connector.info.source === connector.OK ? '1 day' : '3 day'),
    delayFromStart: '10 minutes',
    filter: () => vandrel.subscription.needDisplayWindow(),
    action: () =>
      vandrel.focusManager.showWindow({ focus: 'SubscriptionWindow' }, () => new SubscriptionWindow()),
  },
  minigameNudge: {
    type: FREE_FOCUS_MAIN,
    priority: 4,
    throttled: true,
    interval: '10 minutes',
    filter: () => vandrel.missionManager.getPlayableMissions().length,
    action() {
      // Not in the run in which the player has seen it already.
      const mission = vandrel.missionManager
        .getPlayableMissions()
        .find(
          ({ nudgeWindow, started, needShowStartWindow }) =>
            nudgeWindow && started && needShowStartWindow !== false,
        );
      if (!mission) return;
      vandrel.focusManager.display({
        focus: 'NudgeWindow',
        action: (next) => showView(mission.nudgeWindow, mission, () => next()),
      });
    },
  },
  missionShowNewState: {
    type: FREE_FOCUS_MAIN,
    priority: 1000,
    filter: () => vandrel.missionManager.getWantToShowNewStateMission(),
    action() {
      const mission = vandrel.missionManager.getWantToShowNewStateMission()!;
      vandrel.focusManager.display({ focus: 'missionWindow', action: (next) => showMainView(mission, next) });
    },
  },
  localstorageDisabled: {
    type: FREE_FOCUS_MAIN,
    priority: 8,
    filter() {
      const { supported, alerted } = vandrel.dataLoader.localStorage;
      return supported === false && !alerted;
    },
    action() {
      vandrel.dataLoader.localStorage.alerted = true;
      vandrel.focusManager.showWindow(
        { focus: 'LocalStorageDisabledWindow' },
        () => new vandrel.LocalStorageDisabledWindow(),
      );
    },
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
  offerManagerRefresh: {
    type: FREE_FOCUS,
    priority: 1,
    filter: isOnMapForReal,
    action: () => vandrel.offerManager.refreshAll(),
  },
  offerManagerProcess: {
    type: FREE_FOCUS,
    throttled: true,
    filter: () => isOnMapForReal() && vandrel.offerManager.findOfferWithPendingWindow(),
    action: () => vandrel.offerManager.showPendingOffer(),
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
  userDelete: {
    type: FREE_FOCUS,
    filter: () => vandrel.userDelete.isDeleted(),
    action: () =>
      vandrel.focusManager.display({
        focus: 'UserDeleteWindow',
        action: (next) => vandrel.userDelete.checkDeletion(next),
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
  /** Games without an end of a level, after which this one asks. */
  mergeRateWindow: {
    type: FREE_FOCUS,
    throttled: true,
    filter: () => isMergeGame() && vandrel.RateWindow.CanRate(),
    action: () => vandrel.focusManager.showWindow({ focus: 'RateWindow' }, () => new vandrel.RateWindow()),
  },
  subscriptionReload: {
    type: ONSHOW_OR_STARTUP,
    action: () => vandrel.subscription.reload(),
  },
  missionManagerProcess: {
    type: FREE_FOCUS,
    priority: 2,
    throttled: true,
    delayFromStart: '1 minutes',
    filter: isOnMapForReal,
    action() {
      vandrel.missionManager.run();
      showMissionStart();
    },
  },
  missionTeaserShowing: {
    type: FREE_FOCUS,
    priority: 2,
    filter: isOnMapForReal,
    action: () => vandrel.missionManager.showTeaser(),
  },
  saveAfterMigrations: {
    type: FREE_FOCUS,
    priority: 2,
    filter() {
      const { missionManager, meta } = vandrel;
      return (
        missionManager.needSaveAfterMigration ||
        meta.needSaveAfterMigration ||
        meta.needSaveAfterSlotMigration
      );
    },
    action() {
      const { missionManager, meta, dataSlots } = vandrel;
      if (missionManager.needSaveAfterMigration) missionManager.save();
      if (meta.needSaveAfterMigration) meta.save();
      if (meta.needSaveAfterSlotMigration) dataSlots.cache.get(SLOT_MAIN)?.addUpdateTask('all');
      missionManager.needSaveAfterMigration =
        meta.needSaveAfterMigration =
        meta.needSaveAfterSlotMigration =
          false;
    },
  },
  missionFinished: {
    type: FREE_FOCUS,
    priority: 900,
    filter() {
      const { config, missionManager, environment } = vandrel;
      if (config.demoMode) return false;
      missionManager.removeSilents();
      return environment.isMainScene() && missionManager.wantsToShowCompleted();
    },
    action() {
      const mission = vandrel.missionManager.wantsToShowCompleted()!;
      vandrel.focusManager.display({
        focus: `missionCompleted${mission.name}`,
        action: (next) => mission.displayCompleted(next),
      });
    },
  },
  missionStartWindow: {
    type: FREE_FOCUS,
    priority: 6,
    throttled: true,
    filter: () => vandrel.environment.isMainScene() && vandrel.missionManager.pendingStartWindow(),
    action: showMissionStart,
  },
  showChatPresents: {
    type: FREE_FOCUS,
    priority: 1,
    filter: () =>
      vandrel.chatPresents && vandrel.environment.hasScene([Environment.SCENE_MAIN, Environment.SCENE_GAME]),
    action: () => vandrel.chat.giveRewards(),
  },
  subscriptionReward: {
    type: FREE_FOCUS_MAIN,
    throttled: true,
    interval: '1 day',
    filter: () => vandrel.subscription.isRewardReady() && Subscription.IsAvailable(),
    action() {
      const { focusManager } = vandrel;
      const options = { tab: ShopWindow.TABS.HARD_CURRENCY, attention: ['subsMonth'], finger: true };
      focusManager.showWindow({ focus: 'SubscriptionReward' }, () => new ShopWindow(options));
    },
  },
  fallSaleWindow: {
    type: FREE_FOCUS_MAIN,
    priority: 50,
    throttled: true,
    once: true,
    filter: () => vandrel.fallSale,
    action: () => vandrel.fallSale!.displayWindow(),
  },
  subscribeBot: {
    type: Placements.STARTUP,
    interval: '3 days',
    filter: () => vandrel.platformLogic.subscribeBot,
    action: () => vandrel.platformLogic.subscribeBot!(),
  },
  loadOldUserId: {
    type: ONSHOW_OR_STARTUP,
    interval: '1 hour',
    filter: () => vandrel.platformLogic.loadOldUserId && !vandrel.platformLogic.oldUserId,
    action: () => vandrel.OldUserPlacements.load(),
  },
  syncOldUserId: {
    type: FREE_FOCUS | Placements.SYSTEM_FAULT,
    priority: 10000,
    interval: '1 minute',
    filter: () => vandrel.platformLogic.oldUserId && vandrel.OldUserPlacements.canSync(),
    action: () => vandrel.OldUserPlacements.sync(),
  },
  checkAdBlock: {
    type: FREE_FOCUS_MAIN,
    throttled: true,
    filter: () => vandrel.AdBlockWindow.CanBeShown(),
    action: () =>
      connector.ads.checkAdBlockCallback((isFound) => {
        if (isFound)
          vandrel.focusManager.showWindow({ focus: 'AdBlockWindow' }, () => new vandrel.AdBlockWindow());
      }),
  },
  reportScore: {
    type: ONSHOW_OR_STARTUP,
    filter() {
      const { info, GAMESNACK, YOUTUBE, SAMSUNG } = connector;
      return info.source === SAMSUNG ? isMergeGame() : info.source !== GAMESNACK && info.source !== YOUTUBE;
    },
    action: reportScore,
  },
  wechatShutdown: {
    type: FREE_FOCUS,
    priority: 10000,
    once: true,
    filter: () => vandrel.config.name === 'quonder' && connector.info.source === connector.WECHAT,
    action: () =>
      vandrel.focusManager.showWindow(
        { focus: 'WechatShutdownWindow' },
        () => new vandrel.WechatShutdownWindow(),
      ),
  },
  chat: {
    type: Placements.ONSHOW,
    interval: '1 minute',
    action: () => vandrel.chat.load(),
  },
  crossPromoMarkUpdate: {
    type: FREE_FOCUS,
    filter: () => vandrel.crossPromo.hasMark(),
    action: () => MenuControlButton.updateAttention!(),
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
  useSingleLocationMigrationNotice: {
    type: FREE_FOCUS,
    priority: 1000,
    filter: () => vandrel.dataVersion.useSingleLocationMigrationNotice,
    action: () =>
      vandrel.focusManager.showWindow({ focus: 'pelmoraMigrationNotice' }, () => {
        vandrel.dataVersion.useSingleLocationMigrationNotice = false;
        return new vandrel.MigrationNoticeWindow();
      }),
  },
  softConversionAlert: {
    type: FREE_FOCUS,
    priority: 1000,
    filter: () => vandrel.dataVersion.hardConversionData,
    action: () =>
      vandrel.focusManager.showWindow({ focus: 'softConversionAlert' }, () => {
        const before = vandrel.dataVersion.hardConversionData;
        vandrel.dataVersion.hardConversionData = undefined;
        return new vandrel.SoftConversionWindow(before);
      }),
  },
  newVersionCheck: {
    type: ONSHOW_OR_STARTUP,
    action: () => vandrel.newVersionChecker.check(),
  },

  // The progress on the server

  importProgressWindow: {
    type: FREE_FOCUS | Placements.SYSTEM_FAULT,
    priority: 10002,
    filter: () => vandrel.SyncPlacements.wantsImport(),
    action: () => vandrel.SyncPlacements.showImport(),
  },
  syncResolveConflict: {
    type: FREE_FOCUS | Placements.SYSTEM_FAULT,
    priority: 10001,
    filter: () => vandrel.SyncPlacements.hasConflict(),
    action: () => vandrel.SyncPlacements.resolveConflict(),
  },
  cloudConflictWindow: {
    type: FREE_FOCUS | Placements.SYSTEM_FAULT | ONSHOW_OR_STARTUP,
    priority: 999,
    filter: () => vandrel.SyncPlacements.hasCloudConflict(),
    action: () => vandrel.SyncPlacements.showCloudConflict(),
  },
  syncSocialConnectWindow: {
    type: FREE_FOCUS | Placements.SYSTEM_FAULT,
    priority: 11,
    filter: () => vandrel.SyncPlacements.needsLogin(),
    action: () => vandrel.SyncPlacements.askForLogin(),
  },
  sync: {
    type: Placements.ONSHOW,
    interval: '30 seconds',
    action: () => connector.synchronizer.checkSession(),
  },
  piggyBankFullNudge: {
    type: FREE_FOCUS_MAIN,
    throttled: true,
    filter: () => findPiggyBank()?.logic.isNudgeDue(),
    action() {
      const mission = findPiggyBank()!;
      mission.logic.markNudge(extractDateFromDateTime(Date.now()));
      vandrel.metrics.logEvent(`${vandrelEvents.PIGGY_BANK}_nudge`);
      vandrel.focusManager.showWindow(
        { focus: 'PiggyBankFullNudge' },
        () => new vandrel.PiggyBankWindow(mission),
      );
    },
  },
  kingsCupStart: {
    type: FREE_FOCUS_MAIN,
    priority: 1,
    filter: () => findKingsCup()?.logic.readyToUnlock,
    action() {
      const { logic } = findKingsCup()!;
      logic.readyToUnlock = false;
      logic.startCompetition();
    },
  },
  flyingAd: {
    type: FREE_FOCUS_MAIN,
    filter: () => vandrel.flyingAd?.needUpdate(),
    action: () => vandrel.flyingAd!.update(),
  },

  // The stickers book

  updateStickersBookSeason: {
    type: FREE_FOCUS_MAIN,
    priority: -1000,
    action: () => vandrel.stickersBook?.updateSeason(),
  },
  stickersRewardWindow: {
    type: FREE_FOCUS_MAIN | FREE_FOCUS_OTHER,
    priority: 2,
    filter: () => vandrel.stickersBook?.isAvailable() && vandrel.stickersBook.newStickers?.length,
    action: () =>
      vandrel.focusManager.showWindow(
        { focus: 'StickersRewardWindow' },
        () => new vandrel.StickersRewardWindow(),
      ),
  },
  stickersBookTransition: {
    type: FREE_FOCUS_MAIN,
    priority: -999,
    filter: () => vandrel.stickersBook?.isReplaced() && vandrel.stickersBook.hasProgress(),
    action: () => vandrel.handOverStickersBook(vandrel.stickersBook!),
  },
  dailyCupReward: {
    type: FREE_FOCUS,
    throttled: true,
    filter: () => vandrel.dailyCup?.getReward(),
    action: () =>
      vandrel.focusManager.display({
        focus: 'dailyCupReward',
        action: (next) => vandrel.dailyCup!.receiveReward(next),
      }),
  },
  suppliesSaleReward: {
    type: FREE_FOCUS_MAIN,
    throttled: true,
    action() {
      const { offerManager } = vandrel;
      // A location may have a copy of the sale for itself.
      const sale = Offers[Offers.TYPES.SUPPLIES_SALE]?.logic;
      const offer = Object.values(offerManager.offers).find(
        ({ config, logic }) => config.logic === sale && (logic as SuppliesSaleLogic).isReady(),
      );
      if (offer) offerManager.showOfferWindow(offer);
    },
  },
  weeklyGoals: {
    type: FREE_FOCUS,
    throttled: true,
    filter() {
      const { weeklyGoals, environment, meta } = vandrel;
      const isOnMainMap = environment.isMainScene() && meta.selectedLocationId === meta.getMainLocationId();
      return isOnMainMap && weeklyGoals?.needShowStartWindow;
    },
    action() {
      vandrel.weeklyGoals!.needShowStartWindow = false;
      vandrel.weeklyGoals!.displayWindow();
    },
  },
  updateRewardedPromo: {
    type: FREE_FOCUS_MAIN,
    action() {
      vandrel.rewardedPromoTracker?.updateTasks();
      vandrel.rewardedPromoTracker?.showNotifications();
    },
  },
});
