import { director } from '#engine';
import { ActionPlayer, type Next } from '../core/ActionPlayer';
import { throwAsync } from '../core/errors';
import { ErrorHandler } from '../network/ErrorHandler';
import { Settings } from '../player/Settings';
import { LoaderScene } from '../scenes/LoaderScene';
import { vandrel } from '../vandrel';
import { ResourceProcessor } from './ResourceProcessor';
import { checkWebpSupport } from './webp';

/** Calls back when everything that the first scene needs is there. */
export function loadResources(callback: Next): void {
  new ActionPlayer([
    ActionPlayer.parallel([chooseFirstLanguage, checkWebpSupport]),
    showLoader,
    loadAlwaysNeeded,
  ]).play(callback);
}

/** New players begin in the default language and are asked once the game is there. */
function chooseFirstLanguage(next: Next): void {
  const { settings, user, config } = vandrel;
  const language = Settings.getDefaultLanguage();
  if (!user.isFirstSession() || settings.language === language || config.importMode) {
    next();
    return;
  }
  settings.setLanguage(language);
  vandrel.Messages.loadLanguage(language, LoaderScene.track('language', next));
}

function showLoader(next: Next): void {
  const { resolution, config } = vandrel;
  resolution.setupResolutionScale();
  if (connector.info.isNative && !config.webpSupport) throwAsync('Error no webp supported');
  const started = Date.now();
  const scene = new LoaderScene(ResourceProcessor.calcProbablyNeed(), () => {
    vandrel.consoleStream.sendLoadingTime(`loaderScene ${Date.now() - started}ms`);
    next();
  });
  director.runScene(scene);
}

function loadAlwaysNeeded(next: Next): void {
  const needed = ResourceProcessor.calcAlwaysNeed();
  vandrel.bundleLoader.loadBundles(needed, {
    onSuccess: next,
    onFailure: (errors) => {
      ErrorHandler.showRestartWindow({ errors, onRetry: () => loadAlwaysNeeded(next) });
    },
  });
}
