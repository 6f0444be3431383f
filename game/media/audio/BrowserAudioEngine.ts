import type { Howl } from 'howler';
import { accumulate } from '../../core/callbacks';
import { throwAsync } from '../../core/errors';
import { vandrel } from '../../vandrel';
import type { AudioEngine, Fade } from './AudioEngine';
import { cancelPendingPlay, contextState, describeMusic, isPlayPending, library } from './howlerInside';
import { SoundLoads } from './SoundLoads';

const WHOLE_FILE = '__default';
const SILENCE_REPORT_MS = 1000;

/** A sound that was asked for. */
interface Play {
  url: string;
  spriteName?: string;
  isLoop?: boolean;
}

/** Plays in the page. Loops and volumes belong to one playing of a sound, so the next one starts as it should. */
export class BrowserAudioEngine implements AudioEngine {
  private readonly loads = new SoundLoads();
  /** Ids of each sound on a sheet, by the sheet's address and its name. */
  private readonly playIds = new Map<string, Map<string, number[]>>();
  private music?: Howl;
  private musicUrl?: string;
  private musicId?: number;
  private musicPaused = false;
  /** Asked for while nothing played. */
  private fadeOptions?: Fade;
  private silenceReported = false;
  /** Address of music that was asked for while the browser kept the page silent. */
  private refusedUrl?: string;
  /**
   * To start a sound takes a slow phone a millisecond or two, of which a frame under the finger has none to spare. So
   * those of one turn start right after it, in their order.
   */
  private readonly asked: Play[] = [];
  private readonly startAskedSoon = accumulate(0, () => this.startAsked());

  constructor() {
    // Ten elements that only sounds without the audio context need, made in the player's first touch.
    library.html5PoolSize = 0;
    // A context that went to sleep would swallow the first sound after a long thought.
    library.autoSuspend = false;
  }

  // Music

  playMusic(url: string): void {
    const fade = this.fadeOptions;
    this.stopMusic();
    const howl = this.loads.sounds.get(url);
    if (!howl || !this.isLoaded(url) || !this.isAudioContextRunning()) {
      // It comes with its file, and then as it was asked for.
      this.fadeOptions = fade;
      if (!this.isAudioContextRunning()) this.waitForContext(url);
      return;
    }
    this.music = howl;
    this.musicUrl = url;
    this.musicId = howl.play(WHOLE_FILE);
    howl.loop(true, this.musicId);
    howl.volume(fade?.from ?? 1, this.musicId);
    if (fade) this.fade(fade.duration, fade.from, fade.to);
  }

  /** The library wakes the context itself at the end of a tap, often before `resumeAudioContext` is asked to. */
  private waitForContext(url: string): void {
    this.refusedUrl = url;
    library.ctx?.addEventListener('statechange', this.retryMusic, { once: true });
  }
  private readonly retryMusic = () => {
    if (this.refusedUrl) this.playMusic(this.refusedUrl);
  };

  stopMusic(): void {
    const { music } = this;
    if (music) {
      cancelPendingPlay(music);
      music.stop(this.musicId);
    }
    this.music = this.musicUrl = this.musicId = this.refusedUrl = undefined;
    this.musicPaused = false;
    this.fadeOptions = undefined;
  }

  pauseMusic(): boolean {
    if (!this.music?.playing(this.musicId)) return false;
    this.music.pause(this.musicId);
    this.musicPaused = true;
    return true;
  }

  resumeMusic(): boolean {
    const { music, musicId, musicPaused } = this;
    this.musicPaused = false;
    if (!music || !musicPaused || !this.isAudioContextRunning()) return false;
    if (!music.playing(musicId)) music.play(musicId);
    return true;
  }

  fade(duration: number, from: number, to: number): void {
    const { music, musicId } = this;
    if (!music) this.fadeOptions = { duration, from, to };
    else if (duration > 0) music.fade(from, to, duration * 1000, musicId!);
    else music.volume(to, musicId!);
  }

  // Sounds

  playSound(url: string, spriteName?: string, options?: { loop?: boolean }): void {
    this.asked.push({ url, spriteName, isLoop: options?.loop });
    this.startAskedSoon();
  }

  private startAsked(): void {
    if (!this.asked.length) return;
    for (const play of this.asked.splice(0)) this.start(play);
    this.watchSilence();
  }

  private start({ url, spriteName, isLoop }: Play): void {
    const howl = this.loads.sounds.get(url);
    if (!howl || !this.isLoaded(url)) return;
    const id = howl.play(spriteName || WHOLE_FILE);
    if (isLoop) howl.loop(true, id);
    if (spriteName) this.listPlaying(url, spriteName).push(id);
  }

  stopSound(url: string, spriteName?: string): void {
    this.startAsked();
    const howl = this.loads.sounds.get(url);
    if (spriteName) for (const id of this.listPlaying(url, spriteName)) howl?.stop(id);
    else if (howl?.playing()) howl.stop();
  }

  isPlaying(url: string, spriteName?: string): boolean {
    this.startAsked();
    if (spriteName) return this.listPlaying(url, spriteName).length > 0;
    return this.loads.sounds.get(url)?.playing() ?? false;
  }

  /** The list itself, without the plays that are over. */
  private listPlaying(url: string, spriteName: string): number[] {
    const howl = this.loads.sounds.get(url);
    if (!howl) return [];
    let sprites = this.playIds.get(url);
    if (!sprites) {
      sprites = new Map();
      this.playIds.set(url, sprites);
    }
    const playing = (sprites.get(spriteName) ?? []).filter((id) => howl.playing(id));
    sprites.set(spriteName, playing);
    return playing;
  }

  isLoaded(url: string): boolean {
    return this.loads.isLoaded(url);
  }
  unload(url: string): void {
    this.loads.unload(url);
    this.playIds.delete(url);
  }

  // The page's sound as a whole

  mute(): void {
    library.mute(true);
  }
  unmute(): void {
    library.mute(false);
  }

  isAudioContextRunning(): boolean {
    return contextState() === 'running' || connector.platform.oneOf(connector.WECHAT);
  }

  resumeAudioContext(onResumed?: () => void): void {
    const context = library.ctx;
    if (!context) return;
    const wasRunning = this.isAudioContextRunning();
    // The browser has put it to sleep, and the library does not know.
    if (library.state === 'running' && context.state === 'suspended') library.state = 'suspended';
    library._autoResume();
    if (!onResumed || wasRunning) return;
    const resume = () => context.resume();
    // There a context that was interrupted says that it runs, and stays silent until it has slept.
    const woken =
      connector.info.os === connector.OS_IOS
        ? resume()
            .then(() => context.suspend())
            .then(resume)
        : resume();
    woken.then(onResumed, () => {});
  }

  /** Phones sometimes drop the music without a word. */
  private watchSilence(): void {
    if (!this.isMusicSilent()) return;
    this.playMusic(this.musicUrl!);
    vandrel.timeouts.setTimeout(() => {
      if (this.silenceReported || !this.isMusicSilent()) return;
      this.silenceReported = true;
      const { music, musicUrl, loads } = this;
      const unloadedAt = loads.unloadTimes.get(musicUrl!);
      const state = describeMusic(
        music,
        loads.sounds.get(musicUrl!),
        unloadedAt === undefined ? undefined : Date.now() - unloadedAt,
      );
      if (vandrel.config.debugMode) throw new Error(`Music silent: ${state}`);
      throwAsync(`Music silent: ${state}`);
    }, SILENCE_REPORT_MS);
  }

  private isMusicSilent(): boolean {
    const { music, musicId } = this;
    return !!music && !this.musicPaused && !music.playing(musicId) && !isPlayPending(music);
  }
}
