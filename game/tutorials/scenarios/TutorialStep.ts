import type { Rect } from '#engine';
import { runCleaners } from '../../core/cleaners';
import { vandrel } from '../../vandrel';
import type { ForceConfig, ForceElement, ForceOptions } from '../forces/ForceConfig';
import type { ForceView } from '../forces/ForceView';

export interface StepOptions {
  onStart(this: TutorialStep): void;
  onFinish?(this: TutorialStep): void;
  onCheckConditions?(this: TutorialStep, query?: unknown): unknown;
}

/** Points the player at one thing, and finishes itself when that is done. What it owns ends with it. */
export class TutorialStep {
  finished = false;
  /** The runner closes it when it goes on. */
  force?: ForceView;
  /** The only word that the wheel takes meanwhile. */
  word?: string;

  constructor(private readonly options: StepOptions) {}

  start(): void {
    this.options.onStart.call(this);
  }

  finish(): void {
    if (this.finished) {
      if (vandrel.config.debugMode) throw new Error('Double step execution');
      return;
    }
    runCleaners(this);
    this.finished = true;
    this.options.onFinish?.call(this);
  }

  isFinished(): boolean {
    return this.finished;
  }

  checkConditions(query?: unknown): unknown {
    return this.options.onCheckConditions?.call(this, query);
  }

  /** At once, or when a window that lies above has gone: a force belongs to the focus under which it is made. */
  whenFocused(focus: string, action: () => void): void {
    const { focusManager } = vandrel;
    if (focusManager.focus === focus) {
      action();
      return;
    }
    const waiting = focusManager.on(
      'changeFocus',
      () => {
        if (focusManager.focus !== focus) return;
        waiting.clear();
        action();
      },
      this,
    );
  }

  /** Without its force nothing takes input, so one that cannot show, or that goes too early, ends the tutorial. */
  showForce(element: ForceElement | undefined, config: ForceConfig, options?: ForceOptions): void {
    const { forces, tutorial } = vandrel;
    this.force = forces.create(element, config, { onSkip: () => tutorial.skip(), ...options });
    forces.onceForceClosed = () => {
      if (!this.finished) tutorial.stop('noForce');
    };
  }

  /** Parts of the scene: a touch in one of them is on the target. */
  listTargetRects(): Rect[] {
    return this.force?.actives.flatMap((node) => node.getSceneBoundingBox() ?? []) ?? [];
  }
}
