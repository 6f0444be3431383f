import { type AtlasRegion, loader, type SkeletonAtlas, type Texture, textureCache } from '#engine';
import { createSet } from '../core/lists';
import { isRecord } from '../core/records';
import { vandrel } from '../vandrel';
import { BundleUtils, type ParsedAtlas } from './BundleUtils';
import { fitToUnits } from './density';
import { ATLAS_PAGES, type BundleInformation, type ManifestEntry } from './manifest';
import { SoundFrame } from './SoundFrame';
import { SpriteFrame } from './SpriteFrame';
import { soundSystem, soundsToLoad } from './soundsToLoad';
import { VirtualJson } from './VirtualJson';
import { VirtualUrl } from './VirtualUrl';

export type KeySet = Record<string, true>;

export interface BundleMeta extends BundleInformation {
  lazy?: KeySet;
}

/** An entry whose shorthands are resolved and whose lists of keys are sets. */
export type BundleEntry = Omit<ManifestEntry, 'important' | 'meta'> & {
  important?: KeySet;
  meta: BundleMeta;
};

export interface BundleAtlas extends SkeletonAtlas {
  dispose(): void;
}

type Pack = Record<string, unknown>;

interface Page {
  atlas: ParsedAtlas;
  texture: Texture;
}

function mapValues<T, R>(
  record: Record<string, T> = {},
  make: (key: string, value: T) => R,
): Record<string, R> {
  const mapped: Record<string, R> = {};
  for (const key in record) mapped[key] = make(key, record[key]!);
  return mapped;
}

/** One entry of the catalogue. It lives for the whole run; what its handles hold comes and goes with its files. */
export class Bundle {
  virtual = false;
  /** The bundles that hold this one's files, best first. */
  injectTo?: readonly string[];
  injectToSet?: KeySet;
  meta: BundleMeta = {};
  originalMeta: BundleMeta = {};
  lazy = false;
  frames: Record<string, SpriteFrame> = {};
  jsons: Record<string, VirtualJson> = {};
  urls: Record<string, VirtualUrl | SoundFrame> = {};
  /** The bundle's own, and those of virtual bundles that are packed into it, by the name of their bundle. */
  plugins: Record<string, VirtualUrl> = {};
  /** The pictures that belong to skeletons. */
  regions: Record<string, AtlasRegion> = {};
  atlas?: BundleAtlas;
  fromSourceResources: (SpriteFrame | VirtualJson)[] = [];
  important?: KeySet;
  loaded = false;

  constructor(
    readonly name: string,
    entry: BundleEntry,
  ) {
    this.parse(entry);
  }

  parse(entry: BundleEntry): void {
    const { name } = this;
    this.virtual = Boolean(entry.virtual);
    this.injectTo = entry.injectTo;
    this.injectToSet = entry.injectTo && createSet(entry.injectTo);
    this.meta = entry.meta;
    this.originalMeta = entry.meta;
    this.lazy = Boolean(entry.lazy);
    this.important = entry.important;
    if (entry.plugins) {
      this.plugins[name] = new VirtualUrl(name, 'plugins', { type: 'plugin', name, srcs: entry.plugins });
    }
    this.frames = mapValues(entry.frames, (key, item) => new SpriteFrame(name, key, item));
    this.jsons = mapValues(entry.jsons, (key, item) => new VirtualJson(name, key, item));
    this.urls = mapValues(entry.urls, (key, item) => new VirtualUrl(name, key, item));
    for (const table of [this.frames, this.jsons]) {
      for (const key in table) if (table[key]!.fromSource) this.fromSourceResources.push(table[key]!);
    }
    if (!entry.soundFrames) return;
    (this.urls.mp3 as VirtualUrl).soundFrames = entry.soundFrames;
    Object.assign(
      this.urls,
      mapValues(entry.soundFrames, (key, frame) => new SoundFrame(name, key, frame)),
    );
  }

  /** Runs once all files are in the engine loader's cache. */
  onLoad(callback?: () => void): void {
    const packUrl = this.urls.json;
    const pack = packUrl && (loader.get(packUrl) as Pack | undefined);
    this.fillJsons(pack);
    const pages = ATLAS_PAGES.flatMap((keys) => this.takePage(keys) ?? []);
    this.fillFrames(pages);
    this.makeRegions(pages);
    if (packUrl) loader.release(packUrl);
    for (const url of Object.values(this.urls)) this.tagTexture(url);
    this.loaded = true;
    callback?.();
  }

  private fillJsons(pack: Pack | undefined): void {
    for (const [key, json] of Object.entries(this.jsons)) {
      if (json.fromSource) json.setJsonData(loader.get(json.url!));
      else if (!json.inline) json.setJsonData(this.takeFromPack(pack, json));
      if (key === 'debug_meta_json') this.meta = { ...this.originalMeta, ...json.getJson<BundleMeta>() };
    }
  }

  /** Nobody needs the text of its places after this load. A lazy page may still be to come. */
  private takePage({ picture, places }: (typeof ATLAS_PAGES)[number]): Page | undefined {
    const text = this.jsons[places]?.getJson<string | undefined>();
    if (text === undefined) return undefined;
    this.jsons[places]!.setJsonData(undefined);
    const atlas = this.parseAtlas(text);
    const { size, density } = atlas.meta;
    const units = { width: size.w / density, height: size.h / density };
    const address = this.urls[picture]!.getUrl() as string;
    const texture = textureCache.get(address) ?? textureCache.reserve(address, units);
    if (density !== 1) texture.onLoad(() => fitToUnits(texture, units));
    return { atlas, texture };
  }

  /** Any JSON passes the loader, also a proxy's error record in place of the pack. */
  private takeFromPack(pack: Pack | undefined, { name, key }: VirtualJson): unknown {
    const data = isRecord(pack) ? pack[name!] : undefined;
    if (data === undefined && name && this.urls.json) throw new Error(`its pack lacks "${key}"`);
    return data;
  }

  private parseAtlas(text: string): ParsedAtlas {
    try {
      return BundleUtils.parseAtlas(text);
    } catch (error) {
      console.error(`cant parse parseMinifiedAtlas - ${this.name}`, text);
      throw error;
    }
  }

  private fillFrames(pages: readonly Page[]): void {
    for (const frame of Object.values(this.frames)) {
      if (frame.fromSource) {
        const texture = textureCache.get(frame.url!);
        const size = { width: texture?.width ?? 0, height: texture?.height ?? 0 };
        frame.setFrameData({ texture, rect: { x: 0, y: 0, ...size }, size });
        continue;
      }
      const page = pages.find(({ atlas }) => frame.name! in atlas.frames);
      if (page) {
        const place = page.atlas.frames[frame.name!]!;
        place.spriteFrame = true;
        frame.setFrameData({ ...place, texture: page.texture });
      } else console.error(frame.name);
    }
  }

  private makeRegions(pages: readonly Page[]): void {
    if (!pages.length) return;
    for (const { atlas, texture } of pages) {
      const page = BundleUtils.createPage(atlas, texture);
      for (const [name, place] of Object.entries(atlas.frames)) {
        if (!place.spriteFrame) this.regions[name] = BundleUtils.createRegion(name, place, page);
      }
    }
    this.atlas = {
      findRegion: (name) => this.regions[name],
      dispose: () => {
        for (const { texture } of pages) textureCache.remove(texture.url);
      },
    };
  }

  onUnload(): void {
    this.loaded = false;
    this.atlas = undefined;
    for (const frame of Object.values(this.frames)) frame.onUnload();
    for (const json of Object.values(this.jsons)) json.onUnload();
    this.regions = {};
    this.meta = this.originalMeta;
  }

  /** The renderer keeps runs of sprites on the textures of one bundle, and so must know whose a texture is. */
  tagTexture(source: string | VirtualUrl | SoundFrame): void {
    const url = typeof source === 'string' ? source : source.getUrl();
    const texture = typeof url === 'string' ? textureCache.get(url) : undefined;
    if (!texture) return;
    texture.bundleName = this.name;
    const size = typeof source === 'string' ? undefined : this.meta.sizes?.[source.key];
    if (size) fitToUnits(texture, size);
  }

  /** What a load of the bundle waits for. */
  listUrls(): (VirtualUrl | SpriteFrame | VirtualJson)[] {
    if (this.virtual) return [];
    const urls = Object.values(this.urls).filter((url): url is VirtualUrl => {
      if (url instanceof SoundFrame || url.isLazy()) return false;
      return !url.isSound() || (!soundSystem.isWebViewAudio && url.isImportant());
    });
    const sources = this.fromSourceResources.filter((resource) => !resource.isLazy());
    return [...urls, ...sources, ...Object.values(this.plugins)].filter((resource) => resource.getUrl());
  }

  /** What is loaded after the bundle, while the player sees it already. */
  listSoundUrls(includeLazy = false): VirtualUrl[] {
    if (soundSystem.isWebViewAudio || this.virtual || soundsToLoad() === 'important_only') return [];
    return Object.values(this.urls).filter(
      (url): url is VirtualUrl =>
        url instanceof VirtualUrl &&
        url.isSound() &&
        Boolean(url.getUrl()) &&
        !url.isImportant() &&
        (includeLazy || !url.isLazy()),
    );
  }

  /** Whether the bundle is one of these, or is packed into one. */
  isInjectTo(names: string | readonly string[]): boolean {
    const list = typeof names === 'string' ? [names] : names;
    return list.some((name) => name === this.name || Boolean(this.injectToSet?.[name]));
  }

  getBundleName(): string {
    return this.name;
  }

  isLoaded(): boolean {
    return vandrel.bundleLoader.isLoaded(this.name);
  }

  save(): Record<string, unknown> {
    const saveAll = (table: Record<string, { save(): unknown }>) =>
      mapValues(table, (_, item) => item.save());
    const urls = Object.entries(this.urls);
    const sounds = Object.fromEntries(urls.filter(([, url]) => url instanceof SoundFrame));
    const files = Object.fromEntries(urls.filter(([, url]) => !(url instanceof SoundFrame)));
    const record = {
      virtual: this.virtual || undefined,
      injectTo: this.injectTo,
      meta: this.meta,
      important: this.important,
      frames: saveAll(this.frames),
      jsons: saveAll(this.jsons),
      urls: saveAll(files),
      soundFrames: Object.keys(sounds).length ? saveAll(sounds) : undefined,
      plugins: this.plugins[this.name]?.srcs,
    };
    return JSON.parse(JSON.stringify(record)) as Record<string, unknown>;
  }
}
