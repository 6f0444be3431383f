import { imageDecoding, loader } from '#engine';
import { ActionPlayer, type Next } from '../core/ActionPlayer';
import { orGiveUp } from '../network/giveUp';
import { DataLoader } from '../player/store/DataLoader';
import { BackwardCompatibility } from '../player/versions/BackwardCompatibility';
import { DataVersion } from '../player/versions/DataVersion';
import { PlatformLogic } from '../social/platform/PlatformLogic';
import { vandrel } from '../vandrel';
import { checkDeployment, importFrameSave, redirectDebugPage } from './deploymentChecks';
import { onPlatformStart } from './platformStart';
import { canDecodeBitmaps, initServiceWorker } from './portals';

declare global {
  var connectorInitStarted: boolean | undefined;
  var connectorInited: boolean | undefined;
  var onConnectorInitStart: (() => void) | undefined;
  var onConnectorInit: (() => void) | undefined;
}

/** From the engine's first turn to the first scene. The engine calls this once. */
export function onStart(): void {
  console.log('game started');
  performance.mark('the game script has run');
  document.title = vandrel.config.title;
  loader.noCache = Boolean(vandrel.config.noCache);
  new ActionPlayer([
    waitForConnectorStart,
    orGiveUp((next) => {
      vandrel.dataLoader = new DataLoader();
      vandrel.dataVersion = new DataVersion();
      vandrel.backwardCompatibility = new BackwardCompatibility();
      next();
    }),
    waitForConnector,
    checkDeployment,
    redirectDebugPage,
    importFrameSave,
    orGiveUp((next) => {
      performance.mark('the connector is ready');
      loader.isNativeHost = connector.info.isNative;
      imageDecoding.ENABLE_CREATE_IMAGE_BITMAP = canDecodeBitmaps();
      vandrel.platformLogic = PlatformLogic.create();
      vandrel.platformLogic.onInitialize();
      onPlatformStart();
      initServiceWorker();
      next();
    }),
  ]).play();
}

/** The connector comes after the game and cannot be missing: these two waits alone have no end of their own. */
function waitForConnectorStart(next: Next): void {
  if (globalThis.connectorInitStarted) next();
  else globalThis.onConnectorInitStart = next;
}

function waitForConnector(next: Next): void {
  if (globalThis.connectorInited) next();
  else globalThis.onConnectorInit = next;
}
