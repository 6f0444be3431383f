import { rectContains } from '#engine';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import { runCleaners } from '../../core/cleaners';
import { EventEmitter } from '../../core/EventEmitter';
import { throwAsync } from '../../core/errors';
import type { GameEvents } from '../../core/GameEvents';
import { registerPlacement, TRIGGERS } from '../../core/placements';
import { getRunningScene } from '../../media/runningScene';
import type { PointerTouch } from '../../ui/input/PointerTouch';
import { vandrel } from '../../vandrel';
import { secondsSince, TutorialScenario } from './TutorialScenario';
import type { TutorialStep } from './TutorialStep';

/** What steps wait for. A feature adds its own by `declare module`. */
export interface TutorialEvents extends Pick<GameEvents, 'window_shown' | 'window_closed'> {
  nextTutorialStep: [];
  finishTutorial: [];
  onResize: [];
  touchInShadow: [];
  help_button_clicked: [];
  addRowView: [id: unknown];
  discover_word: [];
  executeBooster: [];
  executeOpenLetterBooster: [];
  chooseLetter: [];
}

export interface TutorialInfo {
  name: string;
  stepNo: number;
}

const { STEP_QUIT, STEP_HIDE, STEP_RESUME } = TutorialScenario.EVENTS;

/** Runs one scenario at a time, under a focus of its name. Its steps wait for the events that are raised here. */
export class Tutorial extends EventEmitter<TutorialEvents> {
  readonly scenarios: TutorialScenario[] = [];
  active?: TutorialScenario;
  private onFinishCallback: () => void = EMPTY_FUNCTION;
  /** When the app went to the background in the middle of a step. */
  private hiddenAt?: number;

  register(scenario: TutorialScenario): void {
    const lower = this.scenarios.findIndex(({ priority }) => priority < scenario.priority);
    this.scenarios.splice(lower < 0 ? this.scenarios.length : lower, 0, scenario);
  }

  getAvailableScenario(): TutorialScenario | undefined {
    return this.scenarios.find((scenario) => !scenario.manual && scenario.isAvailable());
  }
  findScenario(name: string): TutorialScenario | undefined {
    return this.scenarios.find((scenario) => scenario.name === name);
  }

  isActive(): boolean {
    return this.active !== undefined;
  }
  getActive(): TutorialScenario | undefined {
    return this.active;
  }
  getCurrentStep(): TutorialStep | undefined {
    return this.active?.getCurrentStep();
  }

  // Running

  /** Without a scenario, the first that is available; with none available, nothing happens. */
  startScenario(wanted?: TutorialScenario): void {
    if (this.active) return;
    const restored = this.restoreSavedTutorial();
    const scenario = restored ?? wanted ?? this.getAvailableScenario();
    if (!scenario) return;
    if (!restored) scenario.setStep(0);
    vandrel.focusManager.display({
      focus: scenario.name,
      keepControls: scenario.options.keepControls,
      stack: true,
      action: (next) => this.run(scenario, next),
    });
  }

  run(scenario: TutorialScenario, onFinish: () => void = EMPTY_FUNCTION): void {
    const { gameManager, inputDispatcher, focusManager } = vandrel;
    this.active = scenario;
    this.onFinishCallback = onFinish;
    runCleaners(this);
    gameManager.on('pause', () => this.onPause(), this);
    gameManager.on('resume', () => this.onResume(), this);
    inputDispatcher.on('pointerdown', (touch) => this.onTouchBegan(touch), this);
    const state = focusManager.getState();
    const stopWithoutFocus = () => {
      if (!focusManager.stack.includes(state)) this.stop('distract');
    };
    focusManager.on('changeFocus', stopWithoutFocus, this);
    this.guard(() => scenario.start());
    if (this.active) this.trigger('nextTutorialStep');
  }

  /** Goes on only from a step that is finished. */
  startNextStep(): void {
    const { forces, restoreProgress } = vandrel;
    const scenario = this.active;
    const step = this.getCurrentStep();
    if (!scenario || (step && !step.isFinished())) return;
    if (step) {
      if (restoreProgress.isOpened()) {
        restoreProgress.onceRestoreFinished = () => this.startNextStep();
        return;
      }
      if (step.force === forces.getRunningForce()) forces.closeRunningForce();
      this.guard(() => scenario.startNextStep());
    }
    if (this.active !== scenario) return;
    if (scenario.getCurrentStep()) this.trigger('nextTutorialStep');
    else this.stop();
  }

  /** A step that breaks while it starts would hold the screen for good. */
  private guard(start: () => void): void {
    try {
      start();
    } catch (error) {
      throwAsync(error, error);
      this.stop('error');
    }
  }

  stop(reason = 'other'): void {
    const { forces, focusManager } = vandrel;
    const scenario = this.active;
    if (!scenario) return;
    this.active = undefined;
    this.hiddenAt = undefined;
    runCleaners(this);
    const step = scenario.getCurrentStep();
    if (step && !step.isFinished()) {
      const window = (focusManager.currentWindow() && focusManager.focus) || '';
      scenario.logStepEvent(STEP_QUIT, { reason, window });
      step.finish();
    }
    // Not remembered as shown: the player has not come to its end.
    if (step?.force === forces.getRunningForce()) step?.force?.close();
    scenario.onFinishScenario();
    this.trigger('finishTutorial');
    this.onFinishCallback();
  }

  skip(): void {
    if (!this.active) return;
    const { forces, focusManager } = vandrel;
    forces.onceForceClosed = undefined;
    forces.closeRunningForce();
    this.stop('skip');
    const window = focusManager.currentWindow();
    focusManager.setEventNodes(window ? [window] : []);
  }

  onAfterResize(): void {
    this.trigger('onResize');
  }

  // Snapshots

  getInfo(): TutorialInfo | undefined {
    return this.active && { name: this.active.name, stepNo: this.active.stepNo };
  }

  hasSavedTutorial(): boolean {
    return Boolean(vandrel.loadedSnapshot?.tutorial);
  }

  /** Gives it only once. */
  restoreSavedTutorial(): TutorialScenario | undefined {
    const snapshot = vandrel.loadedSnapshot;
    if (!snapshot?.tutorial) return undefined;
    const { name, stepNo } = snapshot.tutorial;
    snapshot.tutorial = undefined;
    const scenario = this.findScenario(name);
    if (!scenario) throwAsync(`no such tutorial ${name}`);
    if (!scenario || scenario.options.restore === false) return undefined;
    scenario.setStep(stepNo);
    return scenario;
  }

  // What the player does during a step

  private findWaiting(): TutorialScenario | undefined {
    return this.getCurrentStep()?.isFinished() === false ? this.active : undefined;
  }

  onTouchBegan(touch: PointerTouch): void {
    const point = getRunningScene()!.convertToNodeSpace(touch.getLocation());
    const rects = this.getCurrentStep()?.listTargetRects() ?? [];
    this.findWaiting()?.noteTouch(rects.some((rect) => rectContains(rect, point)) ? 'target' : 'off');
  }

  reportWrong(): void {
    this.findWaiting()?.noteTouch('wrong');
  }

  onPause(): void {
    const scenario = this.findWaiting();
    if (!scenario || this.hiddenAt !== undefined) return;
    this.hiddenAt = Date.now();
    scenario.logStepEvent(STEP_HIDE);
  }

  onResume(): void {
    if (this.hiddenAt === undefined) return;
    this.active?.logStepEvent(STEP_RESUME, { hidden: secondsSince(this.hiddenAt) });
    this.hiddenAt = undefined;
  }
}

registerPlacement('startTutorialScenario', {
  type: TRIGGERS.FREE_FOCUS_MAIN | TRIGGERS.FREE_FOCUS_OTHER,
  priority: -1000,
  filter: () => vandrel.tutorial.getAvailableScenario(),
  action: () => vandrel.tutorial.startScenario(),
});

registerPlacement('savedTutorialScenario', {
  type: TRIGGERS.FREE_FOCUS_MAIN | TRIGGERS.FREE_FOCUS_OTHER,
  priority: 99,
  filter: () => vandrel.tutorial.hasSavedTutorial(),
  action: () => vandrel.tutorial.startScenario(),
});
