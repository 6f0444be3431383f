import { director, renderer } from '#engine';
import { ActionPlayer, type Next } from '../core/ActionPlayer';
import { waitNoMore } from '../core/callbacks';
import { afterAllLoadingFinish } from '../core/initialized';
import { vandrelEvents } from '../core/vandrelEvents';
import { ErrorHandler } from '../network/ErrorHandler';
import { DataLoader } from '../player/DataLoader';
import { LoaderScene } from '../scenes/LoaderScene';
import { Plot } from '../scenes/Plot';
import { PlatformLogic } from '../social/PlatformLogic';
import { LocalizationManager } from '../ui/LocalizationManager';
import { Shaders } from '../ui/Shaders';
import { vandrel } from '../vandrel';
import { checkDeployment, importFrameSave, redirectDebugPage } from './deploymentChecks';
import { LogTimeStart } from './LogTimeStart';
import { loadResources } from './loadResources';
import * as neutral from './neutral';
import { createGlobalObjects } from './services';

const AB_TIMEOUT_MS = 2000;
const CHANNEL_TIMEOUT_MS = 10000;
const SOCIAL_TIMEOUT_MS = 5000;
const RESOLUTION_TIMEOUT_MS = 2000;
/** A start that ends so soon after a return from the background goes on where the player looked away. */
const FRAMES_AFTER_RESUME = 60;

declare global {
  var connectorInitStarted: boolean | undefined;
  var connectorInited: boolean | undefined;
  var onConnectorInitStart: (() => void) | undefined;
  var onConnectorInit: (() => void) | undefined;
}

/** From the engine's first turn to the first scene. The engine calls this once. */
export function onStart(): void {
  console.log('game started');
  document.title = vandrel.config.title;
  new ActionPlayer([
    waitForConnectorStart,
    (next) => {
      vandrel.dataLoader = new DataLoader();
      vandrel.dataVersion = new neutral.DataVersion();
      vandrel.backwardCompatibility = new neutral.BackwardCompatibility();
      next();
    },
    waitForConnector,
    checkDeployment,
    redirectDebugPage,
    importFrameSave,
    (next) => {
      vandrel.platformLogic = PlatformLogic.create();
      vandrel.platformLogic.onInitialize();
      onPlatformStart();
      next();
    },
  ]).play();
}

function waitForConnectorStart(next: Next): void {
  if (globalThis.connectorInitStarted) next();
  else globalThis.onConnectorInitStart = next;
}

function waitForConnector(next: Next): void {
  if (globalThis.connectorInited) next();
  else globalThis.onConnectorInit = next;
}

export function onPlatformStart(): void {
  createGlobalObjects();
  const { platform, ads, notifications } = connector;
  platform.on('changeStatus', (status: string) => {
    const { CONNECT, DISCONNECT } = vandrelEvents.PLATFORM;
    vandrel.metrics.logEvent(status === connector.STATUS_CONNECTED ? CONNECT : DISCONNECT);
  });
  platform.on('pendingRequestsFreeze', () => {
    vandrel.metrics.logEvent(vandrelEvents.DEBUG.PENDING_REQUESTS_FREEZE);
  });
  platform.whenConnected(() => {
    vandrel.platformLogic.onConnected?.();
    vandrel.platformLogic.logPushes?.();
  });
  vandrel.platformLogic.initGameEvents();
  vandrel.platformLogic.onStart();

  const askAds = () => vandrel.permissions.queuePermission((next) => ads.askPermission(next));
  askAds();
  ads.on('pluginChanged', askAds);
  vandrel.permissions.queuePermission((next) => notifications.askPermission(next));

  let lastResumeFrame = -1000;
  const resumes = vandrel.gameManager.on('resume', () => {
    lastResumeFrame = director.frameCount;
  });

  // The slowest of these ends the loading; each has a cap but the resources, which end in the restart dialog.
  const waits = ActionPlayer.parallel([
    (next) => {
      vandrel.abExperiments.initialize(waitNoMore(AB_TIMEOUT_MS, LoaderScene.track('abExperiments', next)));
    },
    (next) => {
      if (!vandrel.user.isFirstSession()) next();
      else vandrel.user.calcChannel(waitNoMore(CHANNEL_TIMEOUT_MS, LoaderScene.track('channel', next)));
    },
    (next) => waitSocialConnect(LoaderScene.track('social', next)),
    loadResources,
  ]);
  new ActionPlayer(waits).play(() => {
    resumes.clear();
    const isFreshFromResume = director.frameCount - lastResumeFrame <= FRAMES_AFTER_RESUME;
    vandrel.silentIntro = director.isPaused() || isFreshFromResume;
    afterResourceLoaded();
  });
}

export function waitSocialConnect(callback: () => void): void {
  const { social } = connector;
  if (social.isConnected()) callback();
  else
    social.once(
      'changeStatus',
      waitNoMore(SOCIAL_TIMEOUT_MS, () => callback()),
    );
}

export function afterResourceLoaded(): void {
  const { config, metrics, dataLoader } = vandrel;
  document.title = vandrel.Messages.get(config.name);
  LogTimeStart.active.stop();
  vandrel.abExperiments.updateGroups();
  if (vandrel.getRequestParameters().testLoadingTime) {
    vandrel.notification.create('Loading finished');
    return;
  }
  LocalizationManager.run();
  metrics.logEvent(vandrelEvents.STATS.APP_INITIALIZE);
  metrics.logEvent(vandrelEvents.DEBUG.RENDER_TYPE + renderer.type);
  ErrorHandler.logContextLostReloads();
  vandrel.newVersionChecker.processVersionChange();
  logStorageHealth(dataLoader);
  Shaders.initialize();
  vandrel.flags.update();
  vandrel.promoCodes = new neutral.PromoCodes();
  vandrel.bannerAd = new neutral.BannerAd();
  vandrel.fraudDetector = new neutral.FraudDetector();
  connector._metrics.start();
  metrics.sendEvents();
  neutral.PushHelper.start();
  vandrel.scoring.start();

  vandrel.focusManager.distract({
    focus: 'afterAllLoadingFinish',
    actions: [
      waitForResolution,
      (next) => {
        afterAllLoadingFinish();
        vandrel.userDelete.checkDeletion(next);
      },
      (next) => void Plot.onStartup(next),
    ],
  });
}

function waitForResolution(next: Next): void {
  const { resolution } = vandrel;
  resolution.whenResolutionInitialized(
    waitNoMore(RESOLUTION_TIMEOUT_MS, () => {
      if (!resolution.resolutionInitialized) resolution.setupScreenResolution();
      next();
    }),
  );
}

function logStorageHealth({ localStorage, checksumMatch }: DataLoader): void {
  const { OK, ERROR } = vandrelEvents.DEBUG.LOCAL_STORAGE;
  const log = (isFine: boolean, what: string) => vandrel.metrics.logEvent((isFine ? OK : ERROR) + what);
  if (localStorage.supported !== undefined) log(localStorage.supported, '-initialized');
  if (localStorage.supported === false) {
    vandrel.metrics.logEvent(vandrelEvents.DEBUG.CLEARANCE.LOCALSTORAGE_UNSUPPORTED);
  }
  if (checksumMatch !== undefined) log(checksumMatch, '-checksum');
}
