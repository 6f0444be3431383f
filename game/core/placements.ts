import { addInOrder } from './addInOrder';

export type OrFunction<T> = T | (() => T);

/** Moments at which the game may do something of its own accord. Each is one bit, so that an entry can add them up. */
const STARTUP = 1;
/** The app comes back from the background. */
const ONSHOW = 2;
/** A scene between levels has loaded. */
const INTERMEDIATE = 4;
const AFTER_GAME_FINISH = 16;
const FREE_FOCUS_MAIN = 32;
const FREE_FOCUS_GAME = 64;
const FREE_FOCUS_OTHER = 128;
/** Trouble with the stored progress, which can't wait for a free focus. */
const SYSTEM_FAULT = 256;

export const TRIGGERS = {
  STARTUP,
  ONSHOW,
  INTERMEDIATE,
  AFTER_GAME_FINISH,
  FREE_FOCUS_MAIN,
  FREE_FOCUS_GAME,
  FREE_FOCUS_OTHER,
  SYSTEM_FAULT,
  ONSHOW_OR_STARTUP: ONSHOW | STARTUP,
  INTERMEDIATE_OR_AFTER_FINISH: INTERMEDIATE | AFTER_GAME_FINISH,
  FREE_FOCUS: FREE_FOCUS_MAIN | FREE_FOCUS_GAME | FREE_FOCUS_OTHER,
};

/** Something that the game does of its own accord: a task in the background, or a window. */
export interface Placement {
  /** The triggers at which it is considered, added up. */
  type: number;
  /** The highest one comes first. */
  priority?: number;
  /** Asked at each of its triggers, so it must be cheap. */
  filter?(): unknown;
  /** A window takes the focus before this returns. */
  action(): void;
  /** From one start to the next, such as "7 days", also over several runs of the app. */
  interval?: OrFunction<string>;
  /** In one run of the app. */
  once?: OrFunction<boolean>;
  /** The player did not ask for it, so it keeps its distance from others like it. */
  throttled?: boolean;
  /** Not before the player has played that long. */
  delayFromStart?: OrFunction<string>;
}

/** Where priorities are equal, the place in this list decides. */
const PLACEMENT_ORDER = [
  'displaySceneIntro',
  'recalculateFlags',
  'prefabPlayerRun',
  'createShortcut',
  'joinGroup',
  'showRestore',
  'subscriptionOffer',
  'minigameNudge',
  'missionShowNewState',
  'localstorageDisabled',
  'sideBarIcons',
  'sideBarForce',
  'triggerGameCounter',
  'toolbarForce',
  'offerManagerRefresh',
  'offerManagerProcess',
  'localPushes',
  'showTwoTabsWindow',
  'userDelete',
  'checkConnection',
  'mergeRateWindow',
  'subscriptionReload',
  'missionManagerProcess',
  'missionTeaserShowing',
  'saveAfterMigrations',
  'missionFinished',
  'missionStartWindow',
  'showChatPresents',
  'subscriptionReward',
  'fallSaleWindow',
  'subscribeBot',
  'loadOldUserId',
  'syncOldUserId',
  'checkAdBlock',
  'reportScore',
  'wechatShutdown',
  'chat',
  'crossPromoMarkUpdate',
  'friendRequests',
  'startTutorialScenario',
  'savedTutorialScenario',
  'useSingleLocationMigrationNotice',
  'softConversionAlert',
  'newVersionCheck',
  'importProgressWindow',
  'syncResolveConflict',
  'cloudConflictWindow',
  'syncSocialConnectWindow',
  'sync',
  'hoseMoveNext',
  'piggyBankFullNudge',
  'kingsCupStart',
  'flyingAd',
  'updateStickersBookSeason',
  'stickersRewardWindow',
  'stickersBookTransition',
  'dailyCupReward',
  'suppliesSaleReward',
  'weeklyGoals',
  'updateRewardedPromo',
] as const;

/** `Placements.ENTRIES` */
export const PLACEMENTS: Record<string, Placement> = {};

/** Called while the owner's file loads; the entry reads its services when it is called. */
export function registerPlacement(name: (typeof PLACEMENT_ORDER)[number], entry: Placement): void {
  addInOrder(PLACEMENTS, PLACEMENT_ORDER, name, entry);
}
