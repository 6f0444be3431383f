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

/** WebGL where the device has it; the canvas's own drawing as the fall-back. */
export function createRenderer(canvas: HTMLCanvasElement, mode?: 'webgl' | 'canvas'): Renderer {
  if (mode !== 'canvas') {
    const gl = (canvas.getContext('webgl2', CONTEXT_OPTIONS) ??
      canvas.getContext('webgl', CONTEXT_OPTIONS)) as GL | null;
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
