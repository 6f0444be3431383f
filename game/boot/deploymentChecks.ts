import type { Next } from '../core/ActionPlayer';
import { throwAsync } from '../core/errors';
import { getFrameData, isLocalhost, type StoredTexts } from '../core/page';
import { vandrel } from '../vandrel';

const RU_SOURCES = ['vk', 'ok', 'mm', 'yandex', 'fotostrana', 'ombrisk', 'rustore', 'mygames'];

/** A page of one region that talks to the other region's payments server is reported; it can still be played. */
export function checkDeployment(next: Next): void {
  const { source } = connector.info;
  const { payApiURL = '' } = connector.config;
  const { ruPayApiURL, globalPayApiURL } = vandrel.config;
  if (source !== connector.ANDROID && source !== connector.TEST) {
    const isRuSource = RU_SOURCES.includes(source);
    const wrong = isRuSource ? globalPayApiURL : ruPayApiURL;
    if (wrong && payApiURL.startsWith(wrong)) {
      throwAsync(`Incorrect ru source: ${source} href: ${location.href}`);
    }
  }
  const isInsecure = location.protocol !== 'https:' && !isLocalhost() && !connector.info.isNative;
  if (vandrel.config.debugMode && isInsecure) {
    throw new Error(`The debug page must be served over https: ${location.href}`);
  }
  next();
}

/** Testers of the world's sources who opened the Russian page go to the right one. */
export function redirectDebugPage(next: Next): void {
  const { enDeployment, ruDeployment, debugMode } = vandrel.config;
  const { source, isNative } = connector.info;
  const isWrongPage =
    enDeployment &&
    ruDeployment &&
    debugMode &&
    !isNative &&
    !isLocalhost() &&
    !RU_SOURCES.includes(source) &&
    location.href.startsWith(ruDeployment);
  if (!isWrongPage) {
    next();
    return;
  }
  const target = enDeployment + location.pathname + location.search + location.hash;
  console.log(`ru deployment is for ru sources only, redirect ${source} to ${target}`);
  location.replace(target);
}

/** On some portals the game moved to another origin; what was stored there is taken along, once. */
export function importFrameSave(next: Next): void {
  const { OK, OKBRIDGE, VK, YANDEX, MM, FOTOSTRANA } = connector;
  const { enPublishUrl, name } = vandrel.config;
  const prefix = name + connector.platform.getLocalStoragePrefix();
  const storage = connector.dataLoader.getLocalStorage();
  const portals: string[] = [OK, OKBRIDGE, VK, YANDEX, MM, FOTOSTRANA];
  const isPortal = portals.includes(connector.info.source);
  if (!isPortal || !enPublishUrl || storage.getItem(prefix)) {
    next();
    return;
  }
  getFrameData(enPublishUrl, {
    prefix,
    callback: (data = {}) => {
      if (isOwnSave(data, prefix)) for (const [key, text] of Object.entries(data)) storage.setItem(key, text);
      next();
    },
  });
}

function isOwnSave(data: StoredTexts, prefix: string): boolean {
  let frameId: string | undefined;
  try {
    frameId = (JSON.parse(data[prefix] ?? '{}') as { id?: string }).id;
  } catch (error) {
    console.log('parse frameUserId error', error);
  }
  const userId = connector.platform.getUserID();
  console.log('frameUserId', frameId, 'userId', userId);
  const isOther = userId && !userId.startsWith('__') && userId !== frameId;
  if (frameId && !isOther) return true;
  console.log(`ignore frame data - ${frameId} != ${userId}`);
  return false;
}
