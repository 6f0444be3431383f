export interface Fade {
  /** Seconds. */
  duration: number;
  /** Volumes from 0 to 1. */
  from: number;
  to: number;
}

/** What makes the sound. Sounds are named by the full address of their file and, on a sound sheet, by their part of it. */
export interface AudioEngine {
  /** From its start, and round again. */
  playMusic(url: string): void;
  stopMusic(): void;
  /** True when something was paused. */
  pauseMusic(): boolean;
  /** False when there is nothing to go on with. */
  resumeMusic(): boolean;
  fade(duration: number, from: number, to: number): void;
  playSound(url: string, spriteName?: string, options?: { loop?: boolean }): void;
  stopSound(url: string, spriteName?: string): void;
  isPlaying(url: string, spriteName?: string): boolean;
  isLoaded(url: string): boolean;
  unload(url: string): void;
  mute(): void;
  unmute(): void;
  /** Browsers keep silent until the player has touched the page. */
  isAudioContextRunning(): boolean;
  /** Calls back when it was not running and is now. */
  resumeAudioContext(onResumed?: () => void): void;
}
