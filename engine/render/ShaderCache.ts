/*
 * Hands out shader programs by key and builds the built-in ones from a table of sources and
 * attribute slots. `getProgram` sends built-in keys to `programForKey`, which stores what
 * `_loadDefaultShader` has set up and linked; other keys are found only after `addProgram`. The
 * number of textures in `renderState` is read when the sprite program is built, so it has to be
 * settled before that key is first asked for.
 */
import { hooks } from '../hooks';
import { graphics, renderState } from './graphics';
import {
  ATTRIBUTE_NAME_TEX_ID,
  ShaderProgram,
  VERTEX_ATTRIB_COLOR,
  VERTEX_ATTRIB_POSITION,
  VERTEX_ATTRIB_TEX_COORDS,
  VERTEX_ATTRIB_TEX_ID,
} from './ShaderProgram';
import * as sources from './shaders';

export const SPRITE_PROGRAM = 'ShaderSpritePositionTextureColor';
export const GRAY_SPRITE_PROGRAM = 'ShaderSpritePositionTextureColorGray';

const SPRITE_VERTEX = sources.SHADER_SPRITE_POSITION_TEXTURE_COLOR_VERT;
const SPRITE_FRAGMENT = sources.SHADER_POSITION_TEXTURE_COLOR_FRAG;
/** What the vertices of sprites carry, with their slots. */
export const SPRITE_ATTRIBUTES = {
  a_position: VERTEX_ATTRIB_POSITION,
  a_color: VERTEX_ATTRIB_COLOR,
  a_texCoord: VERTEX_ATTRIB_TEX_COORDS,
};

/**
 * Slots count, not names: `aVertex` and `a_position` both take the position slot.
 */
const BUILT_IN: Record<string, [vertex: string, fragment: string, attributes: Record<string, number>]> = {
  ShaderPositionTextureColor: [SPRITE_VERTEX, SPRITE_FRAGMENT, SPRITE_ATTRIBUTES],
  [SPRITE_PROGRAM]: [SPRITE_VERTEX, SPRITE_FRAGMENT, SPRITE_ATTRIBUTES],
  [GRAY_SPRITE_PROGRAM]: [SPRITE_VERTEX, sources.SHADER_POSITION_TEXTURE_COLOR_GRAY_FRAG, SPRITE_ATTRIBUTES],
  ShaderPositionTexture: [
    sources.SHADER_POSITION_TEXTURE_VERT,
    sources.SHADER_POSITION_TEXTURE_FRAG,
    { a_position: VERTEX_ATTRIB_POSITION, a_texCoord: VERTEX_ATTRIB_TEX_COORDS },
  ],
  ShaderPositionUColor: [
    sources.SHADER_POSITION_UCOLOR_VERT,
    sources.SHADER_POSITION_UCOLOR_FRAG,
    { aVertex: VERTEX_ATTRIB_POSITION },
  ],
  ShaderPositionLengthTextureColor: [
    SPRITE_VERTEX,
    sources.SHADER_POSITION_LENGTH_TEXTURE_COLOR_FRAG,
    SPRITE_ATTRIBUTES,
  ],
};

/** Programs by key. The built-in ones are built when first asked for, so nobody waits for one that nobody uses. */
export class ShaderCache {
  readonly _programs: Record<string, ShaderProgram> = {};

  getProgram(key: string): ShaderProgram | undefined {
    return BUILT_IN[key] ? this.programForKey(key) : this._programs[key];
  }
  /** A program that fails stays under its key, so as not to fail again every frame. */
  programForKey(key: string): ShaderProgram {
    const known = this._programs[key];
    // After a failed link the program has no GPU object, so its `apply` returns false and batches
    // with it are skipped, until a new graphics generation makes it link again.
    if (known) return known;
    const program = new ShaderProgram();
    this._loadDefaultShader(program, key);
    this._programs[key] = program;
    return program;
  }
  /**
   * Replaces what is stored under the key, even for a built-in one, since `programForKey` looks
   * here first.
   */
  addProgram(program: ShaderProgram, key: string): void {
    this._programs[key] = program;
  }

  _loadDefaultShader(program: ShaderProgram, key: string): boolean {
    const builtIn = BUILT_IN[key];
    if (!builtIn) {
      console.error(`Error shader type: ${key}`);
      return false;
    }
    const { textureCount } = renderState;
    // With a count of 8, samplers `u_texture0` to `u_texture7` read units 0 to 7 and a batch takes
    // up to 8 textures before it must be drawn. Each vertex then needs its texture's index, hence
    // the extra attribute. The other built-in programs stay at one texture a batch.
    if (key === SPRITE_PROGRAM && textureCount > 1) {
      program.setTextureCount(textureCount);
      program.setSources(
        sources.SHADER_SPRITE_POSITION_MULTITEXTURE_COLOR_VERT,
        sources.spritePositionMultiTextureColorFrag(textureCount),
      );
      program.addAttribute(ATTRIBUTE_NAME_TEX_ID, VERTEX_ATTRIB_TEX_ID);
    } else program.setSources(builtIn[0], builtIn[1]);
    // Must come before `link`, which is where the names are bound to their slots.
    for (const [name, slot] of Object.entries(builtIn[2])) program.addAttribute(name, slot);
    if (program.link()) return true;
    const { gl } = graphics;
    // Without a working context a failed link says nothing about the shader, so it isn't reported.
    if (gl && !gl.isContextLost()) {
      const message = `_loadDefaultShader: failed to link ${key} - ${program.getProgramLog()}`;
      hooks.reportError(new Error(message));
    }
    return false;
  }
}

export const shaderCache = new ShaderCache();
