import { createRenderer } from './render/createRenderer';
import { director } from './scene/Director';
import { view } from './scene/View';

export interface RunConfig {
  /** WebGL where the device has it, unless told otherwise. */
  renderMode?: 'webgl' | 'canvas';
  canvas?: HTMLCanvasElement;
}

/** Starts the frame loop on the canvas "GameCanvas"; calls back on a later turn. */
export function run(config: RunConfig, onStart: () => void): void {
  const canvas = config.canvas ?? (document.getElementById('GameCanvas') as HTMLCanvasElement | null);
  if (!canvas) throw new Error('No canvas "GameCanvas" on the page');
  view.attach(canvas);
  const { width, height } = view.getFrameSize();
  if (view.getWinSize().width === 0) view.setDesignResolutionSize(width, height);
  director.renderer = createRenderer(canvas, config.renderMode);
  director.startAnimation();
  setTimeout(onStart);
}
