import { CanvasRenderer } from './CanvasRenderer';
import { type GL, renderState } from './graphics';
import type { Renderer } from './Renderer';
import { WebGLRenderer } from './WebGLRenderer';

const CONTEXT_OPTIONS: WebGLContextAttributes = {
  alpha: false,
  antialias: false,
  depth: false,
  stencil: false,
};

/** The first call takes long, any other gives the same context at once. */
export function openWebGL(canvas: HTMLCanvasElement): GL | null {
  return (canvas.getContext('webgl2', CONTEXT_OPTIONS) ??
    canvas.getContext('webgl', CONTEXT_OPTIONS)) as GL | null;
}

/** WebGL where the device has it; the canvas's own drawing as the fall-back. */
export function createRenderer(canvas: HTMLCanvasElement, mode?: 'webgl' | 'canvas'): Renderer {
  if (mode !== 'canvas') {
    const gl = openWebGL(canvas);
    if (gl) {
      renderState.type = 'webgl';
      return new WebGLRenderer(canvas, gl);
    }
  }
  const context = canvas.getContext('2d', { alpha: false });
  if (!context) throw new Error('The canvas gives no context to draw with');
  renderState.type = 'canvas';
  return new CanvasRenderer(canvas, context);
}
