/** What start-up does differently on the portals of the web. In the app none of it runs. */
import type { Next } from '../core/ActionPlayer';
import { vandrelEvents } from '../core/vandrelEvents';
import { PlatformLogic } from '../social/platform/PlatformLogic';
import { vandrel } from '../vandrel';

const MOBAGE_PADDING = 27;
const MM_HEADER = 250;
/** Their pages offer a script of that name. */
const WORKER = 'serviceworker.js';

/** Safari draws such pictures wrongly. */
export function canDecodeBitmaps(): boolean {
  const { info, IOS, MACOS } = connector;
  const isSafari = /^((?!chrome|android).)*safari/i.test(navigator.userAgent);
  const sources: string[] = [IOS, MACOS];
  return typeof createImageBitmap === 'function' && !isSafari && !sources.includes(info.source);
}

export function initServiceWorker(): void {
  const { YANDEX, VK, OKBRIDGE, OK, MM, FOTOSTRANA, MSSTART, VANDREL, OMBRISK, TEST } = connector;
  const { CRAZY, GDCOM, DRAUGIEM, MSIX, ARKADIUM } = connector;
  const social = [YANDEX, VK, OKBRIDGE, OK, MM, FOTOSTRANA, MSSTART, VANDREL, OMBRISK];
  const sources: string[] = [...social, TEST, CRAZY, GDCOM, DRAUGIEM, MSIX, ARKADIUM];
  const { origin, pathname } = location;
  if (pathname === '/' || !navigator.serviceWorker || !sources.includes(connector.info.source)) return;
  const folder = pathname.endsWith('.html') ? pathname.slice(0, pathname.lastIndexOf('/') + 1) : pathname;
  const base = origin + folder.replace(/\/(msstart|mspwa)\/?$/, '/');
  navigator.serviceWorker.register(base + WORKER).then(
    () => console.log('Service worker registered'),
    (error) => console.log('Service worker registration error:', error),
  );
}

/** Room for what the portal shows around the game. */
export function fitScreen(): void {
  const { platform, info, SP_MOBAGE, MM } = connector;
  const { resolution } = vandrel;
  if (platform.oneOf(SP_MOBAGE)) resolution.setContainerPadding({ bottom: MOBAGE_PADDING });
  if (!platform.oneOf(MM) || info.isMobile || !outerHeight || !innerHeight) return;
  resolution.setupDesignResolution({ width: innerWidth, height: outerHeight - MM_HEADER });
}

/** How a player who knows the game came back to it. */
export function logLaunch(): void {
  const { platform, INSTANT, VANDREL, OMBRISK } = connector;
  const { user, metrics } = vandrel;
  if (user.isFirstSession()) return;
  platform.calcPromo((promo) => {
    if (!promo) return;
    metrics.logEvent(String(promo));
    if (user.isReturnedPlayer()) metrics.logEvent(`returns_${promo}`);
  });
  if (!platform.oneOf(INSTANT, VANDREL, OMBRISK)) return;
  platform.parsePayload((payload) => {
    if (!payload?.channel) return;
    metrics.logEvent(vandrelEvents.STATS.ENTRY_PAYLOAD, { details: payload });
    metrics.logEvent(`retarget_${payload.channel}`);
  });
}

/** One project reports conversions of one portal only for its best-paying players. */
export function limitConversions(): void {
  const { config, country, user } = vandrel;
  if (config.name !== 'tazzlet' || connector.info.source !== connector.INSTANT) return;
  const decide = () => {
    const isWanted = country.getCountryTier() === 'T1' && !connector.info.isMobile;
    connector._conversions.setEnabled(isWanted && !user.cheater);
  };
  decide();
  country.on('update', decide);
}

/** Only a part of the players of one portal are asked whether the game may send messages. */
export function waitForVote(callback: (isWanted: boolean) => void): void {
  const { abExperiments } = vandrel;
  if (connector.info.source !== connector.VANDREL) callback(true);
  else abExperiments.whenGroupsUpdated(() => callback(abExperiments.getAB('vdpushes')?.getGroup() === 'A'));
}

/** After a log-out the portal gives an id that is nobody's: what is stored belongs to the player who has left. */
export function wipeGuest(next: Next): void {
  const { social, platform, CRAZY } = connector;
  const id = platform.getUserID();
  const isNobody = id && !PlatformLogic.isTmpId(id) && !PlatformLogic.isDeviceId(id);
  if (!social.oneOf(CRAZY) || !social.isConnected() || social.isLoggedIn() || !isNobody) {
    next();
    return;
  }
  for (const store of [connector.dataLoader, vandrel.dataLoader]) {
    store.cleanAll();
    store.setEnabled(false);
  }
  platform.locationReload();
}

/** These keep the player's language and save, and tell them late. */
export function isSlowPlatform(): boolean {
  const { platform, INSTANT, SAMSUNG, YANDEX, POGO } = connector;
  return platform.oneOf(INSTANT, SAMSUNG, YANDEX, POGO);
}
