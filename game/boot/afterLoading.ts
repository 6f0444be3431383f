import { director, endDecodingAhead, renderState } from '#engine';
import { Messages } from '../bundles/Messages';
import type { Next } from '../core/ActionPlayer';
import { getRequestParameters } from '../core/addresses';
import { waitNoMore } from '../core/callbacks';
import { afterAllLoadingFinish } from '../core/initialized';
import { vandrelEvents } from '../core/vandrelEvents';
import { Level } from '../levels/model/Level';
import { ErrorHandler } from '../network/ErrorHandler';
import { giveUp } from '../network/giveUp';
import { FraudDetector } from '../player/stats/FraudDetector';
import type { DataLoader } from '../player/store/DataLoader';
import { LoaderScene } from '../scenes/loader/LoaderScene';
import { Plot } from '../scenes/stage/Plot';
import { BannerAd } from '../shop/ads';
import { PromoCodes } from '../shop/promo/PromoCodes';
import { PushHelper } from '../social/pushes/PushHelper';
import { LocalizationManager } from '../ui/text/LocalizationManager';
import { vandrel } from '../vandrel';
import { LogTimeStart } from './LogTimeStart';
import { limitConversions } from './portals';

const RESOLUTION_TIMEOUT_MS = 2000;
/** By what `classify` of the payments' history answers. */
const PAYERS = ['none', 'weak', 'medium', 'whale', 'bigwhale'];

/** All that the first scene needs is there: the late services, and the scene. */
export function afterResourceLoaded(): void {
  const { config, metrics } = vandrel;
  document.title = Messages.get(config.name);
  LogTimeStart.active.stop();
  vandrel.abExperiments.updateGroups();
  if (getRequestParameters().testLoadingTime) {
    // After a quick start the page's own picture still covers everything.
    vandrel.resolution.showCanvas();
    const scene = director.getRunningScene();
    if (scene instanceof LoaderScene) scene.stay();
    vandrel.notification.create('Loading finished', { onTop: true });
    return;
  }
  LocalizationManager.run();
  metrics.logEvent(vandrelEvents.STATS.APP_INITIALIZE);
  metrics.logEvent(vandrelEvents.DEBUG.RENDER_TYPE + renderState.type);
  ErrorHandler.logContextLostReloads();
  vandrel.newVersionChecker.processVersionChange();
  logStorageHealth(vandrel.dataLoader);
  vandrel.flags.update();
  vandrel.promoCodes = new PromoCodes();
  vandrel.bannerAd = new BannerAd();
  vandrel.fraudDetector = new FraudDetector();
  limitConversions();
  keepMetricsCurrent();
  connector._metrics.start();
  metrics.sendEvents();
  PushHelper.start();
  vandrel.scoring.start();

  vandrel.focusManager.distract({
    focus: 'afterAllLoadingFinish',
    actions: [
      waitForResolution,
      (next) => {
        afterAllLoadingFinish();
        vandrel.userDelete.checkDeletion(next);
      },
      openFirstScene,
      (next) => {
        endDecodingAhead();
        next();
      },
      leaveOnlyWithScene,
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

/** A snapshot that a tool has loaded goes on in its level, and in the ad that was running there. */
function openFirstScene(next: Next): void {
  const { scene, ads } = vandrel.loadedSnapshot ?? {};
  if (!scene) {
    Plot.onStartup(next);
    return;
  }
  vandrel.meta.switchLocation(scene.location);
  const level = new Level(scene.episodeNo, scene.levelNo, { type: scene.levelType });
  const ad = { limit: 'interstitial', placement: 'inter_inactive' };
  level.play(() => (ads?.running ? vandrel.rewardedAdsManager.showInterstitial(ad, next) : next()));
}

/** A step of a focus that fails counts as done, also the one that should have opened the first scene. */
function leaveOnlyWithScene(next: Next): void {
  if (director.getRunningScene() instanceof LoaderScene) giveUp();
  else next();
}

/** What each event tells of the player follows them through the run. */
function keepMetricsCurrent(): void {
  const { user, metrics, country, environment, settings, paymentsHistory } = vandrel;
  const update = () => {
    user.updateMetrics();
    metrics.setPayer(PAYERS[paymentsHistory.classify()] ?? PAYERS[0]!);
    connector._metrics.setBaseParameters(metrics.getBaseParameters());
  };
  const checkCheater = () => {
    if (!user.cheater) return;
    connector._conversions.setEnabled(false);
    connector._predictionManager.disable();
  };
  country.on('update', update);
  paymentsHistory.onAddPaymentListeners.metrics = update;
  environment.on('update', update);
  settings.on('updateLanguage', update);
  vandrel.gameLevel?.on('changeLevel', update);
  for (const react of [update, checkCheater]) {
    user.on('updateCheater', react);
    react();
  }
}

function logStorageHealth({ localStorage, checksumMatch, hadUserFromStart }: DataLoader): void {
  const { metrics } = vandrel;
  const { LOCAL_STORAGE, CLEARANCE } = vandrelEvents.DEBUG;
  const log = (isFine: boolean, what: string) =>
    metrics.logEvent((isFine ? LOCAL_STORAGE.OK : LOCAL_STORAGE.ERROR) + what);
  if (localStorage.supported !== undefined) log(localStorage.supported, '-initialized');
  if (localStorage.supported === false) metrics.logEvent(CLEARANCE.LOCALSTORAGE_UNSUPPORTED);
  if (checksumMatch !== undefined) log(checksumMatch, '-checksum');
  const { serverBetterOnFirstSync } = connector.synchronizer;
  if (!hadUserFromStart && serverBetterOnFirstSync) metrics.logEvent(LOCAL_STORAGE.CLEARED);
}
