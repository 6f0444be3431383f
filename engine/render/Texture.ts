import { attempt, hooks } from '../hooks';
import { changes } from '../scene/changes';
import type { Size } from '../scene/geometry';
import { activateUnit, bindTexture, type GL, glDeleteTexture, graphics } from './graphics';

/**
 * A picture to draw from. It goes to the GPU when it is first drawn, and again when its image was
 * drawn on (`update`) or the GPU has lost it.
 */
export class Texture {
  /** Colours hold their alpha already. An `ImageBitmap` must be made so: the upload can't change it. */
  premultiplied = true;
  loaded = false;
  bundleName?: string;
  pixelWidth = 0;
  pixelHeight = 0;
  /** Pixels for one design unit: a dense picture stays sharp on screens that have more pixels than units. */
  density = 1;
  image: TexImageSource | null = null;
  /** Set by `setRepeat`. */
  repeats = false;
  /** Anything computed from the picture, such as a grey copy, is stale when this has grown. */
  version = 0;

  /** The last batch that the texture joined, and its index there. */
  batchNumber = 0;
  batchIndex = 0;

  private contentSize: Size | null = null;
  private waiting: (() => void)[] = [];
  private handle: WebGLTexture | null = null;
  private generation = -1;
  private uploadedVersion = -1;
  /** Kept for a GPU that loses them. */
  private readonly pasted: { image: TexImageSource; x: number; y: number }[] = [];
  private uploadedPastes = 0;
  private parametersStale = true;
  private smooth = true;

  constructor(public url = '') {}

  static fromImage(image: TexImageSource, url = ''): Texture {
    const texture = new Texture(url);
    texture.setImage(image);
    return texture;
  }
  /** Room to draw into, without a picture of its own. */
  static empty(pixelWidth: number, pixelHeight: number): Texture {
    const texture = new Texture();
    texture.pixelWidth = pixelWidth;
    texture.pixelHeight = pixelHeight;
    texture.loaded = true;
    return texture;
  }

  /** Size in design units; the pixel size unless set. */
  get width(): number {
    return this.contentSize?.width ?? this.pixelWidth / this.density;
  }
  get height(): number {
    return this.contentSize?.height ?? this.pixelHeight / this.density;
  }
  getContentSize(): Size {
    return { width: this.width, height: this.height };
  }
  setContentSize(width: number, height: number): void {
    this.contentSize = { width, height };
  }
  isLoaded(): boolean {
    return this.loaded;
  }

  /** Calls back once, at once for a loaded texture. */
  onLoad(callback: () => void): void {
    if (this.loaded) callback();
    else this.waiting.push(callback);
  }

  setImage(image: TexImageSource): void {
    this.image = image;
    this.update();
    if (this.loaded) return;
    this.loaded = true;
    changes.order = true;
    const { waiting } = this;
    this.waiting = [];
    for (const callback of waiting) attempt(callback);
  }

  /** The image was drawn on: a canvas, or the next frame of a video. */
  update(): void {
    const { image } = this;
    if (!image) return;
    this.pixelWidth = sideOf(image, 'naturalWidth', 'videoWidth', 'displayWidth', 'width');
    this.pixelHeight = sideOf(image, 'naturalHeight', 'videoHeight', 'displayHeight', 'height');
    this.version++;
    changes.picture = true;
  }

  /** Lays a picture on a part of an empty texture, for WebGL. Only that part goes to the GPU. */
  paste(image: TexImageSource, x: number, y: number): void {
    this.pasted.push({ image, x, y });
    changes.picture = true;
  }

  setAntiAlias(on: boolean): void {
    this.smooth = on;
    this.parametersStale = true;
    changes.picture = true;
  }
  /** Coordinates beyond the picture repeat it; old GPUs can so only with sides that are powers of two. */
  setRepeat(on: boolean): void {
    this.repeats = on;
    this.parametersStale = true;
    changes.picture = true;
  }

  bind(gl: GL, unit: number): void {
    if (this.generation !== graphics.generation || !this.handle) {
      this.handle = gl.createTexture();
      this.generation = graphics.generation;
      this.uploadedVersion = -1;
      this.parametersStale = true;
    }
    bindTexture(gl, unit, this.handle);
    const isUploaded = this.uploadedVersion === this.version && this.uploadedPastes === this.pasted.length;
    if (isUploaded && !this.parametersStale) return;
    // Binding was skipped for a texture that is there already; the calls below work on the active unit.
    activateUnit(gl, unit);
    if (this.uploadedVersion !== this.version) this.upload(gl);
    this.uploadPastes(gl);
    if (this.parametersStale) this.setParameters(gl);
  }
  /** Takes the picture to the GPU now, rather than in the frame that shows it first. */
  prepare(): void {
    if (graphics.gl && (this.image || this.pasted.length)) this.bind(graphics.gl, 0);
  }
  /** The GPU's texture, for a framebuffer. */
  getHandle(gl: GL): WebGLTexture {
    this.bind(gl, 0);
    return this.handle!;
  }

  /** Frees the GPU's memory. The picture comes back when it is drawn again, if it has an image. */
  release(): void {
    if (this.handle && this.generation === graphics.generation) glDeleteTexture(this.handle);
    this.handle = null;
  }

  private upload(gl: GL): void {
    const { TEXTURE_2D, RGBA, UNSIGNED_BYTE } = gl;
    const { image } = this;
    this.uploadedVersion = this.version;
    this.uploadedPastes = 0;
    if (image) {
      try {
        gl.pixelStorei(gl.UNPACK_PREMULTIPLY_ALPHA_WEBGL, this.premultiplied);
        const source = this.premultiplied ? toUploadable(image) : image;
        gl.texImage2D(TEXTURE_2D, 0, RGBA, RGBA, UNSIGNED_BYTE, source);
        // Its memory is as large as the picture's.
        if (source === relay) relay.width = relay.height = 1;
        return;
      } catch (error) {
        // A picture of another server that gives no rights to its pixels: it stays empty, the others are drawn.
        hooks.reportError(error);
      }
    }
    gl.texImage2D(TEXTURE_2D, 0, RGBA, this.pixelWidth, this.pixelHeight, 0, RGBA, UNSIGNED_BYTE, null);
  }

  private uploadPastes(gl: GL): void {
    while (this.uploadedPastes < this.pasted.length) {
      const { image, x, y } = this.pasted[this.uploadedPastes++]!;
      gl.pixelStorei(gl.UNPACK_PREMULTIPLY_ALPHA_WEBGL, this.premultiplied);
      gl.texSubImage2D(gl.TEXTURE_2D, 0, x, y, gl.RGBA, gl.UNSIGNED_BYTE, image);
    }
  }

  private setParameters(gl: GL): void {
    const filter = this.smooth ? gl.LINEAR : gl.NEAREST;
    const wrap = this.repeats ? gl.REPEAT : gl.CLAMP_TO_EDGE;
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MIN_FILTER, filter);
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MAG_FILTER, filter);
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_WRAP_S, wrap);
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_WRAP_T, wrap);
    this.parametersStale = false;
  }
}

let relay: OffscreenCanvas | undefined;

/**
 * Browsers on computers hold the bytes of a pixel in another order than WebGL wants them, and turn them round on the
 * page's thread: 100 ms for a large atlas. A canvas has that done by the GPU.
 */
function toUploadable(image: TexImageSource): TexImageSource {
  const isDecoded = typeof ImageBitmap === 'function' && image instanceof ImageBitmap;
  if (!isDecoded || typeof OffscreenCanvas !== 'function' || /Android/.test(navigator.userAgent))
    return image;
  relay ??= new OffscreenCanvas(1, 1);
  Object.assign(relay, { width: image.width, height: image.height });
  const context = relay.getContext('2d');
  if (!context) return image;
  context.drawImage(image, 0, 0);
  return relay;
}

/** The real pixels: `width` of an image element is what the page lays it out with. */
function sideOf(image: TexImageSource, ...names: string[]): number {
  const record = image as unknown as Record<string, number | undefined>;
  for (const name of names) if (record[name]) return record[name];
  return 0;
}
