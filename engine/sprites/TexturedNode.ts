import { hooks } from '../hooks';
import { BlendFactor, renderState } from '../render/graphics';
import type { BlendFunc } from '../render/RenderCommand';
import type { Texture } from '../render/Texture';
import { changes } from '../scene/changes';
import type { Node } from '../scene/Node';
import { type FrameHandle, type FrameSource, isHandle, type SpriteFrame } from './frames';
import { ShadedNode } from './ShadedNode';

/** What all nodes share that draw a texture: blending, program, and the choice among copies of a picture. */
export abstract class TexturedNode extends ShadedNode {
  /** The frame handle that the node was last given. */
  virtualResource?: FrameHandle;
  protected readonly _blendFunc: BlendFunc = { src: BlendFactor.ONE, dst: BlendFactor.ONE_MINUS_SRC_ALPHA };
  /** The factors that give the asked look with the texture's kind of colours. */
  protected readonly drawnBlend: BlendFunc = { ...this._blendFunc };

  abstract getTexture(): Texture | null;
  protected abstract showFrame(frame: SpriteFrame): void;

  /** A frame that can't be resolved now leaves the picture as it is. */
  setSpriteFrame(source: FrameSource): void {
    this.resolveFrame(source);
  }
  protected resolveFrame(source: FrameSource): SpriteFrame | undefined {
    this.virtualResource = isHandle(source) ? source : { getSpriteFrame: () => source };
    const frame = this.virtualResource.getSpriteFrame(this);
    if (!frame) return undefined;
    this._bundleName = frame.bundleName;
    this.showFrame(frame);
    return frame;
  }
  /** The handle last given; of a plain frame, one that was made for it. */
  getSpriteFrame(): FrameHandle | undefined {
    return this.virtualResource;
  }

  setBlendFunc(src: number | BlendFunc, dst?: number): void {
    const given = typeof src === 'object' ? src : { src, dst };
    this._blendFunc.src = given.src ?? BlendFactor.ONE;
    this._blendFunc.dst = given.dst ?? BlendFactor.ONE_MINUS_SRC_ALPHA;
    const texture = this.getTexture();
    if (texture) this.updateBlendFunc(texture);
    changes.picture = true;
  }
  getBlendFunc(): BlendFunc {
    return { ...this._blendFunc };
  }
  setOpacityModifyRGB(on: boolean): void {
    this._opacityModifyRGB = on;
    changes.picture = true;
  }
  isOpacityModifyRGB(): boolean {
    return this._opacityModifyRGB;
  }

  getTextureBundle(): string | undefined {
    return this.getTexture()?.bundleName;
  }

  /**
   * Keeps runs of sprites on one atlas: a picture that is packed into several bundles is taken from the one that
   * was drawn last, and moves off a bundle that was unloaded. True when the frame was resolved again.
   */
  override visitTextureBundle(): boolean {
    if (!this._bundleName && !this.isLate()) return false;
    let bundle = this.getTextureBundle();
    const resolvesAgain = !this._bundleName || this.shouldResolveAgain(bundle);
    if (resolvesAgain) {
      this.setSpriteFrame(this.virtualResource!);
      bundle = this.getTextureBundle();
    }
    if (bundle) renderState.rendererBundle = bundle;
    return resolvesAgain;
  }

  /** Whether the frame was given before its bundle had loaded, which has come since. */
  private isLate(): boolean {
    const name = this.virtualResource?.bundleName;
    const entry = name && !this.getTexture() ? hooks.findBundle(name) : undefined;
    return !!entry && !entry.injectTo && entry.isLoaded();
  }

  private shouldResolveAgain(bundle: string | undefined): boolean {
    const name = this.virtualResource?.bundleName;
    const entry = name ? hooks.findBundle(name) : undefined;
    if (!name || !entry) return false;
    const injectsInto = (target: string) => name === target || Boolean(entry.injectTo?.includes(target));
    const current = renderState.rendererBundle;
    if (current && current !== bundle && injectsInto(current)) return true;
    if (bundle && !hooks.findBundle(bundle)?.isLoaded()) return true;
    const preferred = this.getPreferredBundles();
    return preferred && !preferred.includes(bundle ?? '') && preferred.some(injectsInto);
  }

  /** Premultiplied textures need colours that are multiplied by opacity, and the source taken as it is. */
  protected updateBlendFunc({ premultiplied }: Texture): void {
    const { _blendFunc: blend, drawnBlend } = this;
    const { ONE, SRC_ALPHA, ONE_MINUS_SRC_ALPHA } = BlendFactor;
    const isUsual = blend.dst === ONE_MINUS_SRC_ALPHA && (blend.src === ONE || blend.src === SRC_ALPHA);
    if (isUsual) blend.src = premultiplied ? ONE : SRC_ALPHA;
    drawnBlend.src = premultiplied && blend.src === SRC_ALPHA ? ONE : blend.src;
    drawnBlend.dst = blend.dst;
    this._opacityModifyRGB = premultiplied;
  }
}

/** Alpha, blue, green, red from the highest byte: in memory the bytes read red, green, blue, alpha. */
export function packColor(node: Node): number {
  const { displayedOpacity: opacity, displayedColor: color } = node;
  const k = node._opacityModifyRGB ? opacity / 255 : 1;
  return (opacity << 24) | ((color.b * k) << 16) | ((color.g * k) << 8) | (color.r * k);
}
