import { addCleaner } from '../../core/cleaners';
import { vandrelEvents } from '../../core/vandrelEvents';
import { Environment } from '../../ui/Environment';
import { vandrel } from '../../vandrel';
import type { TutorialStep } from './TutorialStep';

export interface ScenarioOptions {
  /** Asked anew at each start, after `onStart`. */
  listSteps(this: TutorialScenario): TutorialStep[];
  isAvailable?(): unknown;
  onStart?(this: TutorialScenario): void;
  onFinish?(this: TutorialScenario): void;
  /** The highest is chosen first. */
  priority?: number;
  /** Never chosen by the runner itself. */
  manual?: boolean;
  keepControls?: boolean;
  /** False: a snapshot does not resume it. */
  restore?: boolean;
  prepareNameForLogging?(name: string): string;
}

type TouchKind = 'off' | 'target' | 'wrong';
type StepStats = Record<TouchKind, number> & { lastTouchAt: number };
type StepEvent = (typeof TutorialScenario.EVENTS)[keyof typeof TutorialScenario.EVENTS];

export const secondsSince = (time: number) => Math.round((Date.now() - time) / 1000);

/** A named list of steps, and the metrics that tell where players get stuck in it. */
export class TutorialScenario {
  /** That of the first level. */
  static readonly BASIC_TUTORIAL_NAME = 'basic';
  static readonly EVENTS = {
    STEP_FINISH: 'tutorial_step_finish',
    STEP_QUIT: 'tutorial_step_quit',
    STEP_HIDE: 'tutorial_step_hide',
    STEP_RESUME: 'tutorial_step_resume',
  } as const;

  readonly priority: number;
  readonly manual: boolean;
  steps: TutorialStep[] = [];
  stepNo = 0;
  stepStartTime = 0;
  stepStats?: StepStats;

  constructor(
    readonly name: string,
    readonly options: ScenarioOptions,
  ) {
    this.priority = options.priority ?? 0;
    this.manual = options.manual ?? false;
  }

  isAvailable(): boolean {
    const { config, environment } = vandrel;
    if (config.adminMode || environment.hasScene([Environment.SCENE_ATLAS_ANALYZER])) return false;
    return !this.options.isAvailable || Boolean(this.options.isAvailable());
  }

  start(): void {
    this.options.onStart?.call(this);
    this.steps = this.options.listSteps.call(this);
    // A snapshot counts the steps that are done, and a list that is made anew may leave those out.
    if (this.stepNo >= this.steps.length) this.stepNo = 0;
    addCleaner(this.steps[this.steps.length - 1], () => {
      if (!vandrel.focusManager.currentWindow()) vandrel.shadow.hide();
    });
    this.startStep();
  }

  startStep(): void {
    this.logStepStart();
    this.getCurrentStep()?.start();
  }

  startNextStep(): void {
    this.logStepEvent(TutorialScenario.EVENTS.STEP_FINISH);
    this.stepNo++;
    this.startStep();
  }

  getCurrentStep(): TutorialStep | undefined {
    return this.steps[this.stepNo];
  }

  setStep(index: number): void {
    this.stepNo = index;
  }

  onFinishScenario(): void {
    this.options.onFinish?.call(this);
    this.logScenarioFinish();
  }

  // Metrics

  getLoggingName(): string {
    return this.options.prepareNameForLogging?.(this.name) ?? this.name;
  }

  logStepStart(): void {
    this.stepStartTime = Date.now();
    this.stepStats = { off: 0, target: 0, wrong: 0, lastTouchAt: this.stepStartTime };
    this.log(vandrelEvents.STATS.TUTORIAL_STEP + this.getStepName());
  }

  logStepEvent(event: StepEvent, extra: { hidden?: number; reason?: string; window?: string } = {}): void {
    if (!this.stepStats) return;
    const { lastTouchAt, ...touches } = this.stepStats;
    const t = secondsSince(this.stepStartTime);
    const details = { ...extra, t, idle: secondsSince(lastTouchAt), ...touches };
    this.log(event, { itemId: this.getStepName(), value: extra.hidden ?? t, details });
  }

  noteTouch(kind: TouchKind): void {
    if (!this.stepStats) return;
    this.stepStats[kind]++;
    this.stepStats.lastTouchAt = Date.now();
  }

  logScenarioFinish(): void {
    if (this.isBasic()) vandrel.rewardedPromoTracker?.logTutorialFinish();
  }

  private getStepName(): string {
    return `${this.getLoggingName()}_${this.stepNo}`;
  }

  private isBasic(): boolean {
    return this.name === TutorialScenario.BASIC_TUTORIAL_NAME;
  }

  private log(event: string, record?: { itemId: string; value: number; details: object }): void {
    vandrel.metrics.logEvent(event, record && { ...record });
    if (this.isBasic()) vandrel.abExperiments.allLogEvent(event, record);
  }
}
