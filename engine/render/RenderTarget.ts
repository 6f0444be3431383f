import { type GL, graphics } from './graphics';
import { Texture } from './Texture';

/** A texture to draw into. What was drawn is gone after a loss of the graphics context: draw it again. */
export class RenderTarget {
  readonly texture: Texture;
  private framebuffer: WebGLFramebuffer | null = null;
  private generation = -1;

  constructor(pixelWidth: number, pixelHeight: number) {
    this.texture = Texture.empty(pixelWidth, pixelHeight);
  }

  /** Whether it still holds what was drawn. */
  isIntact(): boolean {
    return this.framebuffer !== null && this.generation === graphics.generation;
  }

  bind(gl: GL): void {
    if (this.isIntact()) {
      gl.bindFramebuffer(gl.FRAMEBUFFER, this.framebuffer);
      return;
    }
    this.generation = graphics.generation;
    this.framebuffer = gl.createFramebuffer();
    const handle = this.texture.getHandle(gl);
    gl.bindFramebuffer(gl.FRAMEBUFFER, this.framebuffer);
    gl.framebufferTexture2D(gl.FRAMEBUFFER, gl.COLOR_ATTACHMENT0, gl.TEXTURE_2D, handle, 0);
  }

  release(): void {
    if (this.isIntact()) graphics.gl?.deleteFramebuffer(this.framebuffer);
    this.framebuffer = null;
    this.texture.release();
  }
}
