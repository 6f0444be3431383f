/**
 * The atlases of `ui` and `main` have three pages (`pages` in their `bundle.json`): what a new player's first level
 * draws, what the map draws besides, and the rest. That level begins without the later two; every other scene and every
 * window waits for them. The map is spared the third one's way to the graphics card.
 */
import { textureCache } from '#engine';
import { vandrel } from '../vandrel';
import { bundles } from './catalogue';
import type { LoadUrlsOptions } from './FileLoads';
import { ATLAS_PAGES } from './manifest';
import { VirtualUrl } from './VirtualUrl';

const HOSTS = ['ui', 'main'];

export function listLaterPages(): VirtualUrl[] {
  const urls = HOSTS.flatMap((name) =>
    ATLAS_PAGES.slice(1).map(({ picture }) => bundles[name]?.urls[picture]),
  );
  return urls.filter((url) => url instanceof VirtualUrl);
}

export function hasLaterPages(): boolean {
  return listLaterPages().every((page) => textureCache.get(page)?.loaded);
}

/** They stay for the whole run, as their bundles do. */
export function loadLaterPages(options: Pick<LoadUrlsOptions, 'onSuccess' | 'onFailure'> = {}): void {
  if (hasLaterPages()) options.onSuccess?.();
  else vandrel.bundleLoader.loadUrls(listLaterPages(), options);
}

/** For a quiet moment: the first window and the first curtain would lose a frame to it. */
export function uploadLaterPages(): void {
  for (const page of listLaterPages()) textureCache.get(page)?.prepare();
}
