import { changes } from './changes';
import type { Rect, Size } from './geometry';

/** How design units meet the pixels of the canvas and the frame that the page gives it. */
export class View {
  private readonly frame: Size = { width: 0, height: 0 };
  private readonly viewPort: Rect = { x: 0, y: 0, width: 0, height: 0 };
  private readonly visible: Rect = { x: 0, y: 0, width: 0, height: 0 };
  private readonly winSize: Size = { width: 0, height: 0 };
  private scaleX = 1;
  private scaleY = 1;
  private devicePixelRatio = 1;
  private managesMeta = false;
  private canvas: HTMLCanvasElement | null = null;

  attach(canvas: HTMLCanvasElement): void {
    this.canvas = canvas;
    this.devicePixelRatio = globalThis.devicePixelRatio || 1;
    this.updateFrameSize();
  }
  getCanvas(): HTMLCanvasElement | null {
    return this.canvas;
  }

  /** Canvas pixels for a design unit. */
  getScaleX(): number {
    return this.scaleX;
  }
  getScaleY(): number {
    return this.scaleY;
  }
  setScale(x: number, y: number): void {
    this.scaleX = x;
    this.scaleY = y;
    changes.picture = true;
  }
  getDevicePixelRatio(): number {
    return this.devicePixelRatio;
  }
  setDevicePixelRatio(ratio: number): void {
    this.devicePixelRatio = ratio;
    // The pass over the transforms has the labels laid out anew.
    changes.transforms = true;
  }
  /** The canvas in device pixels. */
  getViewPortRect(): Rect {
    return { ...this.viewPort };
  }
  setViewPortRect(x: number, y: number, width: number, height: number): void {
    Object.assign(this.viewPort, { x, y, width, height });
  }
  /** What is to be seen, in design units. */
  getVisibleRect(): Rect {
    return { ...this.visible };
  }
  setVisibleRect(x: number, y: number, width: number, height: number): void {
    Object.assign(this.visible, { x, y, width, height });
  }
  /** All that is drawn, in design units. */
  getWinSize(): Readonly<Size> {
    return this.winSize;
  }
  setWinSize(width: number, height: number): void {
    this.winSize.width = width;
    this.winSize.height = height;
    changes.picture = true;
  }

  /** The page area around the canvas, in CSS pixels. */
  getFrameSize(): Size {
    return { ...this.frame };
  }
  setFrameSize(width: number, height: number): void {
    this.frame.width = width;
    this.frame.height = height;
  }
  updateFrameSize(): void {
    const page = this.canvas?.ownerDocument.documentElement;
    if (page) this.setFrameSize(page.clientWidth, page.clientHeight);
  }

  /** Fills the frame with a canvas of so many design units. Screens with safe areas set each value themselves. */
  setDesignResolutionSize(width: number, height: number): void {
    const { canvas, frame, devicePixelRatio: ratio } = this;
    const pixelWidth = Math.round(frame.width * ratio);
    const pixelHeight = Math.round(frame.height * ratio);
    if (canvas) {
      canvas.width = pixelWidth;
      canvas.height = pixelHeight;
      canvas.style.width = `${frame.width}px`;
      canvas.style.height = `${frame.height}px`;
    }
    this.setViewPortRect(0, 0, pixelWidth, pixelHeight);
    this.setVisibleRect(0, 0, width, height);
    this.setWinSize(width, height);
    this.setScale(pixelWidth / width, pixelHeight / height);
  }

  /** Whether the engine looks after the page's viewport tag. */
  adjustViewPort(on: boolean): void {
    this.managesMeta = on;
    this.adjustViewportMeta();
  }
  /** Keeps the browser from scaling the page, which would blur the canvas and move every touch. */
  adjustViewportMeta(): void {
    if (!this.managesMeta || typeof document === 'undefined') return;
    let tag = document.querySelector<HTMLMetaElement>('meta[name="viewport"]');
    if (!tag) {
      tag = document.createElement('meta');
      tag.name = 'viewport';
      document.head.appendChild(tag);
    }
    const content =
      'width=device-width,initial-scale=1,minimum-scale=1,maximum-scale=1,user-scalable=no,viewport-fit=cover';
    if (tag.content !== content) tag.content = content;
  }
}

export const view = new View();
