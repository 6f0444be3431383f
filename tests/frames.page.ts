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
  /** Nobody will ask for a picture or listen, so nothing is decoded or copied to the card. */
  isBlind?: boolean;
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

/** Photos of other servers still go there: the browser may refuse them. */
function muteUploads(): void {
  const isForeign = (source: unknown) =>
    source instanceof HTMLImageElement && /^http/.test(source.src) && !source.src.startsWith(location.origin);
  const mute = (prototype: object, name: string) => {
    const method = Reflect.get(prototype, name);
    Reflect.set(prototype, name, function (this: unknown, ...args: unknown[]) {
      if (args.includes(null) || args.some(isForeign)) Reflect.apply(method, this, args);
    });
  };
  for (const { prototype } of [WebGLRenderingContext, WebGL2RenderingContext]) mute(prototype, 'texImage2D');
  for (const { prototype } of [CanvasRenderingContext2D, OffscreenCanvasRenderingContext2D]) {
    mute(prototype, 'drawImage');
  }
}

/** Two thirds of what a start costs. A picture is decoded once, for its size; later starts know it by its length. */
function spareDecoding(): void {
  const decode = createImageBitmap;
  globalThis.createImageBitmap = async (source: ImageBitmapSource) => {
    const key = `picture of ${(source as Blob).size} bytes`;
    const { width, height } = JSON.parse(sessionStorage.getItem(key) ?? 'null') ?? (await decode(source));
    sessionStorage.setItem(key, JSON.stringify({ width, height }));
    return Object.setPrototypeOf({ width, height, close() {} }, ImageBitmap.prototype);
  };
  BaseAudioContext.prototype.decodeAudioData = async function () {
    return this.createBuffer(1, this.sampleRate / 10, this.sampleRate);
  };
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
  install({ pace, paints, isBlind }: FrameOptions): void {
    if (isBlind) {
      muteUploads();
      spareDecoding();
    }
    const set = (engine: typeof engineLibrary) => {
      Object.defineProperty(globalThis, 'engineLibrary', { value: engine, writable: true });
      if (!paints) spareFrames(engine.director);
      if (pace) hurryAfterStart(engine.director, pace);
    };
    Object.defineProperty(globalThis, 'engineLibrary', { configurable: true, set });
  },

  /** Does all that a picture of the scene takes, but the painting. */
  rehearse(): void {
    globalThis.engineLibrary.requestDraw();
    rehearse();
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
