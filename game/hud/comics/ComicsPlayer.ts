import type { Spine } from '../../media/Spine';

export interface ComicsStage {
  /** Plays once, when the stage begins. */
  showAnimation?: string;
  idleAnimation?: string;
  /** How many lines of the dialogue it lasts; one if absent. */
  dialogueStages?: number;
}

/** Moves the picture of a comics on, as its dialogue goes on. */
export class ComicsPlayer {
  stage = -1;
  comics?: ComicsStage;
  /** Lines that are left of this stage. */
  dialogueStages = 0;
  inAnimation = false;

  constructor(
    readonly stages: readonly ComicsStage[],
    readonly animation: Spine,
  ) {}

  /** For every line of the dialogue. */
  onChangeStage(): void {
    if (this.dialogueStages < 1) {
      this.next();
      this.dialogueStages = this.comics?.dialogueStages ?? 1;
    }
    this.dialogueStages--;
  }

  /** After the last stage, that one goes on. */
  next(): void {
    const comics = this.stages[++this.stage];
    if (!comics) return;
    this.comics = comics;
    this.runAnimation();
  }

  runAnimation(): void {
    const { animation } = this;
    const { showAnimation, idleAnimation } = this.comics!;
    animation.setTimeScale(1);
    this.inAnimation = Boolean(showAnimation);
    if (showAnimation) {
      animation.setAnimation(0, showAnimation, false);
      animation.setCompleteListener(animation.createListener(() => this.completeShowAnimation()));
    } else if (idleAnimation) animation.setAnimation(0, idleAnimation, true);
  }

  completeShowAnimation(): void {
    const idle = this.comics?.idleAnimation;
    if (!this.inAnimation || !idle) return;
    this.animation.setCompleteListener();
    this.inAnimation = false;
    this.animation.setAnimation(0, idle, true);
  }
}
