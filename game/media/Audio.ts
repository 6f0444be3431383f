import { director } from '#engine';
import { SoundFrame } from '../bundles/SoundFrame';
import { soundSystem } from '../bundles/soundsToLoad';
import type { VirtualResource } from '../bundles/VirtualResource';
import type { VirtualUrl } from '../bundles/VirtualUrl';
import type { Timeout } from '../core/Timeouts';
import { vandrel } from '../vandrel';
import type { AudioEngine } from './audio/AudioEngine';
import { BrowserAudioEngine } from './audio/BrowserAudioEngine';
import { WebViewAudioEngine } from './audio/WebViewAudioEngine';

export type SoundResource = VirtualUrl | SoundFrame;

export interface SoundOptions {
  /** The same sound is not started anew before so many milliseconds, unless it has ended. */
  throttle?: number;
  loop?: boolean;
}

/** A sound that was started, to stop it by. */
export interface SoundHandle {
  url: string;
  spriteName?: string;
}

const THROTTLE_AUDIO = 250;
/** Music is larger than all that its scene shows, and nobody misses its first second. */
const DISK_FETCH_DELAY = 1000;

/** The game's music and sounds, as far as the player's settings, the page and the platform let them be heard. */
export class Audio {
  readonly engine: AudioEngine;
  /** The music that plays whenever it may. */
  disk?: SoundResource;
  /** By the platform's switch, or while an advertisement speaks. */
  muted = false;
  windowBlurred = false;
  engineMuted = false;
  /** When each sound was last started, by its file and its name on it. */
  startPlaying: Record<string, Record<string, number>> = {};
  fadeTimeout?: Timeout;

  constructor() {
    soundSystem.isWebViewAudio = canAppPlay();
    this.engine = soundSystem.isWebViewAudio ? new WebViewAudioEngine() : new BrowserAudioEngine();
    const { platform } = connector;
    platform.on('windowBlur', () => this.setWindowBlurred(true));
    platform.on('windowFocus', () => this.setWindowBlurred(false));
    if (!platform.hasAudioControls) return;
    const toggle = (on?: boolean) => (on ? this.unmute() : this.mute());
    platform.on('audioToggle', toggle);
    toggle(platform.isAudioEnabled);
  }

  // Music

  insertDisk(disk?: SoundResource): void {
    this.eject();
    this.disk = disk;
    this.onChangeMusic();
    if (disk?.isLazy()) this.fetchDisk(disk);
  }
  /** What its bundle leaves for later starts when it is there, and is worth several tries. */
  private fetchDisk(disk: SoundResource): void {
    const file = disk.resolve();
    const url = urlOf(file);
    if (!file || !url || this.engine.isLoaded(url)) return;
    vandrel.timeouts.setTimeout(() => {
      if (this.disk !== disk) return;
      vandrel.bundleLoader.loadUrls([file], {
        canRetry: () => this.disk === disk,
        onSuccess: () => this.onSoundsLoaded([file]),
      });
    }, DISK_FETCH_DELAY);
  }
  eject(): void {
    this.cancelFadeEnd();
    if (!this.disk) return;
    this.disk = undefined;
    this.onChangeMusic();
  }

  fadeIn(seconds?: number): void {
    this.fade(seconds, 0, 1);
  }
  fadeOut(seconds?: number): void {
    this.fade(seconds, 1, 0);
  }
  fadeOutAndEject(seconds?: number): void {
    this.fade(seconds, 1, 0, () => this.eject());
  }
  fade(seconds = 0, from: number, to: number, onEnd?: () => void): void {
    if (!this.disk) return;
    this.engine.fade(seconds, from, to);
    this.cancelFadeEnd();
    if (onEnd) this.fadeTimeout = vandrel.timeouts.setTimeout(onEnd, seconds * 1000);
  }
  private cancelFadeEnd(): void {
    vandrel.timeouts.clearTimeout(this.fadeTimeout);
    this.fadeTimeout = undefined;
  }

  canPlayMusic(): boolean {
    return (
      this.disk !== undefined &&
      !this.muted &&
      !this.windowBlurred &&
      !connector.platform.isPageHidden() &&
      Boolean(vandrel.settings.music) &&
      !director.isPaused()
    );
  }
  /** Starts the music from its beginning or ends it, as it may now. */
  onChangeMusic(): void {
    const url = this.canPlayMusic() ? urlOf(this.disk!.resolve()) : undefined;
    if (!url) {
      this.engine.stopMusic();
      return;
    }
    console.log(`play music ${this.disk}`);
    this.engine.playMusic(url);
  }
  onSoundsLoaded(sounds: readonly VirtualResource[]): void {
    const url = urlOf(this.disk?.resolve());
    if (url && sounds.some((sound) => urlOf(sound) === url)) this.onChangeMusic();
  }

  // Sounds

  playSound(sound: SoundResource | undefined, options: SoundOptions = {}): SoundHandle | undefined {
    const { engine } = this;
    if (!sound || !this.canPlaySounds()) return undefined;
    const resolved = sound.resolve();
    const url = urlOf(resolved);
    if (!resolved || !url) return undefined;
    this.logSound(resolved, options);

    const spriteName = spriteOf(resolved);
    this.startPlaying[url] ??= {};
    const starts = this.startPlaying[url];
    const now = Date.now();
    const age = now - (starts[spriteName ?? ''] ?? 0);
    if (age < (options.throttle ?? THROTTLE_AUDIO) && engine.isPlaying(url, spriteName)) return undefined;
    if (!engine.isLoaded(url) && resolved.isLazy()) {
      vandrel.bundleLoader.ensureSoundsLoaded(resolved);
      return undefined;
    }
    starts[spriteName ?? ''] = now;
    engine.playSound(url, spriteName, { loop: options.loop });
    return { url, spriteName };
  }
  private canPlaySounds(): boolean {
    return (
      Boolean(vandrel.settings.sound) &&
      !director.isPaused() &&
      !this.muted &&
      !this.windowBlurred &&
      this.engine.isAudioContextRunning()
    );
  }

  stopSound(sound?: SoundHandle | SoundResource): void {
    if (!sound) return;
    if (!('resolve' in sound)) {
      this.engine.stopSound(sound.url, sound.spriteName);
      return;
    }
    const resolved = sound.resolve();
    const url = urlOf(resolved);
    if (url) this.engine.stopSound(url, spriteOf(resolved!));
  }

  logSound(sound: SoundResource, options: SoundOptions): void {
    if (!isKeyHeld('P')) return;
    console.log('play sound', sound.originalPath(), sound.key, options);
  }

  // When nothing may be heard

  pause(): void {
    this.onChangeMusic();
    // All that was started: the app never says what is over, and takes no sound for playing after a second.
    for (const [url, starts] of Object.entries(this.startPlaying)) {
      for (const name of Object.keys(starts)) this.engine.stopSound(url, name || undefined);
    }
    this.startPlaying = {};
  }
  resume(): void {
    this.onChangeMusic();
  }

  mute(): void {
    this.setMuted(true);
  }
  unmute(): void {
    this.setMuted(false);
  }
  private setMuted(on: boolean): void {
    if (this.muted === on || vandrel.gameModes.noMute || isInstantOnIos()) return;
    console.log(on ? 'Audio mute' : 'Audio unmute');
    this.muted = on;
    this.onChangeMusic();
    this.updateEngineMute();
  }
  private updateEngineMute(): void {
    const isMuted = this.muted || this.windowBlurred;
    if (isMuted === this.engineMuted) return;
    this.engineMuted = isMuted;
    if (isMuted) this.engine.mute();
    else this.engine.unmute();
  }

  setWindowBlurred(isBlurred: boolean): void {
    if (vandrel.gameModes.noMute) return;
    this.windowBlurred = isBlurred;
    this.updateEngineMute();
    if (isBlurred) this.engine.pauseMusic();
    else if (!this.canPlayMusic() || !this.engine.resumeMusic()) this.onChangeMusic();
  }

  /** Browsers let a page be heard only after a touch. */
  resumeAudioContext(): void {
    this.engine.resumeAudioContext(() => this.onChangeMusic());
  }

  unload(url: string): void {
    this.engine.unload(url);
  }
}

function urlOf(resource: VirtualResource | undefined): string | undefined {
  const url = resource?.getUrl();
  return typeof url === 'string' ? url : undefined;
}

function spriteOf(sound: SoundResource): string | undefined {
  return sound instanceof SoundFrame ? sound.getFrameName() : undefined;
}

/** A developer holds a letter's key to be told what is played and fired. */
export function isKeyHeld(letter: 'E' | 'P'): boolean {
  return Boolean(vandrel.config.debugMode) && vandrel.inputDispatcher.isPressed(letter.charCodeAt(0));
}

export function isInstantOnIos(): boolean {
  const { platform, info, INSTANT, OS_IOS } = connector;
  return platform.oneOf(INSTANT) && info.os === OS_IOS && info.isInApp;
}

/** The app plays sounds itself, unless it shows a page that was loaded into it by its address. */
function canAppPlay(): boolean {
  const { platform, info, IOS, MACOS, ANDROID, AMAZON, RUSTORE, DIGITAL } = connector;
  if (!info.isNative || soundSystem.isNativeFlight) return false;
  if (platform.oneOf(IOS, MACOS)) return true;
  return Boolean(info.audioPluginAvailable) && platform.oneOf(ANDROID, AMAZON, RUSTORE, DIGITAL);
}
