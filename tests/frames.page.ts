/**
 * Makes the frames of a test cheap. Without a GPU, painting is most of what a page costs, and `eyes` reads
 * nodes, not pixels. Runs in the page, before its scripts.
 */
import type { Director } from '../engine/scene/Director';

export interface FrameOptions {
  /** How many times faster than life the game runs, once it has started. */
  pace?: number;
  /** Every frame is painted. Otherwise only those that `paint` asks for. */
  paints?: boolean;
  /** Nobody will ask for a picture or listen, so nothing is decoded or copied to the GPU. */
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

/** Undefined for all but a WebP of the extended form, which is what the packer makes. */
async function readWebpSize(file: Blob): Promise<{ width: number; height: number } | undefined> {
  const header = new DataView(await file.slice(0, 30).arrayBuffer());
  if (new TextDecoder().decode(header.buffer.slice(8, 16)) !== 'WEBPVP8X') return undefined;
  const readSide = (at: number) => 1 + header.getUint16(at, true);
  return { width: readSide(24), height: readSide(27) };
}

/** Two thirds of what a start costs. Of a picture only the size is needed, and of a sound nothing. */
function spareDecoding(): void {
  const decode = createImageBitmap;
  globalThis.createImageBitmap = async (source: ImageBitmapSource) => {
    const { width, height } = (await readWebpSize(source as Blob)) ?? (await decode(source));
    return Object.setPrototypeOf({ width, height, close() {} }, ImageBitmap.prototype);
  };
  const { open } = XMLHttpRequest.prototype;
  XMLHttpRequest.prototype.open = function (method: string, address: string | URL, ...rest: unknown[]) {
    Reflect.apply(open, this, [method, /\.mp3\b/.test(String(address)) ? 'data:,sound' : address, ...rest]);
  };
  // With fewer parameters it would be taken for an old one that calls back, and no sound would ever load.
  BaseAudioContext.prototype.decodeAudioData = async function (_file) {
    return this.createBuffer(1, this.sampleRate / 10, this.sampleRate);
  };
  // While the game waits, a quarter of its work would be the silence that it sends to the loudspeaker.
  globalThis.AudioContext = class extends AudioContext {
    constructor() {
      super({ latencyHint: 'playback', sampleRate: 8000 });
    }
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
