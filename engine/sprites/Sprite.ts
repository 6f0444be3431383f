/*
 * Draws one frame of a texture as a single quad, for the batch renderer or on a 2D canvas. A new
 * picture arrives in showFrame, which sets the node's size from the untrimmed frame and has layOut
 * work out the visible box and its texture coordinates. These stay stored until the frame or a
 * flip changes, so drawing only adds the world transform, opacity and colour. A frame whose
 * texture has no known size yet is shown again after loading, unless another has taken its place.
 */
import { renderState } from '../render/graphics';
import { type BatchRenderer, VERTEX_WORDS } from '../render/RenderCommand';
import { GRAY_SPRITE_PROGRAM, shaderCache } from '../render/ShaderCache';
import { Texture } from '../render/Texture';
import { changes } from '../scene/changes';
import type { Color, Rect, Size } from '../scene/geometry';
import { CanvasPictures, setCanvasBlending, setCanvasTransform } from './canvasPictures';
import { type FrameSource, originalSizeOf, type SpriteFrame, wholeTexture, writeUv } from './frames';
import { packColor, TexturedNode } from './TexturedNode';

export type { FrameHandle, SpriteFrame } from './frames';

/** A picture. Its size is that of the untrimmed frame; scale it to change how large it is drawn. */
export class Sprite extends TexturedNode {
  /**
   * White leaves the picture's own colours as they are when it tints them.
   */
  static readonly EMPTY_COLOR: Readonly<Color> = { r: 255, g: 255, b: 255, a: 255 };

  private frame: SpriteFrame | null = null;
  private _flippedX = false;
  private _flippedY = false;
  /** The drawn box in the node's space. */
  private left = 0;
  private bottom = 0;
  private right = 0;
  private top = 0;
  /** u and v of the corners: top left, bottom left, top right, bottom right. */
  private readonly uvs = new Float32Array(8);
  /**
   * Made at the first canvas drawing, so sprites drawn only in batches never hold one.
   */
  private pictures: CanvasPictures | null = null;

  constructor(picture?: FrameSource | Texture) {
    super();
    this.setAnchorPoint(0.5, 0.5);
    if (picture instanceof Texture) this.setTexture(picture);
    else if (picture) this.setSpriteFrame(picture);
  }

  get flippedX(): boolean {
    return this._flippedX;
  }
  set flippedX(on: boolean) {
    this._flippedX = on;
    this.layOut();
  }
  get flippedY(): boolean {
    return this._flippedY;
  }
  set flippedY(on: boolean) {
    this._flippedY = on;
    this.layOut();
  }

  /** Shows the whole texture, at once or when it has loaded. */
  setTexture(texture: Texture): void {
    this.setSpriteFrame(wholeTexture(texture));
  }
  getTexture(): Texture | null {
    return this.frame?.texture ?? null;
  }
  setTextureRect(rect: Rect, rotated = false, size: Size = rect): void {
    // There has to be a texture already; without one the call does nothing.
    if (!this.frame) return;
    // Without a size the part counts as untrimmed. The frame's offset is kept, and the new frame
    // object makes a load callback of the former one ineffective.
    const originalSize = { width: size.width, height: size.height };
    this.showFrame({ ...this.frame, rect: { ...rect }, rotated, originalSize });
  }

  uploadData(
    renderer: BatchRenderer,
    floats: Float32Array,
    words: Uint32Array,
    textureIndices: Float32Array,
  ): number {
    const { frame, worldTransform: m, vertexZ: z, uvs } = this;
    if (!frame || this.displayedOpacity === 0 || !frame.texture.loaded) return 0;
    // An empty box leaves before room in a batch is asked for.
    if (this.right <= this.left || this.top <= this.bottom) return 0;
    const slot = renderer.batchTexture(this, frame.texture, this.drawnBlend, this.programState);
    const { texId, vertexOffset } = slot;
    const color = packColor(this);
    // The box's edges as vectors of the world: four sums in place of four transformed points.
    const leftX = m.a * this.left + m.tx;
    const leftY = m.b * this.left + m.ty;
    const rightX = m.a * this.right + m.tx;
    const rightY = m.b * this.right + m.ty;
    const bottomX = m.c * this.bottom;
    const bottomY = m.d * this.bottom;
    const topX = m.c * this.top;
    const topY = m.d * this.top;
    // The offsets below are written out for six words a vertex and have to change together with
    // VERTEX_WORDS. Corners follow the order of `uvs`.
    const at = vertexOffset * VERTEX_WORDS;
    floats[at] = leftX + topX;
    floats[at + 1] = leftY + topY;
    floats[at + 2] = z;
    words[at + 3] = color;
    floats[at + 4] = uvs[0]!;
    floats[at + 5] = uvs[1]!;
    floats[at + 6] = leftX + bottomX;
    floats[at + 7] = leftY + bottomY;
    floats[at + 8] = z;
    words[at + 9] = color;
    floats[at + 10] = uvs[2]!;
    floats[at + 11] = uvs[3]!;
    floats[at + 12] = rightX + topX;
    floats[at + 13] = rightY + topY;
    floats[at + 14] = z;
    words[at + 15] = color;
    floats[at + 16] = uvs[4]!;
    floats[at + 17] = uvs[5]!;
    floats[at + 18] = rightX + bottomX;
    floats[at + 19] = rightY + bottomY;
    floats[at + 20] = z;
    words[at + 21] = color;
    floats[at + 22] = uvs[6]!;
    floats[at + 23] = uvs[7]!;
    textureIndices[vertexOffset] = texId;
    textureIndices[vertexOffset + 1] = texId;
    textureIndices[vertexOffset + 2] = texId;
    textureIndices[vertexOffset + 3] = texId;
    // The vertices written; unlike the particle system, this method leaves adding them to the
    // batch to its caller.
    return 4;
  }

  rendering(context: CanvasRenderingContext2D, scaleX: number, scaleY: number): void {
    const { frame, left, top } = this;
    if (!frame?.texture.loaded || !frame.texture.image || this.displayedOpacity === 0) return;
    const width = this.right - left;
    const height = top - this.bottom;
    if (width <= 0 || height <= 0) return;
    this.pictures ??= new CanvasPictures();
    // Shader programs don't run on a 2D canvas, so the gray one is recognised here and a gray
    // picture is asked for instead. Other programs make no difference to this drawing.
    const gray =
      this.programState !== null && this.programState.program === shaderCache._programs[GRAY_SPRITE_PROGRAM];
    const { image, x, y } = this.pictures.get(frame.texture, frame.rect, this.displayedColor, gray);
    setCanvasTransform(context, this.worldTransform, scaleX, scaleY);
    setCanvasBlending(context, this.drawnBlend, this.displayedOpacity);
    // Moves the origin to the middle of the box, so that a negative scale mirrors the picture in
    // place. The canvas has y downwards: a box from 0 to 20 across and 0 to 10 up has its middle
    // at (10, -5). Must come after setCanvasTransform, on whose result it builds.
    context.translate(left + width / 2, -top + height / 2);
    context.scale(this._flippedX ? -1 : 1, this._flippedY ? -1 : 1);
    context.drawImage(
      image,
      x,
      y,
      frame.rect.width,
      frame.rect.height,
      -width / 2,
      -height / 2,
      width,
      height,
    );
    renderState.drawCalls++;
  }

  /** Goes into the pool. */
  unuse(): void {
    this.removeTemporarily();
  }
  /** Comes out of it as good as new, but for its picture. */
  reuse(): void {
    this.setScale(1);
    this.setRotation(0);
    this.setAnchorPoint(0.5, 0.5);
    this.setPosition(0, 0);
    this.setOpacity(255);
    this.setColor(Sprite.EMPTY_COLOR);
    this.setCascadeColorEnabled(false);
    this.setCascadeOpacityEnabled(false);
    this.setVisible(true);
  }

  protected showFrame(frame: SpriteFrame): void {
    // Compared before the field is replaced; afterwards the two would always be equal and the
    // blending would never follow the texture.
    if (frame.texture !== this.frame?.texture) {
      this.updateBlendFunc(frame.texture);
      // Another atlas may suit the neighbours better.
      changes.order = true;
    }
    this.frame = frame;
    // If the pixel size is known before loading ends, the layout below is already right and needs
    // no second pass.
    if (!frame.texture.loaded && !frame.texture.pixelWidth) {
      frame.texture.onLoad(() => {
        // The sprite may have got another picture since.
        if (this.frame === frame) this.showFrame(frame.rect.width ? frame : wholeTexture(frame.texture));
      });
    }
    // The full size, so that trimming an image in its atlas does not move the anchor or change the
    // node's measures.
    this.setContentSize(originalSizeOf(frame));
    this.layOut();
  }

  private layOut(): void {
    const { frame, uvs, _flippedX, _flippedY } = this;
    // Set even without a frame, and before the early return.
    changes.picture = true;
    if (!frame) return;
    const { rect, offset } = frame;
    const full = originalSizeOf(frame);
    // Trimmed margins are mirrored by negating the offset. With a full width of 100, a rect of 60
    // and an offset of 10, the box spans 30 to 90, and 10 to 70 when flipped.
    this.left = (full.width - rect.width) / 2 + (_flippedX ? -offset.x : offset.x);
    this.bottom = (full.height - rect.height) / 2 + (_flippedY ? -offset.y : offset.y);
    this.right = this.left + rect.width;
    this.top = this.bottom + rect.height;
    // The box itself is never reversed; a flip only swaps the texture edges. Unflipped, u runs
    // from 0 to the rect's width, flipped from the width to 0. The y values count from the top of
    // the rect.
    const left = _flippedX ? rect.width : 0;
    const top = _flippedY ? rect.height : 0;
    writeUv(uvs, 0, frame, left, top);
    writeUv(uvs, 2, frame, left, rect.height - top);
    writeUv(uvs, 4, frame, rect.width - left, top);
    writeUv(uvs, 6, frame, rect.width - left, rect.height - top);
  }
}
