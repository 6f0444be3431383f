/**
 * The atlases of `ui` and `main` have two pages: what a new player's first level can draw (`firstPage` in their
 * `bundle.json`), and the rest. That level begins without the rest; every other scene and every window waits for it.
 */
import { textureCache } from '#engine';
import { vandrel } from '../vandrel';
import { bundles } from './catalogue';
import type { LoadUrlsOptions } from './FileLoads';
import { ATLAS_PAGES } from './manifest';
import type { VirtualUrl } from './VirtualUrl';

const HOSTS = ['ui', 'main'];

export function listSecondPages(): VirtualUrl[] {
  return HOSTS.flatMap(
    (name) => (bundles[name]?.urls[ATLAS_PAGES[1].picture] as VirtualUrl | undefined) ?? [],
  );
}

export function hasSecondPages(): boolean {
  return listSecondPages().every((page) => textureCache.get(page)?.loaded);
}

/** They stay for the whole run, as their bundles do. */
export function loadSecondPages(options: Pick<LoadUrlsOptions, 'onSuccess' | 'onFailure'> = {}): void {
  if (hasSecondPages()) options.onSuccess?.();
  else vandrel.bundleLoader.loadUrls(listSecondPages(), options);
}
