import { accumulate } from '../../core/callbacks';
import type { AudioEngine } from './AudioEngine';

/** One order to the app. */
export interface AudioCommand {
  action: 'playMusic' | 'stopMusic' | 'playSound' | 'stopSound' | 'fade';
  url?: string;
  duration?: number;
  from?: number;
  to?: number;
}

const MUSIC = 'musicAction';

/** A sound of the app. It never says when it is over. */
export class WebViewSound {
  static readonly DURATION = 1000;
  startPlaying = 0;

  constructor(readonly url: string) {}

  isPlaying(): boolean {
    return Date.now() - this.startPlaying < WebViewSound.DURATION;
  }
}

/**
 * The Android app plays, from its own copy of the files. A call to it is dear, so all orders of one turn go together,
 * and of those about the same thing only the last one.
 */
export class WebViewAudioEngine implements AudioEngine {
  readonly sounds = new Map<string, WebViewSound>();
  private batch = new Map<string, AudioCommand>();
  private readonly sendBatch = accumulate(0, () => {
    const commands = [...this.batch.values()];
    this.batch = new Map();
    connector.platform.callNative('AudioPlugin.sendBatch', { batch: commands });
  });

  private order(key: string, command: AudioCommand): void {
    this.batch.set(key, command);
    this.sendBatch();
  }

  playMusic(url: string): void {
    if (url) this.order(MUSIC, { action: 'playMusic', url });
  }
  stopMusic(): void {
    this.order(MUSIC, { action: 'stopMusic' });
  }
  pauseMusic(): boolean {
    this.stopMusic();
    return true;
  }
  resumeMusic(): boolean {
    return false;
  }
  fade(duration: number, from: number, to: number): void {
    this.order('fade', { action: 'fade', duration, from, to });
  }

  playSound(url: string): void {
    if (!url) return;
    this.order(`sound_${url}`, { action: 'playSound', url });
    let sound = this.sounds.get(url);
    if (!sound) {
      sound = new WebViewSound(url);
      this.sounds.set(url, sound);
    }
    sound.startPlaying = Date.now();
  }
  stopSound(url: string): void {
    this.order(`sound_${url}`, { action: 'stopSound', url });
  }
  isPlaying(url: string): boolean {
    return this.sounds.get(url)?.isPlaying() ?? false;
  }

  // The rest is the app's own affair.

  isLoaded(): boolean {
    return true;
  }
  isAudioContextRunning(): boolean {
    return true;
  }
  unload(): void {}
  mute(): void {}
  unmute(): void {}
  resumeAudioContext(): void {}
}
