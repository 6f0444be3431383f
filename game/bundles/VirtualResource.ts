import { renderState } from '#engine';
import { throwAsync } from '../core/errors';
import { vandrel } from '../vandrel';
import type { Bundle } from './Bundle';
import { bundles } from './catalogue';
import type { ManifestMeta } from './manifest';

/**
 * The handle of one resource: a bundle and a key in it. Views are given handles, never files; the data behind one
 * comes and goes with its bundle.
 */
export abstract class VirtualResource {
  constructor(
    readonly bundleName = '',
    readonly key = '',
  ) {}

  /** Where the bundle keeps resources of this kind. */
  protected abstract tableOf(bundle: Bundle): Record<string, VirtualResource>;

  protected get bundle(): Bundle | undefined {
    return bundles[this.bundleName];
  }

  protected get meta(): Bundle['meta'] | undefined {
    return this.bundle?.meta;
  }

  toString(): string {
    return `${this.bundleName}[${this.key}]`;
  }

  getBundleName(): string {
    return this.bundleName;
  }

  /** The bundles whose files may hold this key, best first. */
  getInjectTo(preferred?: readonly string[]): readonly string[] {
    const { bundle } = this;
    if (!bundle?.virtual) return [this.bundleName];
    // Staying with the texture that was drawn last keeps a row of sprites in one draw call.
    const current = renderState.rendererBundle;
    if (current && bundle.injectToSet?.[current] && bundles[current]?.loaded) return [current];
    const usable = preferred?.filter((name) => {
      const host = bundles[name];
      return bundle.injectToSet?.[name] && host && !host.virtual && host.loaded;
    });
    return usable?.length ? usable : (bundle.injectTo ?? []);
  }

  /** The handle that holds the data: this one, or for a virtual bundle that of a loaded host. */
  resolve(preferred?: readonly string[]): this | undefined {
    if (!this.bundle?.virtual) return this;
    const hosts = this.getInjectTo(preferred);
    const usable = hosts.filter(
      (name) => vandrel.bundleLoader.isLoaded(name) || vandrel.lazyAssets.isPreferredBundle(name),
    );
    for (const name of usable) {
      const host = bundles[name];
      const found = host && this.tableOf(host)[this.key];
      if (found) return found as this;
    }
    if (!usable.length) this.reportNotLoaded(hosts);
    return undefined;
  }

  private reportNotLoaded(hosts: readonly string[]): void {
    const message = `${this} not loaded  - ${hosts.join(';')}`;
    if (vandrel.config.debugMode) throw new Error(message);
    throwAsync(message);
  }

  isLoaded(): boolean {
    return Boolean(this.bundle?.isLoaded());
  }

  isLazy(): boolean {
    return Boolean(this.meta?.lazy?.[this.key]);
  }

  isBundleLazy(): boolean {
    return Boolean(this.bundle?.lazy);
  }

  /** The size that the manifest gives, known before the file is there. */
  getDimensions(): { width: number; height: number } | undefined {
    const size = this.meta?.sizes?.[this.key];
    const scale = vandrel.resolutionScale;
    return size && { width: size.width * scale, height: size.height * scale };
  }

  getAnchors(): NonNullable<ManifestMeta['anchors']>[string] | undefined {
    return this.meta?.anchors?.[this.key];
  }

  originalPath(): string | undefined {
    return this.meta?.originalPaths?.[this.key];
  }

  getUrl(): unknown {
    return undefined;
  }

  /** The form that stands for this resource in a manifest. */
  abstract save(): unknown;

  onUnload(): void {}
}
