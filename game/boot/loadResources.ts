import { director } from '#engine';
import { Messages } from '../bundles/Messages';
import { ActionPlayer, atOnce, type Next } from '../core/ActionPlayer';
import { throwAsync } from '../core/errors';
import { resolutions } from '../media/resolutions';
import { ConsoleStream } from '../network/ConsoleStream';
import { ErrorHandler } from '../network/ErrorHandler';
import { orGiveUp } from '../network/giveUp';
import { Settings } from '../player/account/Settings';
import { TYPES } from '../player/store/storageKeys';
import { LoaderScene } from '../scenes/loader/LoaderScene';
import { Shaders } from '../ui/shaders/Shaders';
import { vandrel } from '../vandrel';
import { isSlowPlatform } from './portals';
import { ResourceProcessor } from './ResourceProcessor';
import { checkWebpSupport } from './webp';

/** Calls back when everything that the first scene needs is there. */
export function loadResources(callback: Next): void {
  const language = ActionPlayer.serial([waitForPlatform, chooseFirstLanguage]);
  let started = 0;
  new ActionPlayer([
    ActionPlayer.parallel([language, checkWebpSupport]),
    orGiveUp((next) => {
      started = Date.now();
      showLoader(next);
    }),
    loadAlwaysNeeded,
    orGiveUp(
      atOnce(() => {
        failOnRequest();
        ConsoleStream.sendLoadingTime(`loaderScene ${Date.now() - started}ms`);
      }),
    ),
  ]).play(callback);
}

function waitForPlatform(next: Next): void {
  if (isSlowPlatform()) connector.platform.whenConnected(LoaderScene.track('platform', next));
  else next();
}

/** New players begin in the default language and are asked once the game is there. */
function chooseFirstLanguage(next: Next): void {
  const { settings, user, config } = vandrel;
  const language = Settings.getDefaultLanguage();
  const isOpen = user.isFirstSession() || connector.info.source === connector.YANDEX;
  if (!isOpen || settings.language === language || config.importMode) {
    next();
    return;
  }
  settings.setLanguage(language);
  Messages.loadLanguage(language, LoaderScene.track('language', next));
}

function showLoader(next: Next): void {
  const { resolution, config } = vandrel;
  resolution.setupResolutionScale();
  const needsWebp = resolutions[resolution.resolutionName!]?.webp;
  if (connector.info.isNative && needsWebp && !config.webpSupport) throwAsync('Error no webp supported');
  performance.mark('the loader scene comes');
  const { names, lazyUrls } = ResourceProcessor.calcFirstNeeds();
  const finish = () => {
    performance.mark('its files are there');
    next();
  };
  director.runScene(new LoaderScene(names, finish, lazyUrls));
  // The map greys what is locked. Later the page would wait for every picture that is on its way to the GPU.
  Shaders.initialize();
  if (!vandrel.user.isFirstSession()) Shaders.getProgram(Shaders.GRAYSCALE_SPRITE_KEY);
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

/** Testers store this key to see, once, what a start that fails looks like and reports. */
function failOnRequest(): void {
  const { dataLoader } = vandrel;
  if (!dataLoader.hasKey(TYPES.THROWERROR)) return;
  dataLoader.remove(TYPES.THROWERROR);
  throw new Error('test error on load');
}
