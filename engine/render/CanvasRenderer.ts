/*
 * Draws a list of commands one after another on a 2D context, either the visible canvas or a
 * texture's. The base class decides when a frame is needed and calls `draw`; `drawInto` lists its
 * own nodes instead. Both end in `drawCommands`, which differs only in context and scale.
 */
import type { Node } from '../scene/Node';
import { view } from '../scene/View';
import type { DrawList } from './DrawList';
import { renderState } from './graphics';
import { Renderer } from './Renderer';
import type { RenderTarget } from './RenderTarget';

/** Draws node by node with the canvas's own means, for devices without WebGL. */
export class CanvasRenderer extends Renderer {
  readonly isWebGL = false;

  constructor(
    canvas: HTMLCanvasElement,
    readonly context: CanvasRenderingContext2D,
  ) {
    super(canvas);
  }

  resetState(): void {
    this.context.setTransform(1, 0, 0, 1, 0, 0);
  }

  drawInto(target: RenderTarget, nodes: readonly Node[], width: number, height: number): void {
    const { pixelWidth, pixelHeight } = target.texture;
    // `drawImage` throws when its source canvas has no width or height.
    if (!pixelWidth || !pixelHeight) return;
    const upright = createCanvas(pixelWidth, pixelHeight);
    const scaleX = pixelWidth / width;
    this.drawCommands(this.listNodes(nodes), upright, scaleX, pixelHeight / height);
    // Commands may set the transform themselves, so a flip set beforehand could be lost. The
    // finished picture is flipped instead: row y lands at `pixelHeight - y`.
    const canvas = createCanvas(pixelWidth, pixelHeight);
    canvas.translate(0, pixelHeight);
    canvas.scale(1, -1);
    canvas.drawImage(upright.canvas, 0, 0);
    target.texture.setImage(canvas.canvas);
  }

  protected draw(list: DrawList): void {
    const { canvas, context } = this;
    const { width, height } = view.getWinSize();
    // Commands leave their transform, alpha and blending behind, and the fill must cover the whole
    // canvas in plain pixels.
    this.resetState();
    context.globalAlpha = 1;
    context.globalCompositeOperation = 'source-over';
    const { r, g, b } = renderState.clearColor;
    context.fillStyle = `rgb(${r},${g},${b})`;
    context.fillRect(0, 0, canvas.width, canvas.height);
    this.drawCommands(list, context, canvas.width / width, canvas.height / height);
  }

  private drawCommands(
    list: DrawList,
    context: CanvasRenderingContext2D,
    scaleX: number,
    scaleY: number,
  ): void {
    // Runs upwards, as `prepare` brings transforms up to date from the first node on.
    for (let i = 0; i < list.commands.length; i++) {
      try {
        list.prepare(i).rendering(context, scaleX, scaleY);
      } catch (error) {
        list.drop(i, error);
      }
    }
  }
}

function createCanvas(width: number, height: number): CanvasRenderingContext2D {
  const canvas = document.createElement('canvas');
  canvas.width = width;
  canvas.height = height;
  return canvas.getContext('2d')!;
}
