import { LOAD_PARSE_ERROR_STATUS, loader } from '#engine';
import { getRequestParameters } from '../core/addresses';
import { attempt, once, wait } from '../core/callbacks';
import { throwAsync } from '../core/errors';
import { toArray } from '../core/lists';
import { vandrel } from '../vandrel';
import type { Bundle } from './Bundle';
import { BundleManifests } from './BundleManifests';
import { bundles } from './catalogue';
import { FileKeeper } from './FileKeeper';
import type { LoadErrors } from './FileLoads';
import { addressesOf, addressOf } from './fileAddresses';
import { createHandle, type Handle } from './Handle';
import { Messages } from './Messages';
import {
  definePlugin,
  installPlugin,
  loadPlugin,
  plugins,
  registerPluginLoader,
  uninstallPlugin,
} from './plugins';
import type { VirtualResource } from './VirtualResource';
import { VirtualUrl } from './VirtualUrl';

export interface LoadBundleOptions {
  onSuccess?: (bundle: Bundle) => void;
  onFailure?: (errors?: LoadErrors) => void;
  /** Lazy files that the caller needs together with their bundles. */
  lazyUrls?: readonly VirtualResource[];
  /**
   * Who holds the reference: given again to `deleteBundle`, it can release only its own. Without it, the second of two
   * holders of a bundle that failed would release what the first one is loading anew.
   */
  owner?: object;
}

export interface LoadBundlesOptions extends Omit<LoadBundleOptions, 'onSuccess'> {
  onSuccess?: () => void;
}

/** Most other bundles take their pictures from these. */
const NEVER_RELEASED = new Set(['ui', 'main', 'episodes_resources']);

const FIRST_FRAMES_MS = 100;
/** A slow phone takes as long as a frame to ask for two dozen of them. */
const SOUNDS_A_FRAME = 4;

const isMusic = ({ key }: VirtualResource) => key.startsWith('background_music');

/** The texts in the player's language: packed with the bundle, or a file of their own. */
function dictionaryOf({ jsons, urls }: Bundle): VirtualResource | undefined {
  const key = `dictionary_${vandrel.settings?.language}`;
  return jsons[key] ?? urls[key];
}

/**
 * Makes bundles usable and frees them again. Each load holds one reference; what nobody holds any more is freed at the
 * next cleaning, so a screen that comes back at once finds its files still there.
 */
export class BundleLoader extends FileKeeper {
  static readonly PLUGINS = plugins.records;
  static readonly definePlugin = definePlugin;
  static readonly loadPlugin = loadPlugin;

  static get defining(): string | undefined {
    return plugins.defining;
  }
  static get installing(): string | undefined {
    return plugins.installing;
  }
  static get uninstalling(): string | undefined {
    return plugins.uninstalling;
  }

  unusedBundles = new Set<string>();
  /** Where a bundle was released last, for the messages of those who still need it. */
  deleteStack: Record<string, string | undefined> = {};

  constructor() {
    super();
    registerPluginLoader();
  }

  // Asking

  getHandle(name: string): Handle | undefined {
    return this.handles[name];
  }

  isLoaded(names: string | readonly string[]): boolean {
    return typeof names === 'string'
      ? this.isSingleLoaded(names)
      : names.every((name) => this.isSingleLoaded(name));
  }

  isSingleLoaded(name: string): boolean {
    return bundles[name]?.injectTo ? this.isVirtualLoaded(name) : Boolean(this.handles[name]?.loaded);
  }

  isVirtualLoaded(name: string): boolean {
    return Boolean(bundles[name]?.injectTo?.some((host) => this.isSingleLoaded(host)));
  }

  isUnused(name: string): boolean {
    return !this.isLoaded(name) && this.unusedBundles.has(name);
  }

  // Loading bundles

  loadBundles(
    names: readonly string[],
    { onSuccess, onFailure, lazyUrls, owner }: LoadBundlesOptions = {},
  ): void {
    const done = wait(names.length, () => onSuccess?.());
    const fail = onFailure && once(onFailure);
    for (const name of names) this.loadBundle(name, { onSuccess: done, onFailure: fail, lazyUrls, owner });
  }

  loadBundle(name: string, { onSuccess, onFailure, lazyUrls = [], owner }: LoadBundleOptions = {}): void {
    if (!vandrel.resolution?.isInitialized()) {
      throwAsync("Can't load urls while resolution is not defined");
    }
    const bundle = this.findBundle(name);
    if (bundle.virtual) {
      onSuccess?.(bundle);
      return;
    }
    const handle = this.handles[name] ?? this.openHandle(bundle);
    handle.counter++;
    // Who holds what never goes would never be forgotten either.
    if (owner && !NEVER_RELEASED.has(name)) handle.owners.push(owner);
    if (handle.loaded) {
      onSuccess?.(bundle);
      return;
    }
    if (onSuccess) handle.onSuccesses.push(onSuccess);
    if (onFailure) handle.onFailures.push(onFailure);
    // A failed load leaves a handle behind that others hold; it begins anew here.
    if (!handle.load) this.startLoad(bundle, handle, lazyUrls);
  }

  /** A screen without a few pictures is better than none. */
  private findBundle(name: string): Bundle {
    if (!bundles[name]) {
      throwAsync(`No bundle "${name}". Is there a folder content/bundles/<group>/${name}?`);
      BundleManifests.addBundle(name, {});
    }
    return bundles[name]!;
  }

  private openHandle(bundle: Bundle): Handle {
    const handle = createHandle(addressesOf([...bundle.listUrls(), ...bundle.listSoundUrls(true)]));
    this.handles[bundle.name] = handle;
    if (dictionaryOf(bundle)) Messages.addBundle(bundle.name);
    if (bundle.jsons.effectsmap_json) vandrel.effects.addBundle(bundle.name);
    return handle;
  }

  private startLoad(bundle: Bundle, handle: Handle, lazyUrls: readonly VirtualResource[]): void {
    const { name } = bundle;
    const load = {};
    handle.load = load;
    const isCurrent = () => this.handles[name] === handle && handle.load === load;
    const fail = (errors?: LoadErrors) => {
      if (isCurrent()) this.handleLoadFailure(name, errors);
    };

    const lazy = lazyUrls.filter((url) => url.bundleName === name);
    // A script such as the Japanese one has letters in a file of their own.
    const letters = bundle.urls[`font_${vandrel.settings?.language}`];
    for (const file of [dictionaryOf(bundle), letters]) if (file instanceof VirtualUrl) lazy.push(file);
    const signal = wait(1 + lazy.length, () => {
      if (isCurrent()) this.finishLoad(bundle, handle);
    })!;
    this.loadUrls(bundle.listUrls(), {
      canRetry: isCurrent,
      onFailure: fail,
      onSuccess: () => {
        signal();
        if (!getRequestParameters().testLoadingTime)
          this.loadSounds(bundle, () => this.handles[name] === handle);
      },
    });
    for (const url of lazy) this.loadLazyResource(url, signal, () => fail());
  }

  private finishLoad(bundle: Bundle, handle: Handle): void {
    handle.loaded = true;
    for (const plugin of Object.keys(bundle.plugins)) installPlugin(plugin);
    try {
      bundle.onLoad();
    } catch (error) {
      this.handleBrokenBundle(bundle, handle, error);
      return;
    }
    handle.load = undefined;
    handle.onFailures = [];
    for (const onSuccess of handle.onSuccesses.splice(0)) attempt(() => onSuccess(bundle));
  }

  /** The files came, but say nothing that can be read: they are fetched again, past all caches, at the next load. */
  private handleBrokenBundle(bundle: Bundle, handle: Handle, error: unknown): void {
    handle.loaded = false;
    bundle.onUnload();
    const url = (bundle.urls.json && addressOf(bundle.urls.json)) ?? bundle.name;
    loader.release(url);
    loader.addNoCache(url);
    const errorMessage = `bundle ${bundle.name} can't be read: ${error}`;
    this.handleLoadFailure(bundle.name, [
      { type: 'json', status: LOAD_PARSE_ERROR_STATUS, errorMessage, url },
    ]);
  }

  /**
   * Nobody waits for these. They come when the window or scene that brings them has drawn its first frames: their
   * requests would take a slow phone as long as one of these. While the game starts they wait for the first scene, and
   * come during its intro: any later, and the first word is joined in silence.
   */
  private loadSounds(bundle: Bundle, canRetry: () => boolean): void {
    const all = bundle.listSoundUrls();
    // A piece of music is larger than all effects together, which are needed with the first touch.
    const sounds = [...all.filter((sound) => !isMusic(sound)), ...all.filter(isMusic)];
    if (!sounds.length) return;
    const load = (from = 0) => {
      const handful = sounds.slice(from, from + SOUNDS_A_FRAME);
      if (!handful.length || !canRetry()) return;
      this.loadUrls(handful, { canRetry, onSuccess: () => vandrel.audio.onSoundsLoaded(handful) });
      vandrel.timeouts.setTimeout(() => load(from + SOUNDS_A_FRAME));
    };
    const loadSoon = () => vandrel.timeouts.setTimeout(() => load(), FIRST_FRAMES_MS);
    const { focusManager } = vandrel;
    if (focusManager?.findFocus(['initialize', 'afterAllLoadingFinish']))
      focusManager.whenFreeFocus(loadSoon);
    else loadSoon();
  }

  handleLoadFailure(name: string, errors?: LoadErrors): void {
    const handle = this.handles[name];
    if (!handle) return;
    const onFailures = handle.onFailures.splice(0);
    handle.onSuccesses = [];
    handle.load = undefined;
    this.deleteBundle(name, handle.owners[0]);
    for (const onFailure of onFailures) attempt(() => onFailure(errors));
  }

  /** Brings the files near, for a screen that is likely to come. */
  preloadBundles(names: string | string[], onSuccess?: () => void): void {
    const missing = toArray(names).filter((name) => bundles[name] && !this.isLoaded(name));
    const owner = {};
    const release = () => this.deleteBundles(missing, owner);
    const end = () => {
      release();
      onSuccess?.();
    };
    this.loadBundles(missing, { owner, onSuccess: end, onFailure: release });
  }

  // Releasing bundles

  deleteBundles(names?: readonly string[] | null, owner?: object): void {
    for (const name of names ?? []) this.deleteBundle(name, owner);
  }

  deleteBundle(name: string, owner?: object): void {
    const handle = this.handles[name];
    if (!handle || NEVER_RELEASED.has(name)) return;
    if (owner) {
      const index = handle.owners.indexOf(owner);
      if (index < 0) return;
      handle.owners.splice(index, 1);
    }
    handle.counter--;
    if (handle.counter > 0) return;

    const bundle = bundles[name]!;
    Messages.removeBundle(name);
    vandrel.effects.removeBundle(name);
    if (name.startsWith('enemy')) this.deleteStack[name] = new Error().stack;
    delete this.handles[name];
    bundle.loaded = false;
    for (const address of Object.keys(this.resourceHandles[name] ?? {})) this.dropLazyResource(name, address);
    delete this.resourceHandles[name];
    this.unusedBundles.add(name);
    for (const address of handle.files) this.markResourceUnused(address);
  }

  checkPluginUseInLoadedBundles(plugin: string): boolean {
    return Object.keys(this.handles).some((name) => plugin in bundles[name]!.plugins);
  }

  /** Runs when no screen is being changed, so that what two screens share is not fetched twice. */
  clearUnusedResources(): void {
    const addresses = [...this.unusedResources];
    const names = [...this.unusedBundles];
    this.unusedResources.clear();
    this.unusedBundles.clear();
    for (const address of addresses) this.releaseResource(address);
    for (const name of names) {
      const bundle = bundles[name]!;
      // It was asked for again meanwhile.
      if (bundle.injectTo || this.handles[name]) continue;
      for (const address of addressesOf(Object.values(bundle.urls))) loader.releaseImageCache(address);
      for (const plugin of Object.keys(bundle.plugins)) {
        if (!this.checkPluginUseInLoadedBundles(plugin)) uninstallPlugin(plugin);
      }
      bundle.onUnload();
    }
  }

  installPlugin(name: string): void {
    installPlugin(name);
  }

  uninstallPlugin(name: string): void {
    uninstallPlugin(name);
  }
}
