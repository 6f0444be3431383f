import { beforeEach, expect, test, vi } from 'vitest';
import { bundles } from '../../bundles/catalogue';
import type { VirtualResource } from '../../bundles/VirtualResource';
import { vandrel } from '../../vandrel';
import { offerRetry } from '../focus/offerRetry';
import { type BundleHolder, loadSceneBundles, prepareBundles, releaseSceneBundles } from './sceneBundles';

/** The player always wants to try again. */
vi.mock('../focus/offerRetry', () => ({
  offerRetry: vi.fn((_focus: string, { onRetry }: { onRetry(): void }) => onRetry()),
}));

/** Names of the bundles that somebody holds, one for each reference. */
let held: string[];
let failures: number;
let pictureFailures: number;

beforeEach(() => {
  held = [];
  failures = 0;
  pictureFailures = 0;
  for (const name of ['ui', 'map', 'game', 'event', 'picture']) bundles[name] = {} as never;
  const bundleLoader = {
    loadBundles(names: string[], { onSuccess, onFailure }: Record<string, (errors?: unknown) => void>) {
      held.push(...names);
      if (failures-- > 0) onFailure!([{ status: 404 }]);
      else onSuccess!();
    },
    deleteBundles(names: string[]) {
      for (const name of names) held.splice(held.indexOf(name), 1);
    },
    loadLazyResource({ key }: VirtualResource, onSuccess: () => void, onFailure: () => void) {
      held.push(key);
      if (pictureFailures-- > 0) onFailure();
      else onSuccess();
    },
    deleteLazyResource({ key }: VirtualResource) {
      held.splice(held.indexOf(key), 1);
    },
  };
  Object.assign(vandrel, { bundleLoader });
});

function openAfter(
  previous: BundleHolder | undefined,
  names: string[],
  options: BundleHolder = {},
): BundleHolder {
  const scene: BundleHolder = { retainBundlesEnabled: true, ...options };
  prepareBundles(scene, names, previous);
  loadSceneBundles(scene, () => {});
  if (previous) releaseSceneBundles(previous, scene);
  return scene;
}

test('each bundle is held once: for the running scene, and for the way back to the last one', () => {
  const steps: string[] = [];
  const note = () => steps.push(held.slice().sort().join(' '));
  const map = openAfter(undefined, ['map', 'ui', 'ui', 'unknown']);
  note();
  const level = openAfter(map, ['game', 'ui']);
  note();
  const nextLevel = openAfter(level, ['ui', 'game']);
  note();
  const event = openAfter(nextLevel, ['event', 'ui'], { retainBundlesEnabled: false });
  note();
  openAfter(event, ['map', 'ui']);
  note();
  expect(steps).toEqual(['map ui', 'game map ui', 'game map ui', 'event game ui', 'map ui']);
});

test('a bundle that fails is asked for again when the player wants it, and is held once', () => {
  failures = 2;
  openAfter(undefined, ['map', 'ui']);
  expect(held).toEqual(['map', 'ui']);
  expect(vi.mocked(offerRetry).mock.calls.map(([, { retries, errors }]) => [retries, errors])).toEqual([
    [0, [{ status: 404 }]],
    [1, [{ status: 404 }]],
  ]);
});

test('the picture behind a level goes with it, although its bundle stays for the next', () => {
  const showing = (key: string) => ({ lazyUrls: [{ key } as VirtualResource] });
  const lagoon = openAfter(undefined, ['game'], showing('lagoon'));
  pictureFailures = 1;
  const volcano = openAfter(lagoon, ['game'], showing('volcano'));
  expect(held).toEqual(['game', 'volcano']);
  openAfter(volcano, ['map']);
  expect(held).toEqual(['game', 'map']);
});
