import type { Node } from '#engine';
import { bundles } from '../bundles';
import { listLaterPages } from '../bundles/laterPages';
import type { VirtualResource } from '../bundles/VirtualResource';
import { unique } from '../core/lists';
import { ComponentMap } from '../media/ComponentMap';
import { WideMode } from '../media/WideMode';
import { Prefab } from '../scenes/prefabs/Prefab';
import { Plot } from '../scenes/stage/Plot';
import { SceneComponent } from '../scenes/stage/SceneComponent';
import { vandrel } from '../vandrel';

export interface FirstNeeds {
  names: string[];
  /** What these bundles leave for later. */
  lazyUrls: VirtualResource[];
}

/** Which bundles the player must wait for. */
export const ResourceProcessor = {
  calcAlwaysNeed(): string[] {
    return vandrel.config.debugMode ? ['main', 'ui', 'dev_resources'] : ['main', 'ui'];
  },

  /** What the first scene will ask for, so that the loader scene fetches it while it shows its progress. */
  calcProbablyNeed(): string[] {
    return ResourceProcessor.calcFirstNeeds().names;
  },

  calcFirstNeeds(): FirstNeeds {
    const isUpright = vandrel.resolution.mode === WideMode.VERTICAL;
    const scene = buildFirstScene();
    const component = scene && ComponentMap.get(scene, SceneComponent);
    const names = [
      ...ResourceProcessor.calcAlwaysNeed(),
      isUpright ? 'game_background_vertical' : 'game_background_horizontal',
      ...(component ? [...(component.bundles ?? []), ...component.listBaseBundles()] : []),
    ];
    return {
      names: unique(names).filter((name) => name in bundles),
      lazyUrls: [...(component?.listLazyUrls() ?? []), ...listLaterPages(component?.atlasPages)],
    };
  },
};

/** Builds the scene without running it: its constructor touches no resource. */
function buildFirstScene(): Node | undefined {
  const first = Plot.onStartup(undefined, true);
  if (!first) return undefined;
  const { scene, options = [] } = 'scene' in first ? first : { scene: first };
  if (typeof scene === 'function') return new scene(...options.slice(0, 5));
  // The first scenes' descriptions stand in the manifest, so they are there before their bundle.
  return scene.getJson() ? Prefab.instantiate(scene, { args: options }) : undefined;
}
