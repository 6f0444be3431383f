import { ActionManager } from '../actions/ActionManager';
import type { Renderer } from '../render/Renderer';
import { changes } from './changes';
import { FrameLoop } from './FrameLoop';
import type { Size } from './geometry';
import type { Scene } from './Scene';
import { Scheduler } from './Scheduler';
import { view } from './View';
import { performRecursive, STATE_CALLBACK_TYPE } from './walks';

/** Holds the running scene and takes it through each frame: clocks, actions, updates, then the picture. */
export class Director {
  readonly frameLoop = new FrameLoop((dt) => this.mainLoop(dt));
  readonly scheduler = new Scheduler();
  readonly actionManager = new ActionManager();
  /** Nothing until `run` has found a canvas to draw on. */
  renderer: Renderer | null = null;
  /** Frames since the start, drawn or not. */
  frameCount = 0;

  private runningScene: Scene | null = null;
  private nextScene: Scene | null = null;
  private isChangingScene = false;
  private paused = false;

  constructor() {
    // After the game's clocks, before the nodes' own updates.
    this.scheduler.scheduleUpdateForTarget(this.actionManager, Scheduler.PRIORITY_SYSTEM + 1);
  }

  /** Changes the scene at once, and cleans the old one up. A view that asks for another one meanwhile gets it after. */
  runScene(scene: Scene): void {
    this.nextScene = scene;
    if (this.isChangingScene) return;
    this.isChangingScene = true;
    for (let next: Scene | null = scene; next; next = this.nextScene) {
      this.nextScene = null;
      if (next !== this.runningScene) this.replaceScene(next);
    }
    this.isChangingScene = false;
  }
  private replaceScene(scene: Scene): void {
    const old = this.runningScene;
    if (old) {
      performRecursive(old, STATE_CALLBACK_TYPE.onExitTransitionDidStart);
      performRecursive(old, STATE_CALLBACK_TYPE.onExit);
      performRecursive(old, STATE_CALLBACK_TYPE.cleanup);
    }
    this.runningScene = scene;
    changes.order = true;
    performRecursive(scene, STATE_CALLBACK_TYPE.onEnter);
    performRecursive(scene, STATE_CALLBACK_TYPE.onEnterTransitionDidFinish);
  }
  getRunningScene(): Scene | null {
    return this.runningScene;
  }

  getWinSize(): Size {
    return { ...view.getWinSize() };
  }
  setWinSize(width: number, height: number): void {
    view.setWinSize(width, height);
  }
  /** Texture pixels for a design unit. */
  getContentScaleFactor(): number {
    return 1;
  }

  /** Stops time; what is on the screen stays, and is drawn again when it changes. */
  pause(): void {
    this.paused = true;
  }
  resume(): void {
    this.paused = false;
  }
  isPaused(): boolean {
    return this.paused;
  }

  startAnimation(): void {
    this.frameLoop.start();
  }
  /** Ends the frames themselves, for a page that can't draw any more. */
  stopAnimation(): void {
    this.frameLoop.stop();
  }

  /** One frame. Only a changed scene is drawn: else the canvas keeps its picture. */
  mainLoop(dtSeconds: number): void {
    this.frameCount++;
    if (!this.paused) this.scheduler.update(dtSeconds);
    this.drawScene();
  }
  drawScene(): void {
    const { renderer, runningScene } = this;
    if (renderer && runningScene) renderer.drawScene(runningScene);
  }

  /** After others have used the graphics context, and after a resize. */
  setGLDefaultValues(): void {
    this.renderer?.resetState();
  }
}

export const director = new Director();
