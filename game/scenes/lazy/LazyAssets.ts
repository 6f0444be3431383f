import { bundles } from '../../bundles/catalogue';
import type { VirtualResource } from '../../bundles/VirtualResource';
import { toArray } from '../../core/lists';
import { vandrel } from '../../vandrel';

/** Bundles that are loaded for single pictures, while the player sees the scene already. */
export class LazyAssets {
  private readonly kept = new Set<VirtualResource>();
  private preferred: Record<string, true> = {};

  /** From these, pictures may be loaded on demand. */
  setPreferredBundles(names: string | readonly string[] = []): void {
    for (const name of toArray(names as string | string[])) {
      if (name in bundles) this.preferred[name] = true;
    }
  }

  isPreferredBundle(name: string): boolean {
    return name in this.preferred;
  }

  /** The same owner releases the bundle: a load that failed has released it already. */
  loadResource(resource: VirtualResource, onLoaded?: () => void, owner?: object): void {
    vandrel.bundleLoader.loadBundle(resource.getBundleName(), { onSuccess: onLoaded, owner });
  }

  deleteResource(resource: VirtualResource, owner?: object): void {
    vandrel.bundleLoader.deleteBundle(resource.getBundleName(), owner);
  }

  /** Until the next `unload`, however short the life of the view that asks. */
  keepResource(resource: VirtualResource): void {
    if (this.kept.has(resource)) return;
    this.kept.add(resource);
    this.loadResource(resource, undefined, resource);
  }

  isLoaded(resource: VirtualResource): boolean {
    return vandrel.bundleLoader.isLoaded(resource.getBundleName());
  }

  unload(): void {
    for (const resource of this.kept) this.deleteResource(resource, resource);
    this.kept.clear();
    this.preferred = {};
  }
}
