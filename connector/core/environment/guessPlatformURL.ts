/*
 * Builds the address of the game's page on the store or portal that a source id names. Whatever
 * the caller leaves out is taken from the connector. A few sources are answered first from
 * top-level fields of the configuration, such as the deployment; for the others the source picks a
 * section of the configuration and a builder, which joins a base address with the id or name in
 * that section. A missing section or builder gives undefined.
 */
import { connector } from '../connector';
import { SOURCES } from '../constants';
import { STORE_PAGES as PAGES } from '../settings';
import type { ConfigFile, SourceSection } from '../start/ConnectorConfig';

export interface PlatformURLOptions {
  source?: string;
  config?: ConfigFile;
  debugMode?: boolean;
  isMobile?: boolean;
  isPlayhop?: boolean;
}

/**
 * The flags are required here, so builders need no defaults of their own; guessPlatformURL fills
 * them in.
 */
type PageOptions = Required<Pick<PlatformURLOptions, 'debugMode' | 'isMobile' | 'isPlayhop'>>;
type PageBuilder = (section: SourceSection, options: PageOptions) => string;

/** Sources whose page stands under another source's name, or whose section does. */
const SECTIONS: Record<string, keyof ConfigFile> = {
  [SOURCES.MACOS]: 'ios',
  [SOURCES.SP_MOBAGE]: 'mbga',
  [SOURCES.PLINGA]: 'plinga',
};

const BUILDERS: Record<string, PageBuilder> = {
  [SOURCES.ANDROID]: (section) => PAGES.android + section.package,
  [SOURCES.AMAZON]: (section) => PAGES.amazon + section.id,
  [SOURCES.IOS]: (section) => PAGES.apple + section.id,
  [SOURCES.MACOS]: (section) => PAGES.apple + section.id,
  [SOURCES.INSTANT]: (section) => PAGES.instant + section.appId,
  [SOURCES.OK]: (section, { isMobile }) =>
    (isMobile ? PAGES.okMobile : PAGES.ok) + (section.shortname || section.appId),
  // A short name wins; without one, appId 12 becomes "app12".
  [SOURCES.VK]: (section, { isMobile }) =>
    (isMobile ? PAGES.vkMobile : PAGES.vk) + (section.shortname || `app${section.appId}`),
  [SOURCES.MM]: (section, { isMobile }) => (isMobile ? PAGES.mmMobile : PAGES.mm) + section.appId,
  [SOURCES.MOBAGE]: (section, { debugMode }) =>
    `${debugMode ? PAGES.mobageSandbox : PAGES.mobage}${section.appId}/play`,
  [SOURCES.SP_MOBAGE]: (section) => PAGES.mobagePhone + section.appId,
  // An id that parses to a non-zero number goes under "applications/": 15 gives "applications/15",
  // while "abc" parses to NaN and is appended directly.
  [SOURCES.DRAUGIEM]: ({ appId }) =>
    `${PAGES.draugiem}${Number.parseInt(String(appId), 10) ? 'applications/' : ''}${appId}`,
  [SOURCES.FOTOSTRANA]: (section) => PAGES.fotostrana + section.appId,
  [SOURCES.YANDEX]: (section, { isPlayhop }) =>
    (isPlayhop ? PAGES.yandexAbroad : PAGES.yandex) + section.appId,
  [SOURCES.GDCOM]: (section) => PAGES.gdcom + section.appId,
  [SOURCES.PLINGA]: (section) => PAGES.gdcom + section.appId,
  // Only the tail is put in lower case, not the base address: "Word Game" with "AB1" gives
  // "word-game/cg-ab1".
  [SOURCES.MSSTART]: ({ name = '', appId }) =>
    PAGES.msstart + `${name.replace(/ /g, '-')}/cg-${appId}`.toLowerCase(),
  [SOURCES.KONGREGATE]: (section) => PAGES.kongregate + section.name,
  [SOURCES.CRAZY]: (section) => PAGES.crazy + section.name,
  [SOURCES.MICROSOFT]: (section) => PAGES.microsoft + section.appId,
};

/** The game's page on a store or portal, or nothing when it has none there. */
export function guessPlatformURL(options: PlatformURLOptions = {}): string | undefined {
  const source = options.source ?? connector.info.source;
  const config: ConfigFile = options.config ?? connector.config;
  const debugMode = Boolean(options.debugMode ?? connector.config?.debugMode);
  const folder = debugMode ? '/web-staging/' : '/web/';

  if (source === 'xsolla') return `${config.deployment}${folder}?source=${SOURCES.VANDREL}`;
  if (source === SOURCES.OMBRISK) {
    const page = debugMode ? folder : '/web/page-ru.html';
    // An empty ruDeployment falls back to deployment just as a missing one does.
    return `${config.ruDeployment || config.deployment}${page}?source=${SOURCES.OMBRISK}`;
  }
  if (source === SOURCES.TEST) return `${config.deployment}${folder}`;
  if (source === SOURCES.MSIX) return `${PAGES.msix}${config.name}.msix`;

  // The macOS source reads the "ios" section, so one id serves both; a source that SECTIONS does
  // not list is its own section name.
  const section = config[SECTIONS[source] ?? (source as keyof ConfigFile)] as SourceSection | undefined;
  if (!section) return undefined;
  // The optional call covers a source that has a section but no builder, such as rustore: the
  // result is undefined.
  return BUILDERS[source]?.(section, {
    debugMode,
    isMobile: options.isMobile ?? connector.info.isMobile,
    isPlayhop: Boolean(options.isPlayhop ?? connector.info.playhop),
  });
}
