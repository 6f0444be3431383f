import { director } from '#engine';
import { ActionPlayer, type Next } from '../core/ActionPlayer';
import { EMPTY_FUNCTION } from '../core/callbacks';
import { vandrelEvents } from '../core/vandrelEvents';
import { orGiveUp } from '../network/giveUp';
import { LoaderScene } from '../scenes/loader/LoaderScene';
import { followLogin } from '../social/login/followLogin';
import { vandrel } from '../vandrel';
import { afterResourceLoaded } from './afterLoading';
import { initSynchronizer } from './initSynchronizer';
import { loadResources } from './loadResources';
import { fitScreen, logLaunch, waitForVote, wipeGuest } from './portals';
import { createGlobalObjects } from './services';
import { waitForServer } from './waitForServer';

const AB_TIMEOUT_MS = 2000;
const CHANNEL_TIMEOUT_MS = 10000;
const SOCIAL_TIMEOUT_MS = 5000;
const SLOW_SOCIAL_TIMEOUT_MS = 10000;
/** A start that ends so soon after a return from the background goes on where the player looked away. */
const FRAMES_AFTER_RESUME = 60;

/** Makes the services, then waits for all that the first scene needs. */
export function onPlatformStart(): void {
  createGlobalObjects();
  performance.mark('the services are made');
  followPlatform();
  askPermissions();
  logLaunch();

  let lastResumeFrame = -1000;
  const resumes = vandrel.gameManager.on('resume', () => {
    lastResumeFrame = director.frameCount;
  });
  // The slowest of these ends the loading. Each has a cap but the files, which end in the restart dialog.
  const signInAndSync = ActionPlayer.serial([
    waitSocialConnect,
    (next) => initSynchronizer(LoaderScene.track('sync', next)),
  ]);
  const waits = ActionPlayer.parallel([waitForGroups, waitForChannel, signInAndSync, loadResources]);
  const finish = () => {
    performance.mark('all waits are over');
    resumes.clear();
    const isFreshFromResume = director.frameCount - lastResumeFrame <= FRAMES_AFTER_RESUME;
    const isFirstLevelHere = connector.info.source === connector.YOUTUBE && !vandrel.user.getLevel();
    vandrel.silentIntro =
      director.isPaused() || isFreshFromResume || isFirstLevelHere || Boolean(vandrel.loadedSnapshot);
    afterResourceLoaded();
  };
  new ActionPlayer([waits, orGiveUp(finish)]).play();
}

function followPlatform(): void {
  const { platform, synchronizer, cloudStorage } = connector;
  const { metrics, platformLogic } = vandrel;
  const { CONNECT, DISCONNECT } = vandrelEvents.PLATFORM;
  platform.on('changeStatus', (status: string) => {
    metrics.logEvent(status === connector.STATUS_CONNECTED ? CONNECT : DISCONNECT);
  });
  platform.on('pendingRequestsFreeze', () => metrics.logEvent(vandrelEvents.DEBUG.PENDING_REQUESTS_FREEZE));
  followLogin();
  platform.whenConnected(() => {
    fitScreen();
    platformLogic.onConnected?.();
    platformLogic.logPushes?.();
  });
  platformLogic.initGameEvents();
  platformLogic.onStart();
  // Two copies of the progress would overwrite each other.
  if (!cloudStorage.isEnabled()) synchronizer.disable();
  cloudStorage.on('disable', () => synchronizer.disable());
}

function askPermissions(): void {
  const { ads, notifications } = connector;
  const { permissions } = vandrel;
  const askAds = () => permissions.queuePermission((next) => ads.askPermission(next));
  askAds();
  ads.on('pluginChanged', askAds);
  permissions.queuePermission((next) =>
    waitForVote((isWanted) => {
      if (isWanted) notifications.askPermission(next);
      else next();
    }),
  );
}

function waitForGroups(next: Next): void {
  vandrel.abExperiments.initialize(waitForServer(AB_TIMEOUT_MS, LoaderScene.track('abExperiments', next)));
}

/** Where the player comes from is asked once, and heard again whenever the platform learns more. */
function waitForChannel(next: Next): void {
  const { user } = vandrel;
  if (!user.isFirstSession()) {
    next();
    return;
  }
  user.calcChannel(waitForServer(CHANNEL_TIMEOUT_MS, LoaderScene.track('channel', next)));
  connector.platform.on('attributionChanged', () => user.calcChannel(EMPTY_FUNCTION));
}

export function waitSocialConnect(next: Next): void {
  const { social, CRAZY } = connector;
  const done = LoaderScene.track('social', () => wipeGuest(next));
  // The first attempt may be over before anybody listens.
  if (social.getPlugin()?.status) done();
  else
    social.once(
      'changeStatus',
      waitForServer(social.oneOf(CRAZY) ? SLOW_SOCIAL_TIMEOUT_MS : SOCIAL_TIMEOUT_MS, done),
    );
}
