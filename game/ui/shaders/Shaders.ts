import { hooks, renderState, ShaderProgram, SPRITE_ATTRIBUTES, shaderCache } from '#engine';
import * as sources from './shaderSources';

const GRAYSCALE_SPRITE_KEY = 'grayscaleSprite';
const OUTLINE_KEY = 'outline';
const OUTLINE_SPRITE_KEY = 'outlineSprite';
const FLICKER_SHADER_KEY = 'flicker';
const BLUR_FADE_KEY = 'blur_fade';
const BLUR_CURTAIN_KEY = 'blur_curtain';
const BLUR_CURTAIN_REVERSE_KEY = 'blur_curtain_reverse';
const GLARE_KEY = 'glare';

/** Sources that wait for the first who wants the look: each build makes the page wait for the GPU. */
const recipes = new Map<string, [vertexSource: string, fragmentSource: string]>();

/**
 * Special looks of single nodes, as programs of the GPU. One that a GPU refuses is missing, and who asks for
 * it does without.
 */
export const Shaders = {
  GRAYSCALE_SPRITE_KEY,
  OUTLINE_KEY,
  OUTLINE_SPRITE_KEY,
  FLICKER_SHADER_KEY,
  BLUR_FADE_KEY,
  BLUR_CURTAIN_KEY,
  BLUR_CURTAIN_REVERSE_KEY,
  GLARE_KEY,
  ...sources,
  BLUR_FADE_FRAGM: '',
  BLUR_CURTAIN_FRAGM: '',
  BLUR_CURTAIN_REVERSE_FRAGM: '',
  initializing: false,

  initialize(): void {
    if (renderState.type !== 'webgl') return;
    const { VERTEX_SRC } = sources;
    recipes.set(GRAYSCALE_SPRITE_KEY, [VERTEX_SRC, sources.GRAYSCALE_SRC]);
    recipes.set(OUTLINE_KEY, [VERTEX_SRC, sources.OUTLINE_SRC]);
    recipes.set(OUTLINE_SPRITE_KEY, [VERTEX_SRC, sources.OUTLINE_SPRITE_SRC]);
    recipes.set(FLICKER_SHADER_KEY, [VERTEX_SRC, sources.FLICKER_FRAGM]);
    const blur = (skip: string) => sources.BLUR_TEMPLATE.replace('%{skipFunction}', skip);
    Shaders.BLUR_FADE_FRAGM = blur(sources.BLUR_FADE_SKIP);
    Shaders.BLUR_CURTAIN_FRAGM = blur(sources.BLUR_CURTAIN_SKIP);
    Shaders.BLUR_CURTAIN_REVERSE_FRAGM = blur(sources.BLUR_CURTAIN_REVERSE_SKIP);
    recipes.set(BLUR_FADE_KEY, [VERTEX_SRC, Shaders.BLUR_FADE_FRAGM]);
    recipes.set(BLUR_CURTAIN_KEY, [VERTEX_SRC, Shaders.BLUR_CURTAIN_FRAGM]);
    recipes.set(BLUR_CURTAIN_REVERSE_KEY, [VERTEX_SRC, Shaders.BLUR_CURTAIN_REVERSE_FRAGM]);
  },

  addProgram(key: string, vertexSource: string, fragmentSource: string): void {
    try {
      const program = new ShaderProgram(vertexSource, fragmentSource);
      for (const [name, slot] of Object.entries(SPRITE_ATTRIBUTES)) program.addAttribute(name, slot);
      if (program.link()) shaderCache.addProgram(program, key);
      else console.log(`shader ${key} failed to link`, program.getProgramLog());
    } catch (error) {
      console.log(error);
    }
  },

  getProgram(key: string): ShaderProgram | undefined {
    const recipe = recipes.get(key);
    recipes.delete(key);
    if (recipe) buildQuietly(key, recipe);
    return shaderCache?.getProgram(key);
  },

  /** Wanted already while the game is loading. */
  getGlareProgram(): ShaderProgram | undefined {
    if (renderState.type !== 'webgl') return undefined;
    if (!Shaders.getProgram(GLARE_KEY)) {
      Shaders.addProgram(GLARE_KEY, sources.GLARE_VERTEX_SRC, sources.GLARE_FRAGM);
    }
    return Shaders.getProgram(GLARE_KEY);
  },
};

/** Old GPUs refuse some of the programs; nobody needs a report of that. */
function buildQuietly(key: string, [vertexSource, fragmentSource]: [string, string]): void {
  const { graphicsError } = hooks;
  hooks.graphicsError = (message) => console.log(message);
  Shaders.initializing = true;
  Shaders.addProgram(key, vertexSource, fragmentSource);
  Shaders.initializing = false;
  hooks.graphicsError = graphicsError;
}
