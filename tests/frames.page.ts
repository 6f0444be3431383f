/**
 * Makes the frames of a test cheap. Without a graphics card, painting is most of what a page costs, and `eyes` reads
 * nodes, not pixels. Runs in the page, before its scripts.
 */
import type { Director } from '../engine/scene/Director';

export interface FrameOptions {
  /** How many times faster than life the game runs, once it has started. */
  pace?: number;
  /** Every frame is painted. Otherwise only those that `paint` asks for. */
  paints?: boolean;
}

/** So often the renderer does all its work but the painting: a node that cannot be drawn is still reported. */
const FRAMES_PER_REHEARSAL = 30;
const PAINTING_METHODS = ['clear', 'drawElements', 'drawArrays'] as const;

let isRehearsal = false;
let drawScene: () => void = () => globalThis.engineLibrary?.director.drawScene();

function muteRehearsals(): void {
  for (const { prototype } of [WebGLRenderingContext, WebGL2RenderingContext]) {
    for (const name of PAINTING_METHODS) {
      const method = prototype[name];
      prototype[name] = function (this: WebGLRenderingContext, ...args: unknown[]) {
        // What is drawn into a texture is drawn once, and a later picture may show it.
        if (!isRehearsal || this.getParameter(this.FRAMEBUFFER_BINDING)) Reflect.apply(method, this, args);
      };
    }
  }
}

function rehearse(): void {
  isRehearsal = true;
  try {
    drawScene();
  } finally {
    isRehearsal = false;
  }
}

function spareFrames(director: Director): void {
  muteRehearsals();
  drawScene = director.drawScene.bind(director);
  director.drawScene = () => {
    if (director.frameCount % FRAMES_PER_REHEARSAL === 1) rehearse();
  };
}

function hurryAfterStart(director: Director, pace: number): void {
  const { mainLoop } = director;
  director.mainLoop = (dtSeconds) => {
    if (globalThis.vandrel?.allInitialized) {
      director.scheduler.setTimeScale(pace);
      director.mainLoop = mainLoop;
    }
    mainLoop.call(director, dtSeconds);
  };
}

const control = {
  /** Waits for the engine's script. */
  install({ pace, paints }: FrameOptions): void {
    const set = (engine: typeof engineLibrary) => {
      Object.defineProperty(globalThis, 'engineLibrary', { value: engine, writable: true });
      if (!paints) spareFrames(engine.director);
      if (pace) hurryAfterStart(engine.director, pace);
    };
    Object.defineProperty(globalThis, 'engineLibrary', { configurable: true, set });
  },

  /** Puts the scene on the canvas as it is now. */
  paint(): void {
    globalThis.engineLibrary?.requestDraw();
    drawScene();
  },
};

declare global {
  var testFrames: typeof control;
}

globalThis.testFrames = control;
