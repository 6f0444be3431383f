import { loader, type Node } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { addressOf } from '../../bundles/fileAddresses';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import { vandrel } from '../../vandrel';
import type { Level } from '../model/Level';
import { getBackgroundStyles } from './gameSceneStyling';

/** Every level looks out on another place, so its picture has to come before the player asks for the level. */

/** Of the picture whose file is kept. */
let address: string | undefined;

function findPicture(level: Level) {
  const { bundle = '', backgroundId = '' } = getBackgroundStyles(level);
  return bundles[bundle]?.urls[backgroundId];
}

/** Only the file: decoded it takes ten megabytes, and the player still looks at another. */
export function fetchBackground(level: Level): void {
  const picture = findPicture(level);
  const wanted = picture && addressOf(picture);
  if (wanted === address) return;
  if (address) loader.forgetAhead(address);
  address = wanted;
  if (address) loader.fetchAhead(address, EMPTY_FUNCTION);
}

/** Decoded, so that the way from this scene to the level needs no curtain. */
export function loadBackground(scene: Node, level: Level): void {
  const { bundleLoader, focusManager } = vandrel;
  const picture = findPicture(level);
  if (picture && bundleLoader.isLoaded(picture.bundleName)) {
    bundleLoader.loadLazyResource(picture);
    scene.addCleaner(() => bundleLoader.deleteLazyResource(picture));
  } else {
    // After a start on the map all files of the level are missing.
    focusManager.whenFreeFocus(scene.createListener(() => fetchBackground(level)));
  }
}
