/**
 * The atlases of `ui` and `main` have three pages (`pages` in their `bundle.json`): what a new player's first level
 * draws, what the map draws besides, and the rest. A start waits for what its scene draws, which says so in `atlasPages`;
 * every other scene and every window waits for all of them.
 */
import { textureCache } from '#engine';
import { vandrel } from '../vandrel';
import { bundles } from './catalogue';
import type { LoadUrlsOptions } from './FileLoads';
import { ATLAS_PAGES } from './manifest';
import { VirtualUrl } from './VirtualUrl';

const HOSTS = ['ui', 'main'];

/** The pages after the first, up to this number of pages. */
export function listLaterPages(pages: number = ATLAS_PAGES.length): VirtualUrl[] {
  const urls = HOSTS.flatMap((name) =>
    ATLAS_PAGES.slice(1, pages).map(({ picture }) => bundles[name]?.urls[picture]),
  );
  return urls.filter((url) => url instanceof VirtualUrl);
}

export function hasLaterPages(pages?: number): boolean {
  return listLaterPages(pages).every((page) => textureCache.get(page)?.loaded);
}

/** They stay for the whole run, as their bundles do. */
export function loadLaterPages(options: Pick<LoadUrlsOptions, 'onSuccess' | 'onFailure'> = {}): void {
  if (hasLaterPages()) options.onSuccess?.();
  else vandrel.bundleLoader.loadUrls(listLaterPages(), options);
}
