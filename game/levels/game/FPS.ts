/*
 * Counts the frames drawn in each interval of game time and logs one low rate for the run. After
 * 15 samples of 500 ms, about 7.5 seconds, it stops itself; a level that ends sooner stops it with
 * what it has.
 */
import { director } from '#engine';
import type { Timeout } from '../../core/Timeouts';
import { vandrelEvents } from '../../core/vandrelEvents';
import { vandrel } from '../../vandrel';

/** Measures how smoothly a level runs on the player's device, in its first seconds. */
export class FPS {
  static readonly INTERVAL = 500;
  static readonly MAX_SAMPLES = 15;
  /** The mean would hide the stutter that the player feels. */
  static readonly PERCENTILE = 0.1;
  static readonly active = new FPS();

  samples: number[] = [];
  private lastTime = 0;
  private lastFrames = 0;
  private interval?: Timeout;

  run(): void {
    if (this.interval) return;
    this.samples = [];
    this.note();
    this.interval = vandrel.timeouts.setInterval(() => this.sample(), FPS.INTERVAL);
  }

  sample(): void {
    const frames = director.frameCount - this.lastFrames;
    const ms = vandrel.timeouts.getTime() - this.lastTime;
    // 20 frames in 500 ms make 40; anything above 60 is cut to 60.
    this.samples.push(Math.min(Math.round((1000 * frames) / ms), 60));
    this.note();
    if (this.samples.length >= FPS.MAX_SAMPLES) this.stop();
  }

  stop(): void {
    // The level's end calls this again after a full run; the guard keeps the rate from being
    // logged twice.
    if (!this.interval) return;
    vandrel.timeouts.clearInterval(this.interval);
    this.interval = undefined;
    const { samples } = this;
    if (!samples.length) return;
    samples.sort((a, b) => a - b);
    // With 15 samples this is index 1, the second lowest; with fewer than ten it is the lowest.
    const value = samples[Math.floor(samples.length * FPS.PERCENTILE)];
    vandrel.metrics.logEvent(vandrelEvents.STATS.FPS_RATE, { value });
  }

  private note(): void {
    this.lastTime = vandrel.timeouts.getTime();
    this.lastFrames = director.frameCount;
  }
}
