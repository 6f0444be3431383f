/*
 * Draws one sprite frame stretched to the node's size, either cut into cells by its insets or as
 * one plain picture. A frame comes directly or from a texture; if the texture is still loading,
 * the node remembers which one it waits for and finishes when that one arrives. Changes of frame,
 * size, insets or type only mark the geometry as out of date, and the next draw, through WebGL or
 * a 2D canvas, rebuilds it in the shared `SliceGrid` before using it. Insets set before there is a
 * frame wait until the load is done.
 */
import type { BatchRenderer } from '../render/RenderCommand';
import { GRAY_SPRITE_PROGRAM, shaderCache } from '../render/ShaderCache';
import { Texture } from '../render/Texture';
import { textureCache } from '../render/TextureCache';
import { changes } from '../scene/changes';
import type { Rect, Size } from '../scene/geometry';
import { CanvasPictures, setCanvasBlending, setCanvasTransform } from './canvasPictures';
import { type FrameSource, originalSizeOf, type SpriteFrame, spriteFrameCache, wholeTexture } from './frames';
import { InsetNode } from './InsetNode';
import { SliceGrid } from './SliceGrid';
import { packColor } from './TexturedNode';

/** A picture that stretches to any size and keeps its corners. */
export class NineSliceSprite extends InsetNode {
  static readonly RenderingType = { SIMPLE: 0, SLICED: 1 } as const;
  static readonly state = { NORMAL: 0, GRAY: 1 } as const;

  static create(
    picture?: FrameSource | TexImageSource | string,
    second?: Rect,
    third?: Rect,
  ): NineSliceSprite {
    return new NineSliceSprite(picture, second, third);
  }
  static createWithSpriteFrame(frame: FrameSource, capInsets?: Rect): NineSliceSprite {
    return new NineSliceSprite(frame, capInsets);
  }
  static createWithSpriteFrameName(frame: FrameSource, capInsets?: Rect): NineSliceSprite {
    return new NineSliceSprite(frame, capInsets);
  }

  private _spriteFrame: SpriteFrame | null = null;
  private _renderingType: number = NineSliceSprite.RenderingType.SLICED;
  private _brightState: number = NineSliceSprite.state.NORMAL;
  private readonly grid = new SliceGrid();
  /**
   * Starts as true, so that the first draw fills the grid.
   */
  private _quadsDirty = true;
  /**
   * The last rectangle given while there was no frame to cut.
   */
  private pendingInsets: Rect | null = null;
  private loadListeners: (() => void)[] = [];
  /**
   * The texture asked for last. It tells a late load whether the node still wants its result.
   */
  private awaited: Texture | null = null;
  /**
   * Used only on a 2D canvas, so it is made at the first draw there.
   */
  private pictures: CanvasPictures | null = null;

  /** A frame and its cap insets; an image or canvas; or an address, the part to take and its cap insets. */
  constructor(picture?: FrameSource | TexImageSource | string, second?: Rect, third?: Rect) {
    super();
    this.setAnchorPoint(0.5, 0.5);
    if (!picture) return;
    if (typeof picture === 'string') {
      if (picture.startsWith('#')) spriteFrameCache.getSpriteFrame(picture.slice(1));
      else this.initWithFile(picture, second, third);
    } else if ('texture' in picture || 'getSpriteFrame' in picture) this.initWithSpriteFrame(picture, second);
    else this.initWithTexture(Texture.fromImage(picture));
  }

  get preferredSize(): Size {
    return this.getContentSize();
  }
  set preferredSize(size: Size) {
    this.setContentSize(size);
  }
  get capInsets(): Rect | null {
    return this.getCapInsets();
  }
  set capInsets(rect: Rect) {
    this.setCapInsets(rect);
  }

  /**
   * A texture that the cache already holds is used again; otherwise loading begins here and the
   * result is usually false.
   */
  initWithFile(url: string, rect?: Rect, capInsets?: Rect): boolean {
    return this.initWithTexture(textureCache.get(url) ?? textureCache.addImage(url), rect, capInsets);
  }

  /** False when it waits for the texture, which the node's load listeners then hear of. */
  initWithTexture(texture: Texture, rect?: Rect, capInsets?: Rect): boolean {
    this.awaited = texture;
    if (!texture.loaded) {
      texture.onLoad(() => {
        // Another texture or a frame has taken this one's place in the meantime, so its late
        // arrival must not replace what is shown now.
        if (this.awaited !== texture) return;
        // The frame has to be set up before `finishLoading`, because insets that were waiting need
        // a frame to be cut from.
        this.initWithTexture(texture, rect, capInsets);
        this.finishLoading();
      });
      return false;
    }
    // A rectangle without width or height counts as none, and the whole texture is taken.
    const frame = wholeTexture(texture, rect?.width && rect.height ? rect : undefined);
    return this.initWithSpriteFrame(frame, capInsets);
  }

  /**
   * Insets are worked out anew for each frame found, in thirds if none are given, so single insets
   * set earlier are lost. Without a frame they stay as they were and the result is false.
   */
  initWithSpriteFrame(source: FrameSource, capInsets?: Rect): boolean {
    const frame = this.resolveFrame(source);
    if (frame) this._updateCapInsets(frame.rect, capInsets);
    return frame !== undefined;
  }
  /**
   * An empty source is an error of the caller and throws; one that leads to no frame only warns
   * and gives false.
   */
  initWithSpriteFrameName(source: FrameSource, capInsets?: Rect): boolean {
    if (!source) throw new Error('initWithSpriteFrameName: the sprite frame name must be non-null');
    const isFound = this.initWithSpriteFrame(source, capInsets);
    if (!isFound) console.warn('initWithSpriteFrameName: no sprite frame found');
    return isFound;
  }

  /**
   * Ends any waiting, since a frame set now counts more than a texture asked for earlier.
   */
  protected showFrame(frame: SpriteFrame): void {
    this.awaited = null;
    // Only another texture can alter how draws are grouped; a new frame of the same texture just
    // changes the picture.
    if (frame.texture !== this._spriteFrame?.texture) changes.order = true;
    this._spriteFrame = frame;
    this.updateBlendFunc(frame.texture);
    // A node without a size takes that of its first frame. Once it has one, later frames are
    // stretched to it.
    if (this._width === 0 && this._height === 0) this.setContentSize(frame.rect.width, frame.rect.height);
    this.markQuadsDirty();
  }
  getTexture(): Texture | null {
    return this._spriteFrame?.texture ?? null;
  }
  loaded(): boolean {
    return this.textureLoaded();
  }
  textureLoaded(): boolean {
    return this._spriteFrame?.texture.loaded ?? false;
  }
  /** Calls back when a texture that the node waits for has come. */
  onLoad(callback: () => void): void {
    // Each callback runs once, after the next load that the node finishes. If the texture is
    // already there, it is not called right away.
    this.loadListeners.push(callback);
  }

  /** False when it must wait for the texture; the last rectangle given counts. */
  setCapInsets(rect: Rect): boolean {
    if (!this._spriteFrame) {
      // A copy, so that later changes to the caller's rectangle do not reach the one that waits.
      this.pendingInsets = { ...rect };
      return false;
    }
    this._updateCapInsets(this._spriteFrame.rect, rect);
    return true;
  }
  setRenderingType(type: number): void {
    if (this._renderingType === type) return;
    this._renderingType = type;
    this.markQuadsDirty();
  }
  getRenderingType(): number {
    return this._renderingType;
  }
  /**
   * Gray needs its own shader program in WebGL, and null goes back to the usual one. `rendering`
   * reads the state itself and asks for a gray picture instead.
   */
  setState(state: number): void {
    this._brightState = state;
    const isGray = state === NineSliceSprite.state.GRAY;
    this.setShaderProgram(isGray ? shaderCache.programForKey(GRAY_SPRITE_PROGRAM) : null);
  }
  getState(): number {
    return this._brightState;
  }
  /**
   * A simple picture reports the original size of its frame, whatever size was set; a sliced one,
   * or a node without a frame, reports the size that was set.
   */
  override getContentSize(): Size {
    const isSimple = this._renderingType === NineSliceSprite.RenderingType.SIMPLE;
    if (!isSimple || !this._spriteFrame) return super.getContentSize();
    const { width, height } = originalSizeOf(this._spriteFrame);
    return { width, height };
  }
  getPreferredSize(): Size {
    return this.getContentSize();
  }
  setPreferredSize(size: Size): void {
    this.setContentSize(size);
  }

  /**
   * Without a loaded texture or with no opacity it adds no vertices and takes no room in a batch.
   * Otherwise the result is what the grid reports for its upload.
   */
  uploadData(
    renderer: BatchRenderer,
    floats: Float32Array,
    words: Uint32Array,
    textureIndices: Float32Array,
  ): number {
    const frame = this._spriteFrame;
    if (!frame?.texture.loaded || this.displayedOpacity === 0) return 0;
    // Several changes between two draws cost a single rebuild.
    if (this._quadsDirty) this.rebuild(frame);
    const slot = renderer.batchTexture(this, frame.texture, this.drawnBlend, this.programState);
    const { worldTransform, vertexZ } = this;
    const color = packColor(this);
    const { texId, vertexOffset } = slot;
    return this.grid.upload(
      floats,
      words,
      textureIndices,
      vertexOffset,
      texId,
      worldTransform,
      vertexZ,
      color,
    );
  }

  rendering(context: CanvasRenderingContext2D, scaleX: number, scaleY: number): void {
    const frame = this._spriteFrame;
    // The canvas draws from the image itself, so a texture that has none is skipped even when it
    // is loaded.
    if (!frame?.texture.loaded || !frame.texture.image || this.displayedOpacity === 0) return;
    if (this._quadsDirty) this.rebuild(frame);
    this.pictures ??= new CanvasPictures();
    const gray = this._brightState === NineSliceSprite.state.GRAY;
    // Colour and gray go into the picture, while opacity is set on the context below.
    const picture = this.pictures.get(frame.texture, frame.rect, this.displayedColor, gray);
    setCanvasTransform(context, this.worldTransform, scaleX, scaleY);
    setCanvasBlending(context, this.drawnBlend, this.displayedOpacity);
    try {
      this.grid.drawOnCanvas(context, picture, frame, this.worldTransform, scaleX, scaleY);
    } catch (error) {
      // The error is thrown again with the node's name, as the canvas's own message would not tell
      // which node failed.
      const { message } = error as Error;
      const node = `debugName - ${this.name}, message - ${message}, creationStack - `;
      throw new Error(`Error draw scale9 image canvas, ${node}`);
    }
  }

  /**
   * The cells depend on the node's size, so a new size puts the grid out of date.
   */
  protected override contentSizeChanged(): void {
    this.markQuadsDirty();
    super.contentSizeChanged();
  }

  private finishLoading(): void {
    // Comes before the listeners, so that they find the node with its final insets.
    if (this.pendingInsets) this.setCapInsets(this.pendingInsets);
    this.pendingInsets = null;
    const listeners = this.loadListeners;
    // The list is replaced before the calls. A listener that calls `onLoad` again then waits for
    // the next load and does not run in this loop.
    this.loadListeners = [];
    for (const listener of listeners) listener();
  }

  /**
   * The grid is filled again at the next draw; the change mark tells that there is something new
   * to draw.
   */
  protected markQuadsDirty(): void {
    this._quadsDirty = true;
    changes.picture = true;
  }

  /**
   * A simple picture ignores the insets. Both kinds fill the same grid, so the drawing code need
   * not tell them apart.
   */
  private rebuild(frame: SpriteFrame): void {
    this._quadsDirty = false;
    const isSimple = this._renderingType === NineSliceSprite.RenderingType.SIMPLE;
    if (isSimple) this.grid.fillSimple(frame, this._width, this._height);
    else this.grid.fillSliced(frame, this.insets, this._width, this._height);
  }
}
