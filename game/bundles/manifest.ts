import type { Point, Size } from '#engine';

/** The keys of a page's picture among `urls` and of its places among `jsons`. Most bundles have only the first. */
export const ATLAS_PAGES = [
  { picture: 'png', places: 'atlas' },
  { picture: 'second_page', places: 'second_atlas' },
  { picture: 'third_page', places: 'third_atlas' },
] as const;

/** One entry of the manifest that the packer writes and that `BundleManifests` turns into a `Bundle`. */
export interface ManifestEntry {
  urls?: Record<string, UrlItem>;
  jsons?: Record<string, JsonItem>;
  frames?: Record<string, FrameItem>;
  /** Keys that live in the files of the hosts named in `injectTo`. */
  frameIds?: string[];
  jsonIds?: string[];
  soundIds?: string[];
  unpackedIds?: string[];
  soundFrames?: SoundFrames;
  plugins?: string[];
  virtual?: boolean;
  injectTo?: string[];
  /** Sounds that are loaded together with the bundle rather than after it. */
  important?: string[];
  lazy?: boolean;
  meta?: ManifestMeta;
  dictionaries?: string[];
  /** Stands for the packs of a language: "*" in the name and in the addresses is the number of the episode. */
  episodes?: EpisodeSeries;
}

/** What tells hundreds of episode packs apart. Entries of their own would be most of the game script. */
export interface EpisodeSeries {
  language: string;
  /** For each episode the letters of its shortest and of its longest word: "3537". */
  lengths: string;
  /** A letter for each level of an episode, "-" for a plain one. The last pattern holds for all later episodes. */
  tags: string[];
  /**
   * Packs that no way through the game leads to, by what stands for the number in their names: "ads". Each has its two
   * lengths and then the letter of every level: "36--h".
   */
  special?: Record<string, string>;
}

export type Manifest = Record<string, ManifestEntry>;

/** An address written with the codes of `VirtualUrl`, a resource built from several files, or a source file. */
export type UrlItem = string | TypedUrl | SourceUrl;

export interface TypedUrl {
  type: string;
  name: string;
  /** Its key in the loader's cache; made of name and type if not given. */
  src?: string;
  srcs: string[];
}

export interface SourceUrl {
  fromSource: true;
  url: string;
  regionSource?: unknown;
}

/** A short name in the bundle's pack, data that stands in the manifest, or a source file. */
export type JsonItem = string | InlineJson | SourceJson;

export interface InlineJson {
  inline: true;
  /** The data as JSON text. */
  data: string;
}

export interface SourceJson {
  fromSource: true;
  url: string;
  regions?: unknown;
}

/** A short name in the bundle's atlas, or a source file. */
export type FrameItem = string | { fromSource: true; url: string };

/** The sprite table of the sound player: begin and length in milliseconds, and whether it repeats. */
export type SoundFrames = Record<string, [start: number, duration: number, loop?: boolean]>;

export interface ManifestMeta extends BundleInformation {
  /** Keys of what is loaded only when asked for. */
  lazy?: string[];
}

/** What the manifest tells about a bundle, known before any of its files is there. */
export interface BundleInformation {
  sizes?: Record<string, Size>;
  anchors?: Record<string, Point>;
  originalPaths?: Record<string, string>;
  episode?: EpisodeMeta;
  font?: { folder: string; name: string; size: number };
  debug?: boolean;
  heavy?: boolean;
  [other: string]: unknown;
}

export interface EpisodeMeta {
  episodeNo: number | string;
  language: string;
  levelsAmount: number;
  levels: { tag?: 'hard' | 'bonus'; bundleName?: string; cellSkins?: string[] }[];
  minLength: number;
  maxLength: number;
}
