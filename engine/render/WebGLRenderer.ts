import { hooks } from '../hooks';
import { changes } from '../scene/changes';
import type { Matrix, Rect } from '../scene/geometry';
import type { Node } from '../scene/Node';
import { view } from '../scene/View';
import { Batch, type BatchSlot } from './Batch';
import type { DrawList } from './DrawList';
import { bindTexture, forgetBindings, type GL, graphics, MAX_ACTIVE_TEXTURES, renderState } from './graphics';
import type { ProgramState } from './ProgramState';
import { Projection } from './Projection';
import { type BatchRenderer, type BlendFunc, type RenderCommand, VertexType } from './RenderCommand';
import { Renderer } from './Renderer';
import type { RenderTarget } from './RenderTarget';
import { SPRITE_PROGRAM, shaderCache } from './ShaderCache';
import type { Texture } from './Texture';

/** Browsers give a lost context back within a moment, or not before the page is loaded again. */
const RESTORE_TIME_MS = 2000;

/** Draws through batches that span several textures. */
export class WebGLRenderer extends Renderer implements BatchRenderer {
  readonly isWebGL = true;
  readonly projection = new Projection();
  private readonly batch = new Batch();
  private spriteState: ProgramState | null = null;
  private targetWidth = 0;
  private targetHeight = 0;
  private scissored = false;
  private isLost = false;
  private restoreTimer?: ReturnType<typeof setTimeout>;

  constructor(
    canvas: HTMLCanvasElement,
    private readonly gl: GL,
  ) {
    super(canvas);
    graphics.gl = gl;
    graphics.generation++;
    const units = gl.getParameter(gl.MAX_TEXTURE_IMAGE_UNITS) as number;
    renderState.textureCount = Math.min(renderState.textureCount, units, MAX_ACTIVE_TEXTURES);
    // Asked for now, while the GPU is idle: later the answer would wait for every picture that is on its way there.
    const names = gl.getExtension('WEBGL_debug_renderer_info');
    renderState.gpuName = String(gl.getParameter(names ? names.UNMASKED_RENDERER_WEBGL : gl.RENDERER));
    canvas.addEventListener('webglcontextlost', this.onLost);
    canvas.addEventListener('webglcontextrestored', this.onRestored);
    this.resetState();
  }

  batchTexture(
    _command: RenderCommand,
    texture: Texture,
    blend: BlendFunc,
    state: ProgramState | null,
  ): Readonly<BatchSlot> {
    this.spriteState ??= shaderCache.programForKey(SPRITE_PROGRAM).sharedState;
    return this.batch.take(this.gl, this.projection, texture, blend, state ?? this.spriteState);
  }
  _batchRendering(): void {
    this.batch.draw(this.gl, this.projection);
  }
  _increaseBatchingSize(
    count: number,
    type: VertexType = VertexType.QUAD,
    indices?: ArrayLike<number>,
  ): void {
    if (type === VertexType.QUAD) this.batch.addQuads(count);
    else this.batch.addTriangles(count, type, indices);
  }

  /** Cuts off what lies outside the rectangle, which is in the units of the projection. */
  setScissor(rect: Readonly<Rect> | null): void {
    const { gl } = this;
    if (!rect) {
      if (this.scissored) gl.disable(gl.SCISSOR_TEST);
      this.scissored = false;
      return;
    }
    if (!this.scissored) gl.enable(gl.SCISSOR_TEST);
    this.scissored = true;
    const m = this.projection.matrix;
    const left = Math.round(((m[0]! * rect.x + m[12]! + 1) / 2) * this.targetWidth);
    const bottom = Math.round(((m[5]! * rect.y + m[13]! + 1) / 2) * this.targetHeight);
    const right = Math.round(((m[0]! * (rect.x + rect.width) + m[12]! + 1) / 2) * this.targetWidth);
    const top = Math.round(((m[5]! * (rect.y + rect.height) + m[13]! + 1) / 2) * this.targetHeight);
    gl.scissor(left, bottom, Math.max(0, right - left), Math.max(0, top - bottom));
  }

  drawInto(
    target: RenderTarget,
    nodes: readonly Node[],
    width: number,
    height: number,
    toTarget?: Readonly<Matrix>,
    clear = true,
  ): void {
    const { pixelWidth, pixelHeight } = target.texture;
    if (this.isLost || !pixelWidth || !pixelHeight) return;
    const { gl, projection } = this;
    const list = this.listNodes(nodes);
    this.releaseFromUnits(target.texture);
    target.bind(gl);
    projection.push();
    projection.load(width, height, toTarget);
    this.setTargetSize(pixelWidth, pixelHeight);
    if (clear) {
      gl.clearColor(0, 0, 0, 0);
      gl.clear(gl.COLOR_BUFFER_BIT);
    }
    this.drawCommands(list);
    projection.pop();
    gl.bindFramebuffer(gl.FRAMEBUFFER, null);
    this.setTargetSize(this.canvas.width, this.canvas.height);
    changes.picture = true;
  }

  resetState(): void {
    const { gl } = this;
    forgetBindings();
    this.batch.clear();
    this.scissored = false;
    gl.disable(gl.SCISSOR_TEST);
    gl.disable(gl.DEPTH_TEST);
    gl.disable(gl.CULL_FACE);
    gl.enable(gl.BLEND);
    // Slots that a program does not read cost nothing.
    for (let slot = 0; slot < 4; slot++) gl.enableVertexAttribArray(slot);
    changes.picture = true;
  }

  protected override canDraw(): boolean {
    return !this.isLost;
  }

  protected draw(list: DrawList): void {
    const { gl } = this;
    const { width, height } = view.getWinSize();
    this.projection.load(width, height);
    this.setTargetSize(this.canvas.width, this.canvas.height);
    const { r, g, b } = renderState.clearColor;
    gl.clearColor(r / 255, g / 255, b / 255, 1);
    gl.clear(gl.COLOR_BUFFER_BIT);
    this.drawCommands(list);
  }

  private drawCommands(list: DrawList): void {
    const { batch } = this;
    const { floats, words, textureIndices } = batch;
    for (let i = 0; i < list.commands.length; i++) {
      try {
        const count = list.prepare(i).uploadData(this, floats, words, textureIndices);
        if (count > 0) batch.addQuads(count);
      } catch (error) {
        list.drop(i, error);
      }
    }
    this._batchRendering();
    this.setScissor(null);
  }

  private setTargetSize(width: number, height: number): void {
    this.targetWidth = width;
    this.targetHeight = height;
    this.gl.viewport(0, 0, width, height);
  }

  /** Reading from the texture that is drawn into is an error, even through a unit that nothing uses. */
  private releaseFromUnits(texture: Texture): void {
    const handle = texture.getHandle(this.gl);
    for (let unit = 0; unit < MAX_ACTIVE_TEXTURES; unit++) {
      if (graphics.boundTextures[unit] === handle) bindTexture(this.gl, unit, null);
    }
  }

  private readonly onLost = (event: Event): void => {
    // Without this the browser never gives the context back.
    event.preventDefault();
    this.isLost = true;
    document.addEventListener('visibilitychange', this.awaitRestore);
    this.awaitRestore();
  };

  /** Phones take the context from a page in the background, and give it back when the player returns. */
  private readonly awaitRestore = (): void => {
    clearTimeout(this.restoreTimer);
    if (document.hidden) return;
    const start = Date.now();
    this.restoreTimer = setTimeout(() => {
      // Not every phone hides the page before it freezes the app. The wait then ends at the return, where it has to begin.
      if (Date.now() - start > 2 * RESTORE_TIME_MS) return this.awaitRestore();
      this.stopWaiting();
      hooks.contextLost();
    }, RESTORE_TIME_MS);
  };

  private stopWaiting(): void {
    clearTimeout(this.restoreTimer);
    document.removeEventListener('visibilitychange', this.awaitRestore);
  }

  private readonly onRestored = (): void => {
    this.isLost = false;
    this.stopWaiting();
    // Programs, textures and buffers see by this that theirs are gone.
    graphics.generation++;
    this.resetState();
  };
}
