import { type LoadItem, loader, textureCache } from '#engine';
import { toArray } from '../core/lists';
import { vandrel } from '../vandrel';
import type { Bundle } from './Bundle';
import { bundles } from './catalogue';
import { FileLoads } from './FileLoads';
import { addressOf } from './fileAddresses';
import { createHandle, type Handle } from './Handle';
import { SoundFrame } from './SoundFrame';
import { soundSystem } from './soundsToLoad';
import type { VirtualResource } from './VirtualResource';
import { VirtualUrl } from './VirtualUrl';

/** Knows which files are in use, by whole bundles or one by one, and frees the others. */
export class FileKeeper extends FileLoads {
  handles: Record<string, Handle> = {};
  /** Handles of single files that are loaded on demand: by bundle, then by address. */
  resourceHandles: Record<string, Record<string, Handle>> = {};
  unusedResources = new Set<string>();

  /** Frees the file at the next cleaning; one that is still on its way isn't awaited any more. */
  markResourceUnused(address: string): void {
    if (loader.isLoading(address)) this.releaseResource(address);
    else if (!this.checkUrlUseInLoadedBundles(address)) this.unusedResources.add(address);
  }

  releaseResource(address: string): void {
    if (this.checkUrlUseInLoadedBundles(address)) return;
    textureCache.remove(address);
    vandrel.audio.unload(address);
    loader.release(address);
  }

  checkUrlUseInLoadedBundles(address: string): boolean {
    return (
      Object.values(this.resourceHandles).some((handles) => address in handles) ||
      Object.values(this.handles).some(({ files }) => files.has(address))
    );
  }

  /** Loads a file that its bundle leaves for later. It fails if the bundle is not held until it has come. */
  loadLazyResource(url: VirtualResource, onSuccess?: () => void, onFailure?: () => void): void {
    const address = url instanceof VirtualUrl ? addressOf(url) : undefined;
    const bundle = bundles[url.bundleName];
    if (!address || !bundle || !this.handles[bundle.name]) {
      onFailure?.();
      return;
    }
    this.resourceHandles[bundle.name] ??= {};
    const handles = this.resourceHandles[bundle.name]!;
    handles[address] ??= createHandle();
    const handle = handles[address];
    handle.counter++;
    if (handle.loaded) {
      onSuccess?.();
      return;
    }
    if (onSuccess) handle.onSuccesses.push(onSuccess);
    if (onFailure) handle.onFailures.push(onFailure);
    if (!handle.load) this.startLazyLoad(bundle, url, address, handle);
  }

  private startLazyLoad(bundle: Bundle, url: VirtualResource, address: string, handle: Handle): void {
    handle.load = {};
    const end = (loaded: boolean) => {
      const callbacks = loaded ? handle.onSuccesses : handle.onFailures;
      Object.assign(handle, { loaded, load: undefined, onSuccesses: [], onFailures: [] });
      if (loaded) bundle.tagTexture(url as VirtualUrl);
      for (const callback of callbacks) callback(bundle as never);
    };
    this.loadUrls([url as LoadItem], {
      imageCache: true,
      canRetry: () => this.resourceHandles[bundle.name]?.[address] === handle,
      onSuccess: () => end(true),
      onFailure: () => end(false),
    });
  }

  deleteLazyResource(url: VirtualResource): void {
    const address = addressOf(url);
    const handle = address === undefined ? undefined : this.resourceHandles[url.bundleName]?.[address];
    if (!handle) return;
    handle.counter--;
    if (handle.counter <= 0) this.dropLazyResource(url.bundleName, address!);
  }

  /** Who still waits for the file hears of it on the next turn, when the release that dropped it is complete. */
  protected dropLazyResource(bundleName: string, address: string): void {
    const handles = this.resourceHandles[bundleName]!;
    for (const onFailure of handles[address]!.onFailures) setTimeout(() => onFailure(), 0);
    delete handles[address];
    this.markResourceUnused(address);
  }

  /** For sounds that are about to be played, although their bundle is not done with them. */
  ensureSoundsLoaded(sounds: VirtualResource | VirtualResource[]): void {
    if (soundSystem.isWebViewAudio) return;
    const files = toArray(sounds)
      .map((sound) => sound.resolve())
      .map((sound) => (sound instanceof SoundFrame ? sound.getTexture() : sound))
      .filter((sound) => sound instanceof VirtualUrl);
    const missing = files.filter((sound) => loader.get(sound) === undefined);
    if (missing.length) loader.load(missing, () => vandrel.audio.onSoundsLoaded(missing));
  }
}
