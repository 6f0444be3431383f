import { Messages } from '../bundles/Messages';
import { ActionPlayer, type Next } from '../core/ActionPlayer';
import { accumulate, waitNoMore } from '../core/callbacks';
import { throwAsync } from '../core/errors';
import { whenAllInitialized } from '../core/initialized';
import { vandrelEvents } from '../core/vandrelEvents';
import { getRunningScene } from '../media/runningScene';
import { Placements } from '../missions/placements/Placements';
import { corruptedSave } from '../player/sync/corruptedSave';
import { leftAccounts } from '../player/sync/leftAccounts';
import { SyncAdapters } from '../player/sync/SyncAdapters';
import { SyncUtils } from '../player/sync/SyncUtils';
import { LoaderScene } from '../scenes/loader/LoaderScene';
import { SyncPlacements } from '../system/progress/SyncPlacements';
import { settleConflict, takeConflictCopy } from '../system/progress/takeProgress';
import { vandrel } from '../vandrel';
import { waitForServer } from './waitForServer';

const ANSWER_TIMEOUT_MS = 3000;
/** Who is signed in on a new install most likely has a progress on the server. */
const FIRST_ANSWER_TIMEOUT_MS = 10000;
/** The phone could tell who it is, so there is a network, though the configuration has taken 5 seconds of these 10. */
const LATE_FIRST_ANSWER_MS = 4000;
const GROUPS_TIMEOUT_MS = 3000;
const SUCCESS_NOTICES_MS = 10000;

/** A header that loses against any copy on the server. */
const NO_PROGRESS = {
  episode: 0,
  level: 0,
  progress: 0,
  progressCompare: 0,
  exp: 0,
  repair: { room: 0, building: 0, stage: 0 },
};

/** Hands the game's tables to the synchronizer, and takes the server's copy if it is better and comes in time. */
export function initSynchronizer(callback: Next): void {
  const { synchronizer, platform, SYNC_STATUS } = connector;
  if (synchronizer.status === SYNC_STATUS.DISABLE) {
    callback();
    return;
  }
  if (vandrel.config.syncDebugUsers?.includes(platform.getUserID() ?? '')) showEveryEvent();
  follow();
  new ActionPlayer([chooseTransport, start, waitForAnswer, settle]).play(callback);
}

function showEveryEvent(): void {
  const { synchronizer } = connector;
  const show = (text: string) => vandrel.notification.create(text);
  synchronizer.on('checkSession:error', () => show('sync checkSession failed'));
  synchronizer.on('changeStatus', (status) => show(`sync status ${status}`));
  synchronizer.on('send:error', () => show('sync send failed'));
  synchronizer.on(
    'send:success',
    accumulate(SUCCESS_NOTICES_MS, () => show('sync send success')),
  );
}

function follow(): void {
  const { synchronizer, SYNC_STATUS } = connector;
  const { placements, user, metrics, config } = vandrel;
  const onFault = () => placements.run(Placements.SYSTEM_FAULT);
  synchronizer.on('checkSession:error', onFault);
  synchronizer.on('checkSession:conflict', () => {
    SyncPlacements.closeOutdated();
    // Nobody sees that this device's progress is kept: the player may be in the middle of a word.
    if (synchronizer.status === SYNC_STATUS.CONFLICT) settleConflict();
    if (synchronizer.status === SYNC_STATUS.PULL) onFault();
  });
  synchronizer.on('stream:error', throwAsync);

  let isJudged = false;
  let isSynced = false;
  synchronizer.on('changeStatus', (status) => {
    // A conflict only tells that a verdict is to come.
    if (!isJudged && status !== SYNC_STATUS.CONFLICT) {
      isJudged = true;
      if (status === SYNC_STATUS.PULL) synchronizer.serverBetterOnFirstSync = true;
      if (status === SYNC_STATUS.ERROR && config.debugMode) notifyOnFirstScene(() => 'Error saving progress');
    }
    if (status !== SYNC_STATUS.IDLE) return;
    if (leftAccounts.isProgressBorrowed() && synchronizer.findSession()) {
      // The session of an account that had sent nothing yet: it has no copy but the one that was kept here.
      synchronizer.reset();
      synchronizer.checkSession();
      return;
    }
    if (user.guest) user.setGuest(false);
    if (isSynced) return;
    isSynced = true;
    console.log('first sync');
    if (synchronizer.corrupted) metrics.logEvent(vandrelEvents.DEBUG.CLEARANCE.CORRUPTED_SERVER_BETTER);
    synchronizer.corrupted = undefined;
    corruptedSave.forget();
  });
}

/** On some portals a test group keeps its progress in the portal's own storage. */
function chooseTransport(next: Next): void {
  const { synchronizer, platform, YANDEX, MSSTART, TEST, INSTANT, SAMSUNG, VK, ARKADIUM } = connector;
  const { abExperiments } = vandrel;
  if (!platform.oneOf(YANDEX, MSSTART, TEST, INSTANT, SAMSUNG, VK, ARKADIUM)) {
    next();
    return;
  }
  const choose = () => {
    abExperiments.updateGroups();
    if (abExperiments.getAB('platformsync')?.getGroup() === 'A') {
      connector.config.platformsync = true;
      synchronizer.initialize();
      synchronizer.connect();
    }
    next();
  };
  abExperiments.initialize(waitNoMore(GROUPS_TIMEOUT_MS, choose));
}

function start(next: Next): void {
  const { synchronizer } = connector;
  synchronizer.corrupted = corruptedSave.isKnown();
  if (synchronizer.corrupted) {
    corruptedSave.remember();
    // Or a full push that still waits would replace the sound copy on the server.
    synchronizer.transport.reset();
  }
  synchronizer.start({
    adapters: SyncAdapters as Omit<typeof SyncAdapters, 'registerBySlots'>,
    progressComparator: SyncUtils.progressComparator,
    noProgress: NO_PROGRESS,
    // However far another account has got here, the player goes on with what is their own.
    getHeader: () => ({
      ...SyncUtils.getHeader(),
      ...(synchronizer.corrupted || leftAccounts.isProgressBorrowed() ? NO_PROGRESS : {}),
    }),
    flush: () => vandrel.dataLoader.processSaveQueue(),
    // A new player's first save takes a slow phone nearly 100 ms.
    isBusy: isLoading,
  });
  leftAccounts.follow();
  next();
}

function isLoading(): boolean {
  const scene = getRunningScene();
  return scene instanceof LoaderScene && !scene.hasStayed;
}

function waitForAnswer(next: Next): void {
  const { synchronizer, social, SYNC_STATUS } = connector;
  if (synchronizer.status !== SYNC_STATUS.INIT) {
    next();
    return;
  }
  const isExpected = social.isLoggedIn() && vandrel.user.isFirstSession();
  const longestMs = isExpected ? FIRST_ANSWER_TIMEOUT_MS : ANSWER_TIMEOUT_MS;
  const cutOffMs = isExpected ? LATE_FIRST_ANSWER_MS : undefined;
  synchronizer.once(
    'changeStatus',
    waitForServer(longestMs, () => next(), cutOffMs),
  );
}

/** Whatever needs a window is left to the placements. */
function settle(next: Next): void {
  const { synchronizer } = connector;
  if (synchronizer.status === connector.SYNC_STATUS.CONFLICT) settleConflict();
  if (synchronizer.status === connector.SYNC_STATUS.PULL && !synchronizer.corrupted) {
    takeConflictCopy();
    if (isIdle()) notifyOnFirstScene(() => Messages.get('Synchronizer.SyncInNotification'));
  }
  next();
}

const isIdle = () => connector.synchronizer.status === connector.SYNC_STATUS.IDLE;

/** The texts are still loading, and a change of scenes drops what waits to be shown. */
function notifyOnFirstScene(getText: () => string): void {
  whenAllInitialized(() => vandrel.focusManager.whenFreeFocus(() => vandrel.notification.create(getText())));
}
