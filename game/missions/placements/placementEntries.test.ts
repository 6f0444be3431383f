/*
 * Compares the order of the game's own entries, for four triggers, with lists kept by hand.
 * `startGame` boots the game, then `listKeys` gives the names by priority, equal ones in order of
 * registration. Filters, waits and focus play no part in that list, so a name in it need not start
 * in a real turn.
 */
import { expect, test } from 'vitest';
import { startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { Placements } from './Placements';

/**
 * Shared by two rows: both are filtered from one sorted list, so common names keep their relative
 * order.
 */
const FAULTS = 'importProgressWindow syncResolveConflict showTwoTabsWindow syncOldUserId';

const orders: [trigger: 'STARTUP' | 'ONSHOW' | 'SYSTEM_FAULT' | 'FREE_FOCUS_MAIN', order: string][] = [
  [
    'STARTUP',
    `cloudConflictWindow recalculateFlags localPushes subscriptionReload subscribeBot loadOldUserId reportScore
    friendRequests newVersionCheck`,
  ],
  [
    'ONSHOW',
    `cloudConflictWindow recalculateFlags localPushes subscriptionReload loadOldUserId reportScore chat friendRequests
    newVersionCheck sync`,
  ],
  ['SYSTEM_FAULT', `${FAULTS} cloudConflictWindow syncSocialConnectWindow`],
  [
    'FREE_FOCUS_MAIN',
    `${FAULTS} wechatShutdown missionShowNewState useSingleLocationMigrationNotice softConversionAlert
    cloudConflictWindow missionFinished displaySceneIntro savedTutorialScenario fallSaleWindow syncSocialConnectWindow
    hoseMoveNext localstorageDisabled sideBarForce missionStartWindow minigameNudge missionManagerProcess
    missionTeaserShowing saveAfterMigrations stickersRewardWindow offerManagerRefresh showChatPresents kingsCupStart
    createShortcut joinGroup showRestore subscriptionOffer sideBarIcons toolbarForce offerManagerProcess userDelete
    checkConnection mergeRateWindow subscriptionReward checkAdBlock crossPromoMarkUpdate piggyBankFullNudge flyingAd
    dailyCupReward suppliesSaleReward weeklyGoals updateRewardedPromo stickersBookTransition prefabPlayerRun
    startTutorialScenario updateStickersBookSeason`,
  ],
];
test.each(orders)('an entry that is lost or moved changes what comes first at %s', (trigger, order) => {
  startGame();
  // Line breaks and indents inside the templates count as one gap; a blank at either end would add
  // an empty name.
  expect(vandrel.placements.listKeys(Placements[trigger])).toEqual(order.split(/\s+/));
});
