import type { Node } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { loadLaterPages } from '../../bundles/laterPages';
import { toArray } from '../../core/lists';
import { getRunningScene } from '../../media/runningScene';
import { vandrel } from '../../vandrel';

/**
 * Loads what a window will need while the player still does what leads to it: no spinner comes before a celebration.
 * It stays for as long as its holder, which is the scene unless told otherwise.
 */
export function bringNear(own: readonly string[], holder: Node | null = getRunningScene()): void {
  const { bundleLoader, persons } = vandrel;
  const names = [...own, ...toArray(persons.getRole('hero')?.bundle ?? []), 'windows'].filter(
    (name) => name in bundles,
  );
  const owner = {};
  const release = () => bundleLoader.deleteBundles(names, owner);
  bundleLoader.loadBundles(names, { owner, onFailure: release });
  loadLaterPages();
  holder?.addCleaner(release);
}
