import { BlendFactor, graphics, renderState } from '../render/graphics';
import { type BatchRenderer, VERTEX_WORDS } from '../render/RenderCommand';
import { Texture } from '../render/Texture';
import { changes } from '../scene/changes';
import type { Color, Matrix, Point, Size } from '../scene/geometry';
import { view } from '../scene/View';
import { setCanvasBlending, setCanvasTransform } from '../sprites/canvasPictures';
import { ShadedNode } from '../sprites/ShadedNode';
import { packColor } from '../sprites/TexturedNode';
import { describeLook, drawText } from './drawText';
import { type FontMetrics, fonts, getFontProperties, measureText } from './fontMetrics';
import { getSharedPicture, type TextPicture } from './sharedPictures';
import { TEXT_ALIGNMENT_LEFT, TextLayout, VERTICAL_TEXT_ALIGNMENT_TOP } from './TextLayout';

export interface LabelOptions {
  fontName?: string;
  fontSize?: number;
  dimensions?: Size;
  horizontalAlignment?: number;
  verticalAlignment?: number;
}

const WHITE: Color = { r: 255, g: 255, b: 255 };
const BLEND = { src: BlendFactor.ONE, dst: BlendFactor.ONE_MINUS_SRC_ALPHA };
const MEASURER = { measure: measureText, getMetrics: getFontProperties };

let widestPicture = 0;
function getWidestPicture(): number {
  const { gl } = graphics;
  if (!gl) return Infinity;
  widestPicture ||= gl.getParameter(gl.MAX_TEXTURE_SIZE) as number;
  return widestPicture;
}

/**
 * A text in a font of the system or of a bundle, drawn into a picture of its own at the device's resolution.
 * Its size is valid as soon as it is read: the text is laid out when somebody asks, and drawn when it is seen.
 */
export class Label extends ShadedNode {
  static readonly __getFontProperties: (font: string, size?: number) => FontMetrics = getFontProperties;

  fontName: string;
  fontStyle = 'normal';
  fontWeight = 'normal';
  lineHeight = 0;
  dimensions: Size;
  fixedHeight = false;
  horizontalAlignment: number;
  verticalAlignment: number;
  fillColor: Color = WHITE;
  stroke: { size: number; color: Color } | null = null;
  shadow: { offset: Point; blur: number; color: Color } | null = null;
  /** Where lines wrap when the label has no dimensions; 0: nowhere. */
  _wrapWidth = 0;
  _strokeOpacity = 1;
  _isRTL = false;
  /** For texts out of a small set that show many times, such as single letters: each is drawn once, and kept. */
  sharesPicture = false;

  private text: string;
  private fontSize: number;
  private readonly layout = new TextLayout(MEASURER);
  private layoutStale = true;
  private layoutFonts = 0;
  private pixelRatio = 1;
  private pictureStale = true;
  private readonly ownTexture = Texture.empty(0, 0);
  private picture: TextPicture | null = null;
  private readonly textAnchor: Point = { x: 0.5, y: 0.5 };

  constructor(text = '', options: LabelOptions = {}) {
    super();
    // The letters' picture holds its colours multiplied by their opacity.
    this._opacityModifyRGB = true;
    this.text = text;
    this.fontName = options.fontName ?? 'sans-serif';
    this.fontSize = options.fontSize ?? 16;
    this.dimensions = { width: 0, height: 0, ...options.dimensions };
    this.horizontalAlignment = options.horizontalAlignment ?? TEXT_ALIGNMENT_LEFT;
    this.verticalAlignment = options.verticalAlignment ?? VERTICAL_TEXT_ALIGNMENT_TOP;
  }

  get string(): string {
    return this.getString();
  }
  set string(text: string) {
    this.setString(text);
  }
  getString(): string {
    return this.text;
  }
  setString(text: string): void {
    if (text === this.text) return;
    this.text = text;
    this.markLayout();
  }
  /** The lines as they are broken now. */
  getLines(): readonly string[] {
    this.layOut();
    return this.layout.lines;
  }
  /** The floor below which a text that doesn't fit is not shrunk. */
  get minFontSize(): number {
    return 0;
  }
  get maxWidth(): number {
    return getWidestPicture() / view.getDevicePixelRatio();
  }
  /** Whether the text shall shrink to draw up a short last line; asked while `lines` are the new ones. */
  canAttachLastLine(): boolean {
    return false;
  }
  protected get lines(): readonly string[] {
    return this.layout.lines;
  }

  getFontSize(): number {
    return this.fontSize;
  }
  get drawnFontSize(): number {
    return this.fontSize;
  }
  setFontSize(size: number): void {
    if (size === this.fontSize) return;
    this.fontSize = size;
    this.markLayout();
  }
  setFontName(name: string): void {
    this.fontName = name;
    this.markLayout();
  }
  setLineHeight(height: number): void {
    this.lineHeight = height;
    this.markLayout();
  }
  /** A side of 0 is as long as the text. */
  setDimensions(width: number | Size, height = 0): void {
    this.dimensions = typeof width === 'object' ? { ...width } : { width, height };
    this.markLayout();
  }
  getDimensions(): Size {
    return { ...this.dimensions };
  }
  setFixedHeight(on: boolean): void {
    this.fixedHeight = on;
    this.markLayout();
  }
  setHorizontalAlignment(alignment: number): void {
    this.horizontalAlignment = alignment;
    this.markPicture();
  }
  setVerticalAlignment(alignment: number): void {
    this.verticalAlignment = alignment;
    this.markPicture();
  }
  setFontFillColor(color: Color): void {
    this.fillColor = color;
    this.markPicture();
  }
  enableStroke(color: Color, size: number): void {
    this.stroke = { color, size };
    this.markLayout();
  }
  disableStroke(): void {
    this.stroke = null;
    this.markLayout();
  }
  enableShadow(color: Color, offset: Point, blur = 0): void {
    this.shadow = { color, offset, blur };
    this.markLayout();
  }
  disableShadow(): void {
    this.shadow = null;
    this.markLayout();
  }
  /** After a colour or an opacity was changed in place. */
  _setColorsString(): void {
    this.markPicture();
  }

  override getContentSize(): Size {
    this.layOut();
    return super.getContentSize();
  }
  // The anchor belongs to the letters: room for stroke and shadow around them must not move them.
  override get anchorX(): number {
    return this.textAnchor.x;
  }
  override set anchorX(x: number) {
    this.setAnchorPoint(x, this.textAnchor.y);
  }
  override get anchorY(): number {
    return this.textAnchor.y;
  }
  override set anchorY(y: number) {
    this.setAnchorPoint(this.textAnchor.x, y);
  }
  override getAnchorPoint(): Point {
    return { ...this.textAnchor };
  }
  override setAnchorPoint(x: number | Point, y?: number): void {
    this.textAnchor.x = typeof x === 'object' ? x.x : x;
    this.textAnchor.y = typeof x === 'object' ? x.y : (y ?? x);
    this.placeAnchor();
  }
  private placeAnchor(): void {
    const { layout, textAnchor } = this;
    const { width, height, padding, outerHeight } = layout;
    super.setAnchorPoint(
      width ? (padding / 2 + (width - padding) * textAnchor.x) / width : textAnchor.x,
      height ? (outerHeight / 2 + (height - outerHeight) * textAnchor.y) / height : textAnchor.y,
    );
  }

  override updateWorldTransform(): void {
    this.layOut();
    super.updateWorldTransform();
  }
  override getNodeToParentTransform(): Matrix {
    this.layOut();
    return super.getNodeToParentTransform();
  }
  override getParentToNodeTransform(): Matrix {
    this.layOut();
    return super.getParentToNodeTransform();
  }

  private markLayout(): void {
    this.layoutStale = true;
    this.markPicture();
  }
  private markPicture(): void {
    this.pictureStale = true;
    // The pass over the transforms finds the label's new size before it is drawn.
    changes.transforms = true;
    changes.picture = true;
  }

  private layOut(): void {
    const pixelRatio = view.getDevicePixelRatio();
    if (!this.layoutStale && this.layoutFonts === fonts.generation && this.pixelRatio === pixelRatio) return;
    const { layout } = this;
    this.layoutFonts = fonts.generation;
    this.pixelRatio = pixelRatio;
    layout.update(this, this.pixelRatio, getWidestPicture());
    this.layoutStale = false;
    this.pictureStale = true;
    this.setContentSize(layout.width / this.pixelRatio, layout.height / this.pixelRatio);
    this.placeAnchor();
  }

  protected override displayedColorChanged(): void {
    // A GPU multiplies the picture with the colour; without one the letters are drawn in it.
    if (!graphics.gl) this.markPicture();
  }

  /** Draws the text now, rather than in the frame that shows it first. */
  prepare(): void {
    this.layOut();
    this.drawPicture()?.texture.prepare();
  }

  private drawPicture(): TextPicture | null {
    if (this.pictureStale) this.picture = this.createPicture();
    this.pictureStale = false;
    return this.picture;
  }

  private createPicture(): TextPicture | null {
    const { layout, ownTexture: texture, pixelRatio } = this;
    const width = Math.ceil(layout.width);
    const height = Math.min(Math.ceil(layout.height), getWidestPicture());
    if (!width || !height) return null;
    const draw = (canvas = document.createElement('canvas')) => {
      // Clears it too.
      canvas.width = width;
      canvas.height = height;
      // Drawn by the processor: a canvas on the GPU takes longer to make, and would have to be read back from there.
      const context = canvas.getContext('2d', { willReadFrequently: true })!;
      drawText(context, this, layout, pixelRatio, graphics.gl ? WHITE : this.displayedColor);
      return canvas;
    };
    // Without a GPU a picture holds its label's tint.
    if (this.sharesPicture && graphics.gl)
      return getSharedPicture(describeLook(this, layout), pixelRatio, draw);
    texture.image = draw((texture.image as HTMLCanvasElement | null) ?? undefined);
    texture.update();
    return { texture, x: 0, y: 0, width, height };
  }

  uploadData(
    renderer: BatchRenderer,
    floats: Float32Array,
    words: Uint32Array,
    textureIndices: Float32Array,
  ): number {
    const picture = this.displayedOpacity > 0 ? this.drawPicture() : null;
    if (!picture) return 0;
    const { texture } = picture;
    const { texId, vertexOffset } = renderer.batchTexture(this, texture, BLEND, this.programState);
    const color = packColor(this);
    const { a, b: mb, c, d, tx, ty } = this.worldTransform;
    const right = picture.width / this.pixelRatio;
    const top = this.layout.height / this.pixelRatio;
    const bottom = top - picture.height / this.pixelRatio;
    let at = vertexOffset * VERTEX_WORDS;
    for (let corner = 0; corner < 4; corner++) {
      const u = corner >> 1;
      const v = corner & 1;
      const x = u ? right : 0;
      const y = v ? bottom : top;
      floats[at++] = a * x + c * y + tx;
      floats[at++] = mb * x + d * y + ty;
      floats[at++] = this.vertexZ;
      words[at++] = color;
      floats[at++] = (picture.x + u * picture.width) / texture.pixelWidth;
      floats[at++] = (picture.y + v * picture.height) / texture.pixelHeight;
      textureIndices[vertexOffset + corner] = texId;
    }
    return 4;
  }

  rendering(context: CanvasRenderingContext2D, scaleX: number, scaleY: number): void {
    const texture = this.displayedOpacity > 0 ? this.drawPicture()?.texture : null;
    if (!texture) return;
    setCanvasTransform(context, this.worldTransform, scaleX, scaleY);
    setCanvasBlending(context, BLEND, this.displayedOpacity);
    const { image, pixelWidth, pixelHeight } = texture;
    const ratio = this.pixelRatio;
    const top = -this.layout.height / ratio;
    context.drawImage(image as HTMLCanvasElement, 0, top, pixelWidth / ratio, pixelHeight / ratio);
    renderState.drawCalls++;
  }

  /** Has no atlas: sprites after it choose theirs anew. */
  override visitTextureBundle(): boolean {
    renderState.rendererBundle = 'LabelTTF';
    return false;
  }

  override cleanup(): void {
    super.cleanup();
    // The GPU's copy only: the label may come back.
    this.ownTexture.release();
  }
}
