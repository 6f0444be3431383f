import { bundles } from '../../bundles/catalogue';
import { toArray } from '../../core/lists';
import { getRunningScene } from '../../media/runningScene';
import { vandrel } from '../../vandrel';

/**
 * Loads what a window will need while the player still does what leads to it: no spinner comes before a celebration.
 * It stays for as long as the scene.
 */
export function bringNear(own: readonly string[], role = 'hero'): void {
  const { bundleLoader, persons } = vandrel;
  const names = [...own, ...toArray(persons.getRole(role)?.bundle ?? []), 'windows'].filter(
    (name) => name in bundles,
  );
  const owner = {};
  const release = () => bundleLoader.deleteBundles(names, owner);
  bundleLoader.loadBundles(names, { owner, onFailure: release });
  getRunningScene()?.addCleaner(release);
}
