import { expect, test, vi } from 'vitest';
import { provide, startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { Placements } from './Placements';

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
  expect(vandrel.placements.listKeys(Placements[trigger])).toEqual(order.split(/\s+/));
});

test("a tool's prefab and another game's sale come up once, however often the map is free", () => {
  const [run, displayWindow] = [vi.fn(), vi.fn()];
  provide({ prefabPlayer: { run }, fallSale: { displayWindow } });
  startGame({ level: 4 }).showMap();
  for (const _ of [1, 2]) vandrel.placements.run(Placements.FREE_FOCUS_MAIN);
  expect([run.mock.calls.length, displayWindow.mock.calls.length]).toEqual([1, 1]);
});

const strangers: [config: object, source: string, windows: string[]][] = [
  [{}, 'wechat', []],
  [{ name: 'quonder' }, 'android', []],
  [{ name: 'quonder' }, 'wechat', ['WechatShutdownWindow']],
  [{ type: 'merge' }, 'android', ['RateWindow']],
];
test.each(strangers)('the game %j on %s opens %j', (config, source, windows) => {
  const app = startGame({ level: 4 });
  app.showMap();
  vi.spyOn(vandrel.RateWindow, 'CanRate').mockReturnValue(true);
  Object.assign(vandrel.config, config);
  connector.info.source = source;
  vandrel.placements.run(Placements.FREE_FOCUS_MAIN);
  expect(app.windows.map((window) => window.constructor.name)).toEqual(windows);
});
