export * from './actions';
export { type Hooks, hooks, throwLater as throw } from './hooks';
export * from './loader';
export { Pool, pool } from './pool';
export { checkGLErrorDebug } from './render/checkGLErrorDebug';
export { openWebGL } from './render/createRenderer';
export type { DrawList } from './render/DrawList';
export { BlendFactor, glDeleteTexture, glDeleteTextureN, renderState } from './render/graphics';
export { ProgramState } from './render/ProgramState';
export {
  BATCH_VERTEX_COUNT,
  type BatchRenderer,
  type BlendFunc,
  type RenderCommand,
  VERTEX_WORDS,
  VertexType,
} from './render/RenderCommand';
export type { Renderer } from './render/Renderer';
export { RenderTarget } from './render/RenderTarget';
export {
  GRAY_SPRITE_PROGRAM,
  type ShaderCache,
  SPRITE_ATTRIBUTES,
  SPRITE_PROGRAM,
  shaderCache,
} from './render/ShaderCache';
export { ATTRIBUTE_NAME_TEX_ID, ShaderProgram, VERTEX_ATTRIB_TEX_ID } from './render/ShaderProgram';
export { Texture } from './render/Texture';
export { type TextureCache, textureCache } from './render/TextureCache';
export { WebGLRenderer } from './render/WebGLRenderer';
export { prepareGraphics, type RunConfig, run } from './run';
export type {
  AlignmentOptions,
  AlignmentRule,
  AxisPlace,
  AxisRule,
  PerMode,
  PlaceRule,
} from './scene/alignment';
export { ClippingNode } from './scene/ClippingNode';
export { requestDraw } from './scene/changes';
export { type Director, director } from './scene/Director';
export * from './scene/geometry';
export { Node } from './scene/Node';
export { Scene } from './scene/Scene';
export { Scheduler, type Updatable } from './scene/Scheduler';
export { type View, view } from './scene/View';
export * from './skeleton';
export { setCanvasBlending, setCanvasTransform } from './sprites/canvasPictures';
export { DrawNode } from './sprites/DrawNode';
export { originalSizeOf, spriteFrameCache, wholeTexture } from './sprites/frames';
export { NineSliceSprite } from './sprites/NineSliceSprite';
export { ParticleSystem, PositionType } from './sprites/ParticleSystem';
export { RenderTexture } from './sprites/RenderTexture';
export { type FrameHandle, Sprite, type SpriteFrame } from './sprites/Sprite';
export { packColor, TexturedNode } from './sprites/TexturedNode';
export * from './text';
