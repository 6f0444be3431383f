/*
 * Draws a coloured band around a node by rendering the node's shape into a pooled texture that a
 * shader program turns into the outline. The constructor fixes the size and builds the sprite,
 * onEnter borrows a texture and sets the uniforms, update decides in each frame whether the shape
 * has to be drawn again, and onExit gives the texture back. Without WebGL, without the program or
 * for an image of no size, no sprite is made and no texture is ever borrowed.
 */
import {
  type Color,
  director,
  Node,
  ProgramState,
  RenderTarget,
  renderState,
  Sprite,
  WebGLRenderer,
} from '#engine';
import type { LazyAsset } from '../../scenes/lazy/LazyAsset';
import { Shaders } from '../shaders/Shaders';
import { defineStyles } from '../styles/styles';

const STYLE = defineStyles('OutlineSprite', {
  width: 10,
  padding: 20,
  color: { r: 255, g: 245, b: 0, a: 255 } as Color,
});

/** A view around a skeleton, or one whose picture is still on its way. */
type Outlined = Node & { spine?: Node } & Partial<Pick<LazyAsset, 'asset' | 'preview'>>;

/**
 * A coloured band around any node, drawn behind it. The node's shape is drawn into a texture, and a program of the
 * GPU makes the band of it.
 */
export class OutlineSprite extends Node {
  /**
   * Sides of textures are rounded up to a multiple of this, so outlines 130 and 200 pixels wide
   * both get 256 and can take over each other's texture.
   */
  static SIZE_BUCKET = 128;
  static POOL_LIMIT = 2;
  /** Released textures, the oldest first: outlines of about the same size share them. */
  static pool: RenderTarget[] = [];

  image: Outlined;
  parts: readonly Node[] = [];
  outlineWidth: number;
  padding: number;
  bandColor: Color;
  needCapture = true;
  capturedImage?: Node;
  sprite?: Sprite;
  shaderState?: ProgramState;
  target?: RenderTarget;
  private isCapturing = false;

  constructor(
    image: Node,
    { width = STYLE.width, color = STYLE.color }: { width?: number; color?: Color } = {},
  ) {
    super();
    this.image = image;
    this.outlineWidth = Math.ceil(width / 2);
    // With the default width of 10 the band reaches 5 and the padding is 5 + 20 = 25, so an image
    // 100 wide gets a node 150 wide.
    this.padding = this.outlineWidth + STYLE.padding;
    this.bandColor = color;
    this.setAnchorPoint(0.5, 0.5);
    this.setContentSize2(image.width + 2 * this.padding, image.height + 2 * this.padding);
    const program = Shaders.getProgram(Shaders.OUTLINE_SPRITE_KEY);
    if (renderState.type !== 'webgl' || !program || !image.width || !image.height) return;
    this.shaderState = new ProgramState(program);
    this.sprite = new Sprite();
    // The rows of a texture that the GPU has rendered run from the bottom up, so the sprite is
    // mirrored vertically.
    this.sprite.setScale(1, -1);
    this.sprite.setPosition(this.width / 2, this.height / 2);
    this.sprite.setProgramState(this.shaderState);
    this.addChild(this.sprite);
    this.scheduleUpdate();
  }

  static createOn(target: Node, options?: { width?: number; color?: Color }): OutlineSprite {
    const outline = new OutlineSprite(target, options);
    outline.setAlignment({ x: target.width / 2, y: target.height / 2 });
    target.addChild(outline, -1);
    (target as Node & { outlineSprite?: OutlineSprite }).outlineSprite = outline;
    return outline;
  }

  /** A texture that holds so many pixels. */
  static acquire(width: number, height: number): RenderTarget {
    const [pixelWidth, pixelHeight] = [bucket(width), bucket(height)];
    const { pool } = OutlineSprite;
    // Only an exact match of both bucket sizes is reused. A match leaves the pool, so no two
    // outlines draw into one texture at a time.
    const found = pool.findIndex(
      ({ texture }) => texture.pixelWidth === pixelWidth && texture.pixelHeight === pixelHeight,
    );
    const target = found < 0 ? new RenderTarget(pixelWidth, pixelHeight) : pool.splice(found, 1)[0]!;
    // A pooled texture still has the content size of its last user. Only this size follows the
    // request; the pixel size stays that of the bucket.
    target.texture.setContentSize(Math.floor(width), Math.floor(height));
    return target;
  }

  /**
   * Takes over the texture, which the caller must not use afterwards. When two are already
   * waiting, a third pushes out the one that has waited longest.
   */
  static release(target: RenderTarget): void {
    const { pool, POOL_LIMIT } = OutlineSprite;
    pool.push(target);
    while (pool.length > POOL_LIMIT) pool.shift()!.release();
  }

  /** Further nodes that belong to the shape. */
  setParts(parts: readonly Node[]): void {
    this.parts = parts;
    this.needCapture = true;
  }

  override onEnter(): void {
    super.onEnter();
    const { sprite, shaderState, outlineWidth, bandColor } = this;
    // A target that is still held is kept, so entering again doesn't borrow a second one.
    if (!sprite || !shaderState || this.target) return;
    const factor = director.getContentScaleFactor();
    this.target = OutlineSprite.acquire(this.width * factor, this.height * factor);
    // A borrowed texture may still show the shape of another outline.
    this.needCapture = true;
    const { texture } = this.target;
    sprite.setTexture(texture);
    sprite.setTextureRect({ x: 0, y: 0, width: texture.width, height: texture.height });
    const reach = outlineWidth * factor;
    // The shader gets the reach as a fraction of the whole bucket, not of the content: a reach of
    // 5 at a scale factor of 2 in a texture 256 wide is 10 / 256, about 0.04.
    shaderState.setUniform('u_step', [reach / texture.pixelWidth, reach / texture.pixelHeight]);
    const { r, g, b, a = 255 } = bandColor;
    shaderState.setUniform('u_color', [r / 255, g / 255, b / 255, a / 255]);
  }

  override onExit(): void {
    super.onExit();
    if (this.target) OutlineSprite.release(this.target);
    // Without a target update returns early, so nothing is drawn into a texture that may already
    // belong to another outline.
    this.target = undefined;
  }

  override update(dt: number): void {
    super.update(dt);
    if (!this.target || !this.visible) return;
    // A loaded asset comes before its preview, and the node itself is the last resort. When the
    // asset arrives, the image differs from capturedImage and is captured anew.
    const image = this.image.asset ?? this.image.preview ?? this.image;
    const isStale = this.needCapture || image !== this.capturedImage || !this.target.isIntact();
    // With parts the shape is drawn in every visible frame, even around a plain picture, since
    // they can move or hide without notice.
    if (!isStale && !this.parts.length) return;
    this.capture(image);
    this.capturedImage = image;
    // Only a plain picture looks the same in the next frame.
    this.needCapture = !(image instanceof Sprite);
  }

  /** As a child of its image it must not draw itself into its own texture. */
  override visit(...list: Parameters<Node['visit']>): void {
    if (!this.isCapturing) super.visit(...list);
  }

  private capture(image: Outlined): void {
    const { renderer } = director;
    const { target } = this;
    if (!(renderer instanceof WebGLRenderer) || !target) return;
    // Parts that are detached or hidden don't count for the shape. For a view around a skeleton
    // only the skeleton is drawn.
    const nodes = [image, ...this.parts.filter((part) => part.parent && part.visible)].map(
      (node: Outlined) => node.spine ?? node,
    );
    const factor = director.getContentScaleFactor();
    const { pixelWidth, pixelHeight } = target.texture;
    this.isCapturing = true;
    try {
      // Maps world positions to this node's own, so the shape lands in the texture just where it
      // stands relative to the outline.
      const toOutline = this.getWorldToNodeTransform();
      renderer.drawInto(target, nodes, pixelWidth / factor, pixelHeight / factor, toOutline);
    } finally {
      // Reset even when drawing throws, or visit would skip the outline from then on.
      this.isCapturing = false;
    }
  }
}

function bucket(length: number): number {
  // The fraction is dropped before rounding up: 300.7 becomes 300 and then 3 * 128 = 384, while
  // 256.4 stays at 256.
  const { SIZE_BUCKET } = OutlineSprite;
  return Math.ceil(Math.floor(length) / SIZE_BUCKET) * SIZE_BUCKET;
}
