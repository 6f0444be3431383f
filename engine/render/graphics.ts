import { changes } from '../scene/changes';

export type GL = WebGLRenderingContext | WebGL2RenderingContext;

/** The units that the state cache tracks; GPUs may have fewer or more. */
export const MAX_ACTIVE_TEXTURES = 16;

/**
 * The page's graphics context. `generation` grows whenever the browser gives the context back after a loss:
 * textures, programs and framebuffers of an older generation are gone and are made anew when next used.
 */
export const graphics = {
  gl: null as GL | null,
  generation: 0,
  boundTextures: new Array<WebGLTexture | null>(MAX_ACTIVE_TEXTURES).fill(null),
  activeUnit: -1,
};

export const BlendFactor = {
  ZERO: 0,
  ONE: 1,
  SRC_COLOR: 0x0300,
  ONE_MINUS_SRC_COLOR: 0x0301,
  SRC_ALPHA: 0x0302,
  ONE_MINUS_SRC_ALPHA: 0x0303,
  DST_ALPHA: 0x0304,
  ONE_MINUS_DST_ALPHA: 0x0305,
  DST_COLOR: 0x0306,
  ONE_MINUS_DST_COLOR: 0x0307,
} as const;

/** The renderer's settings, and what it and the bundles tell each other while the scene is visited. */
export const renderState = {
  type: 'webgl' as 'webgl' | 'canvas',
  /** What the driver calls the GPU; empty without WebGL. */
  gpuName: '',
  /** Shows wherever nothing is drawn. */
  clearColor: { r: 0, g: 0, b: 0 },
  /** The bundle of the picture visited last: its neighbours take theirs from the same atlas where they can. */
  rendererBundle: undefined as string | undefined,
  /** Depth between two nodes that are drawn one after the other. */
  assignedZStep: 0.00001,
  /** Keeps the edges of frames free of their neighbours on the atlas, at the price of half a texel. */
  fixTexelArtifacts: false,
  /** Draw calls of the last frame that was drawn: batches, or without WebGL the pictures and shapes one by one. */
  drawCalls: 0,
  /** Textures that one batch of sprites may hold. Every fragment is compared with up to so many numbers. */
  textureCount: 8,
  /** The canvas's blend mode "multiply", which only Internet Explorer before version 11 lacks. */
  isMultiplyAllowed: !/MSIE (\d|10)\b/.test(globalThis.navigator?.userAgent ?? ''),
  /** Has the list of render commands built anew before the next frame. */
  setChildrenOrderDirty(): void {
    changes.order = true;
  },
  get childrenOrderDirty(): boolean {
    return changes.order;
  },
};

export function activateUnit(gl: GL, unit: number): void {
  if (graphics.activeUnit === unit) return;
  gl.activeTexture(gl.TEXTURE0 + unit);
  graphics.activeUnit = unit;
}

export function bindTexture(gl: GL, unit: number, texture: WebGLTexture | null): void {
  if (graphics.boundTextures[unit] === texture) return;
  activateUnit(gl, unit);
  gl.bindTexture(gl.TEXTURE_2D, texture);
  graphics.boundTextures[unit] = texture;
}

export function forgetBindings(): void {
  graphics.boundTextures.fill(null);
  graphics.activeUnit = -1;
}

/** A later bind on any unit must not be skipped because a deleted texture still seems to be there. */
export function glDeleteTexture(texture: WebGLTexture): void {
  for (let unit = 0; unit < MAX_ACTIVE_TEXTURES; unit++) {
    if (graphics.boundTextures[unit] === texture) graphics.boundTextures[unit] = null;
  }
  graphics.gl?.deleteTexture(texture);
}

export function glDeleteTextureN(unit: number, texture: WebGLTexture): void {
  if (graphics.boundTextures[unit] === texture) graphics.boundTextures[unit] = null;
  graphics.gl?.deleteTexture(texture);
}
