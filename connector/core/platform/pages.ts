/*
 * Builds the addresses that the game sends players to: its page on a source, files of the
 * deployment, the community page and the shop page for a rating. Nothing is stored here; the
 * functions that need the source or the config read them from the shared connector at the time of
 * the call, so these must be filled in first. A community or shop link that lacks its id comes
 * back as undefined, not as half an address.
 */
import { connector } from '../connector';
import { SOURCES } from '../constants';
import { guessPlatformURL } from '../environment/guessPlatformURL';
import { GROUP_PAGES as PAGES } from '../settings';

/** The game's page on a source. */
export function getGameUrl(source: string): string | undefined {
  return guessPlatformURL({ source });
}

/** A page of the deployment, given as its path. */
export function getExternalUrl(path: string): string {
  // The leading slash goes first, so that joining below gives no double slash: "/img/a.png" on
  // deployment "D" becomes "D/img/a.png".
  const relative = path.replace(/^\//, '');
  const isWhole = connector.platform.oneOf(SOURCES.INSTANT, SOURCES.TEST) || relative.startsWith('http');
  return isWhole ? relative : `${connector.config.deployment}/${relative}`;
}

/** Nothing when the operator has registered no page there. */
function join(base: string, id?: string): string | undefined {
  return id ? base + id : undefined;
}

/** The community's page, on the network that the player comes from. */
export function getGroupUrl(): string | undefined {
  const { config, info } = connector;
  const { isMobile } = info;
  // A source without a case of its own gets the Facebook page. A missing config section gives no
  // id, so the answer is undefined and nothing is raised.
  switch (info.source) {
    case SOURCES.OK:
      return join(isMobile ? PAGES.okMobile : PAGES.ok, config.ok?.groupId);
    case SOURCES.VK:
      return join(isMobile ? PAGES.vkMobile : PAGES.vk, config.vk?.groupId);
    case SOURCES.MM:
      return join(isMobile ? PAGES.mmMobile : PAGES.mm, config.mm?.groupId);
    case SOURCES.MOBAGE:
      return join(PAGES.mobage, config.mbga?.groupId);
    case SOURCES.SP_MOBAGE:
      return join(PAGES.mobagePhone, config.mbga?.groupId);
    case SOURCES.DRAUGIEM:
      return join(PAGES.draugiem, config.draugiem?.groupId);
    case SOURCES.FOTOSTRANA:
      return join(PAGES.fotostrana, config.fotostrana?.groupId);
    case SOURCES.DISCORD:
      // The config holds the whole address here, so nothing is put in front.
      return config.discord?.groupUrl;
    default:
      return join(PAGES.facebook, config.instant?.groupId);
  }
}

/** Where the player can rate the game. */
export function getRateUrl(): string | undefined {
  const { config, info } = connector;
  switch (info.source) {
    // The test source has no shop link of its own and answers with the game's Android page.
    case SOURCES.TEST:
      return getGameUrl(SOURCES.ANDROID);
    case SOURCES.ANDROID:
      return join('market://details?id=', config.android?.package);
    case SOURCES.AMAZON:
      return join('amzn://apps/android?p=', config.amazon?.package);
    case SOURCES.IOS:
    case SOURCES.MACOS:
      return join('itms-apps://itunes.apple.com/app/id', config.ios?.id);
    default:
      return undefined;
  }
}
