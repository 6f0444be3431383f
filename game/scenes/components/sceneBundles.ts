import { bundles } from '../../bundles/catalogue';
import type { LoadErrors } from '../../bundles/FileLoads';
import { hasLaterPages, loadLaterPages } from '../../bundles/laterPages';
import type { VirtualResource } from '../../bundles/VirtualResource';
import { once, wait } from '../../core/callbacks';
import { equals, intersect, substract, unique } from '../../core/lists';
import { vandrel } from '../../vandrel';
import { offerRetry } from '../focus/offerRetry';

/** What a scene node tells of the bundles that it holds. */
export interface BundleHolder {
  /** What the scene needs. */
  bundles?: readonly string[];
  /** What the bundles leave for later, and the scene needs at once. They go with the scene. */
  lazyUrls?: readonly VirtualResource[];
  /** What it took over from the scene before, needed or not. */
  prevSceneBundles?: readonly string[];
  /** They stay while the next scene runs, so that the way back is short. */
  retainBundlesEnabled?: boolean;
}

/** Makes out what the new scene needs, and takes over from the old one what need not be loaded again. */
export function prepareBundles(
  scene: BundleHolder,
  names: readonly string[],
  previous?: BundleHolder | null,
): void {
  const needed = unique(names.filter((name) => name in bundles));
  scene.bundles = needed;
  const { bundles: own = [], prevSceneBundles: older = [], retainBundlesEnabled } = previous ?? {};
  const taken = retainBundlesEnabled
    ? [...own, ...(equals(own, needed) ? older : intersect(older, needed))]
    : intersect([...own, ...older], needed);
  scene.prevSceneBundles = unique(taken);
}

/** Goes on only with all bundles there; until then the player may try again. */
export function loadSceneBundles(scene: BundleHolder, done: () => void, retries = 0): void {
  const { bundleLoader } = vandrel;
  const missing = substract(scene.bundles, scene.prevSceneBundles);
  // Of this attempt alone: a window may hold some of the bundles too.
  const owner = {};
  let asked: readonly VirtualResource[] = [];
  const tryAgain = () => {
    for (const url of asked) bundleLoader.deleteLazyResource(url);
    bundleLoader.deleteBundles(missing, owner);
    loadSceneBundles(scene, done, retries + 1);
  };
  const onFailure = (errors?: LoadErrors) =>
    offerRetry('loadSceneBundlesFailure', { errors, retries, onRetry: tryAgain });
  const loadRest = () => {
    const { lazyUrls = [] } = scene;
    const ready = wait(lazyUrls.length, done);
    const fail = once(onFailure);
    asked = lazyUrls;
    for (const url of lazyUrls) bundleLoader.loadLazyResource(url, ready, () => fail());
  };
  bundleLoader.loadBundles(missing, { owner, onSuccess: loadRest, onFailure });
}

/** Under the spinner, for the curtain is on them too. Until they are there the player may try again. */
export function waitForLaterPages(done: () => void, pages?: number, retries = 0): void {
  if (hasLaterPages(pages)) {
    done();
    return;
  }
  const { loading } = vandrel;
  const onRetry = () => waitForLaterPages(done, pages, retries + 1);
  loading.show();
  loadLaterPages({
    onSuccess: () => {
      loading.hide();
      done();
    },
    onFailure: (errors) => {
      loading.hide();
      offerRetry('loadSceneBundlesFailure', { errors, retries, onRetry });
    },
  });
}

/** Gives back all that the next scene has not taken over. */
export function releaseSceneBundles(scene: BundleHolder, next: BundleHolder): void {
  const { bundleLoader } = vandrel;
  for (const url of scene.lazyUrls ?? []) bundleLoader.deleteLazyResource(url);
  const held = unique([...(scene.bundles ?? []), ...(scene.prevSceneBundles ?? [])]);
  bundleLoader.deleteBundles(substract(held, next.prevSceneBundles));
}
