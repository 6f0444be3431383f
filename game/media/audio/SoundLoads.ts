import { Howl, type SoundSpriteDefinitions } from 'howler';
import {
  type KindLoader,
  LOAD_ERROR_STATUS,
  LOAD_TIMEOUT,
  LOAD_TIMEOUT_STATUS,
  type LoadCallback,
  type LoadError,
  type LoadItem,
  loader,
} from '#engine';
import { VirtualUrl } from '../../bundles/VirtualUrl';
import { waitNoMore } from '../../core/callbacks';
import { decodeInPieces } from './decodeInPieces';
import { describeLoad, setDecoder } from './howlerInside';

/** Nobody waits for these, and their requests hold up others. */
const BACKGROUND_SOUND_TIMEOUT = 15_000;
const EXTENSIONS = ['mp3', 'ogg', 'wav', 'mp4', 'm4a'];
/** Decoded, an effect takes some 100 kB and a piece of music 15 MB. */
const LONGEST_KEPT_SECONDS = 5;

/** The sounds in the page's memory, one for each file. */
export class SoundLoads implements KindLoader {
  readonly sounds = new Map<string, Howl>();
  /** When each file was last dropped. */
  readonly unloadTimes = new Map<string, number>();
  /** Dropped effects, which come back with their bundle: a level's two dozen at every way from the map. */
  private readonly kept = new Map<string, Howl>();

  constructor() {
    loader.register(EXTENSIONS, this);
  }

  isLoaded(url: string): boolean {
    return this.sounds.get(url)?.state() === 'loaded';
  }

  load(realUrl: string, url: string, item: LoadItem, callback: LoadCallback<unknown>): void {
    const file = item instanceof VirtualUrl ? item : undefined;
    const isBackground = file && !file.isImportant();
    const known = this.sounds.get(url) ?? this.takeBack(url);
    if (known?.state() === 'loaded') {
      callback(undefined, known);
      return;
    }
    const howl = known?.state() === 'loading' ? known : this.create(url, realUrl, file);
    const end = waitNoMore(
      isBackground ? BACKGROUND_SOUND_TIMEOUT : LOAD_TIMEOUT,
      (message?: string | true) => {
        howl.off('load', onLoad).off('loaderror', onError);
        if (message === true) callback(undefined, howl);
        else this.fail(url, howl, message, callback);
      },
    );
    const onLoad = () => end(true);
    const onError = (_id: number, reason: unknown) => end(String(reason || 'load sound failed'));
    howl.once('load', onLoad).once('loaderror', onError);
    if (howl !== known) howl.load();
  }

  private takeBack(url: string): Howl | undefined {
    const howl = this.kept.get(url);
    if (!howl) return undefined;
    this.kept.delete(url);
    this.sounds.set(url, howl);
    return howl;
  }

  private create(url: string, realUrl: string, file: VirtualUrl | undefined): Howl {
    this.unload(url);
    const howl = new Howl({
      src: [loader.getRequestUrl(realUrl)],
      preload: false,
      sprite: file?.soundFrames as SoundSpriteDefinitions,
    });
    setDecoder(decodeInPieces);
    this.sounds.set(url, howl);
    return howl;
  }

  /** Without a message the time is up. */
  private fail(url: string, howl: Howl, message: string | undefined, callback: LoadCallback<unknown>): void {
    const state = describeLoad(howl);
    const error: LoadError = {
      type: 'sound',
      status: message ? LOAD_ERROR_STATUS : LOAD_TIMEOUT_STATUS,
      errorMessage: `${message ?? 'load sound timeout'} ${state}`,
    };
    // Another attempt may be under way already.
    if (this.sounds.get(url) === howl) this.unload(url);
    callback(error);
  }

  unload(url: string): void {
    const howl = this.sounds.get(url);
    if (!howl) return;
    this.unloadTimes.set(url, Date.now());
    this.sounds.delete(url);
    howl.off();
    if (howl.state() === 'loaded' && howl.duration() <= LONGEST_KEPT_SECONDS) {
      howl.stop();
      this.kept.set(url, howl);
    } else howl.unload();
  }
}
