/*
 * Works out where the page runs and writes the answer into the shared connector.info: the source
 * id first, then the mobile and native flags derived from it. The source comes from the
 * configuration, from the address of the page or of its parent frame, or from a default, and the
 * first rule that matches wins. Operating system and language are read from navigator by separate
 * methods that need no source. The bus carries language changes to listeners.
 */
import { ConnectorEventEmitter } from '../ConnectorEventEmitter';
import { connector } from '../connector';
import { SOURCES } from '../constants';
import { findPlatformClass } from '../plugins/detectors';
import { MARKERS } from '../settings';
import { getRequestParameters } from '../utils/addresses';
import { LANGUAGES, readLanguage, SYSTEMS, type System } from './systems';

const BOTS = /bot|crawler|spider|headless|lighthouse|phantomjs|facebookexternalhit/i;
const MOBILE_AGENTS = /mobile|android|iphone|ipad/i;

/** The sources that a page address may name with "?source=". */
const QUERY_SOURCES: readonly string[] = [
  SOURCES.ANDROID,
  SOURCES.AMAZON,
  SOURCES.IOS,
  SOURCES.MACOS,
  SOURCES.PLINGA,
  SOURCES.DIGITAL,
  SOURCES.RUSTORE,
  SOURCES.GDCOM,
  SOURCES.MYGAMES,
  SOURCES.KONGREGATE,
  SOURCES.MSSTART,
  SOURCES.MICROSOFT,
  SOURCES.CRAZY,
  SOURCES.XIAOMI,
  SOURCES.VANDREL,
  SOURCES.OMBRISK,
  SOURCES.SAMSUNG,
  SOURCES.YOUTUBE,
  SOURCES.GAMESNACK,
  SOURCES.TELEGRAM,
  SOURCES.VK,
  SOURCES.OK,
  SOURCES.MSPWA,
  SOURCES.ONESTORE,
  SOURCES.EPICGAMES,
  SOURCES.REDDIT,
  SOURCES.PCSTORE,
  SOURCES.MSIX,
  SOURCES.ARKADIUM,
  SOURCES.ADDICTINGGAMES,
  SOURCES.POGO,
];

/**
 * Native, but not mobile by themselves: a source listed here counts as mobile only if the user
 * agent says so.
 */
const nativePlatforms: readonly string[] = [
  SOURCES.MICROSOFT,
  SOURCES.GPG,
  SOURCES.MYGAMES,
  SOURCES.MACOS,
  SOURCES.WECHAT,
  SOURCES.MSIX,
  SOURCES.PCSTORE,
];

/**
 * A source listed here is both mobile and native, whatever the user agent says.
 */
const nativeMobilePlatforms: readonly string[] = [
  SOURCES.ANDROID,
  SOURCES.AMAZON,
  SOURCES.IOS,
  SOURCES.DIGITAL,
  SOURCES.RUSTORE,
  SOURCES.ONESTORE,
  SOURCES.EPICGAMES,
];

/** Where the page runs. The rules are asked in their order: an earlier one hides what a later one would find. */
export const Info = {
  nativePlatforms,
  nativeMobilePlatforms,
  bus: new ConnectorEventEmitter<{ changeLanguage: [language: string] }>(),

  initialize(): void {
    const { info } = connector;
    // The source has to be stored first, as the next two calls read it back from connector.info.
    info.source = Info._detectSource();
    info.isMobile = Info._detectMobile();
    info.isNative = Info._detectNative();
  },

  _detectSource(): string {
    const { config } = connector;
    const parent = readParentAddress();
    // A plain substring search over the whole address, so a mark counts in the host, path, query
    // or hash alike.
    const hasMark = (mark: string) => location.href.includes(mark) || parent.includes(mark);

    // A bot gets the test platform only if findPlatformClass yields a class for it; otherwise its
    // source is detected like a player's.
    if (Info._isBot() && findPlatformClass(SOURCES.TEST)) return SOURCES.TEST;
    // Must stand before the return of config.source, which would otherwise report msstart even
    // without the mark.
    if (config.source === SOURCES.MSSTART && !hasMark('msstart_sdk_init')) return SOURCES.PWA;
    if (config.debugMode && config.source === 'plinga') return SOURCES.PLINGA;
    if (config.source) return config.source;

    if (location.href.includes(MARKERS.instantFrames)) return SOURCES.INSTANT;
    if (location.href.includes(MARKERS.coolmath)) return SOURCES.COOLMATHGAMES;
    const query = getRequestParameters();
    if (query.vk_platform) return query.vk_platform.endsWith('_ok') ? SOURCES.OK : SOURCES.VK;
    // An unlisted name is ignored: "?source=moon" falls through to the marks below and, if none
    // matches, to the default.
    if (query.source && QUERY_SOURCES.includes(query.source)) return query.source;

    if (hasMark('msstart_sdk_init')) return SOURCES.MSSTART;
    if (hasMark('dr_auth_code')) return SOURCES.DRAUGIEM;
    if (hasMark('logged_user_id')) return SOURCES.OK;
    const yandexId = config.yandex?.appId;
    // Without the check on yandexId, a configuration that has no id would search for
    // "app-id=undefined".
    if (hasMark('yandex') || hasMark(MARKERS.yandexAbroad) || (yandexId && hasMark(`app-id=${yandexId}`))) {
      return SOURCES.YANDEX;
    }
    if (hasMark(MARKERS.fotostrana)) return SOURCES.FOTOSTRANA;
    if (hasMark('source=spmobage')) return SOURCES.SP_MOBAGE;
    if (hasMark(MARKERS.mobage)) return SOURCES.MOBAGE;
    if (hasMark('source=xsolla')) return SOURCES.VANDREL;
    if (config.mm && hasMark(`app_id=${config.mm.appId}`)) return SOURCES.MM;
    // Reached only when no rule above matched, so testPlatform does not override a configured
    // source.
    if (config.testPlatform) return SOURCES.TEST;
    return hasMark('page-ru') ? SOURCES.OMBRISK : SOURCES.VANDREL;
  },

  _isBot(): boolean {
    return BOTS.test(navigator.userAgent ?? '');
  },

  _detectMobile(): boolean {
    return (
      nativeMobilePlatforms.includes(connector.info.source) || MOBILE_AGENTS.test(navigator.userAgent ?? '')
    );
  },

  _detectNative(): boolean {
    const { source } = connector.info;
    return nativePlatforms.includes(source) || nativeMobilePlatforms.includes(source);
  },

  _detectOS(): System {
    const { userAgent = '', platform = '', appVersion = '' } = navigator;
    // Android is asked before Linux and iOS before Mac, because such devices also name Linux or
    // Mac in appVersion.
    if (/android/i.test(userAgent) || /android/i.test(platform)) return SYSTEMS.OS_ANDROID;
    if (/iPad|iPhone|iPod/i.test(userAgent) || /iPad|iPhone|iPod/i.test(platform)) return SYSTEMS.OS_IOS;
    if (appVersion.includes('Win') || platform.startsWith('Win')) return SYSTEMS.OS_WINDOWS;
    if (platform.startsWith('Mac') || appVersion.includes('Mac')) return SYSTEMS.OS_OSX;
    if (appVersion.includes('Linux')) return SYSTEMS.OS_LINUX;
    return appVersion.includes('X11') ? SYSTEMS.OS_UNIX : SYSTEMS.OS_UNKNOWN;
  },

  _detectLanguage(): string {
    const { language, browserLanguage } = navigator as Navigator & { browserLanguage?: string };
    // An empty language falls through as well as a missing one, so '' ends as "en".
    return readLanguage(language || browserLanguage || LANGUAGES.LANGUAGE_ENGLISH);
  },
};

function readParentAddress(): string {
  try {
    return window.parent.location.href;
  } catch {
    // A parent of another origin keeps its address to itself.
    return '';
  }
}
