import { createRenderer } from './render/createRenderer';
import { renderState } from './render/graphics';
import { SPRITE_PROGRAM, shaderCache } from './render/ShaderCache';
import { director } from './scene/Director';
import { view } from './scene/View';

export interface RunConfig {
  /** WebGL where the device has it, unless told otherwise. */
  renderMode?: 'webgl' | 'canvas';
  canvas?: HTMLCanvasElement;
  /** The caller sizes the canvas. Otherwise it fills the frame. */
  keepsCanvasSize?: boolean;
}

/** The slow part of `run`, for a page that has time for it earlier: the context, and the program of all sprites. */
export function prepareGraphics(canvas: HTMLCanvasElement): void {
  director.renderer = createRenderer(canvas);
  if (renderState.type === 'webgl') shaderCache.programForKey(SPRITE_PROGRAM);
}

/** Starts the frame loop on the canvas "GameCanvas"; calls back on a later turn. */
export function run(config: RunConfig, onStart: () => void): void {
  const canvas = config.canvas ?? (document.getElementById('GameCanvas') as HTMLCanvasElement | null);
  if (!canvas) throw new Error('No canvas "GameCanvas" on the page');
  view.attach(canvas);
  const { width, height } = view.getFrameSize();
  if (config.keepsCanvasSize) view.setWinSize(width, height);
  else if (view.getWinSize().width === 0) view.setDesignResolutionSize(width, height);
  director.renderer ??= createRenderer(canvas, config.renderMode);
  director.startAnimation();
  setTimeout(onStart);
}
