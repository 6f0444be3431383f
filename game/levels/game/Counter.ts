import type { Next } from '../../core/ActionPlayer';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import { throwAsync } from '../../core/errors';
import { vandrel } from '../../vandrel';

type Stage = { priority: number; handler: () => void };
type HeldAction = (next: Next) => void;

/**
 * The stage runner of a running level. Whatever moves on the screen holds it; when nothing does, the stages run from the
 * lowest priority on: save, completeness, ads, tutorials. A stage that starts a movement ends the walk, and the end of
 * the movement begins the next one. A stage that takes a focus does not end it.
 */
export class Counter {
  /** How many hold it. */
  value = 0;
  off = false;
  /** Called before the next walk, once. */
  onceZero?: () => void;
  stages: Stage[] = [];
  onStageActivatedListener: () => void = EMPTY_FUNCTION;

  isActive(): boolean {
    return this.value > 0 || this.off;
  }

  turnOn(): void {
    this.off = false;
  }

  turnOff(): void {
    this.off = true;
  }

  inc(): void {
    this.value++;
  }

  dec(): void {
    this.value--;
    if (this.value !== 0 || this.off) return;
    const { onceZero } = this;
    this.onceZero = undefined;
    onceZero?.();
    this.runStages();
  }

  // Stages

  registerStage(priority: number, handler: () => void): void {
    if (this.stages.some((stage) => stage.handler === handler)) return;
    if (vandrel.config.debugMode && this.stages.some((stage) => stage.priority === priority)) {
      console.error(`Multiple stages with same priority: ${priority}`);
    }
    this.stages.push({ priority, handler });
    this.stages.sort((a, b) => a.priority - b.priority);
  }

  clearStages(): void {
    this.stages = [];
  }

  runStages(): void {
    for (const { handler } of this.stages) {
      if (this.isActive()) return;
      handler();
      if (this.isActive()) this.onStageActivatedListener();
    }
  }

  /** For changes that nothing on the screen has announced. */
  trigger(delayMs?: number): void {
    if (this.off) return;
    if (delayMs) vandrel.timeouts.setTimeout(() => this.trigger(), delayMs);
    else this.runStages();
  }

  // Holding it for a while

  /** Held until the last of the actions has gone on. A game that stops meanwhile leaves them where they are. */
  playActions(actions: HeldAction[]): void {
    this.inc();
    this.playNext(actions);
  }

  private playNext(actions: HeldAction[]): void {
    const action = actions.shift();
    if (!action) {
      this.dec();
      return;
    }
    let isOpen = true;
    const next = () => {
      if (!isOpen || this.off) return;
      isOpen = false;
      this.playNext(actions);
    };
    try {
      action(next);
    } catch (error) {
      // Held for ever, it would leave the player with a dead wheel.
      throwAsync(error, error);
      next();
    }
  }

  createDelayAction(ms: number): HeldAction {
    return (next) => void vandrel.timeouts.setTimeout(next, ms);
  }

  setTimeout(callback: () => void, ms: number): void {
    const call: HeldAction = (next) => {
      callback();
      next();
    };
    this.playActions([this.createDelayAction(ms), call]);
  }
}
