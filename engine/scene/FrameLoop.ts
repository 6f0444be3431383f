import { hooks } from '../hooks';

/** After a stall or a hidden page the game goes on where it was, in place of jumping ahead. */
const LONGEST_FRAME = 0.25;
/** A loop whose every frame has failed for so long (about two seconds) shows nothing any more. */
const BROKEN_AFTER_FAILURES = 120;

/** Runs frames as the browser asks for them, and goes on after one that fails. */
export class FrameLoop {
  private request = 0;
  private lastTime = 0;
  private errors = 0;
  private failuresInARow = 0;

  constructor(private readonly frame: (dtSeconds: number) => void) {}

  start(): void {
    if (this.request) return;
    this.lastTime = 0;
    this.request = requestAnimationFrame(this.tick);
  }
  stop(): void {
    cancelAnimationFrame(this.request);
    this.request = 0;
  }
  isRunning(): boolean {
    return this.request !== 0;
  }

  private readonly tick = (time: number): void => {
    // First of all, so that nothing that the frame throws can end the loop.
    this.request = requestAnimationFrame(this.tick);
    const passed = this.lastTime === 0 ? 0 : (time - this.lastTime) / 1000;
    this.lastTime = time;
    try {
      this.frame(Math.min(Math.max(passed, 0), LONGEST_FRAME));
      this.failuresInARow = 0;
    } catch (error) {
      this.fail(error);
    }
  };

  private fail(thrown: unknown): void {
    const error = thrown instanceof Error ? thrown : new Error(String(thrown));
    hooks.frameError(Object.assign(error, { frameErrors: ++this.errors }));
    if (++this.failuresInARow !== BROKEN_AFTER_FAILURES) return;
    this.stop();
    hooks.frameLoopBroken();
  }
}
