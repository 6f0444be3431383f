import { toArray } from '../../core/lists';
import { vandrel } from '../../vandrel';

/** Loads what a window will need while the player still does what leads to it: no spinner comes before a celebration. */
export function bringNear(bundles: readonly string[], role = 'hero'): void {
  const ofPerson = toArray(vandrel.persons.getRole(role)?.bundle ?? []);
  vandrel.bundleLoader.preloadBundles([...bundles, ...ofPerson, 'windows']);
}
