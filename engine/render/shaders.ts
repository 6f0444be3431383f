/**
 * What every program's sources may use without declaring it. Vertices arrive in world coordinates:
 * `gl_Position = u_projection * a_position`.
 */
export const VERTEX_PRELUDE = 'precision highp float;\nuniform mat4 u_projection;\n';
/** Texture coordinates need more than medium precision on large atlases, which not every old GPU has. */
export const FRAGMENT_PRELUDE = `#ifdef GL_FRAGMENT_PRECISION_HIGH
precision highp float;
#else
precision mediump float;
#endif
uniform sampler2D u_texture0;
`;

const VERTEX_HEAD = `attribute vec4 a_position;
attribute vec4 a_color;
attribute vec2 a_texCoord;
varying vec4 v_color;
varying vec2 v_texCoord;
`;
const VERTEX_BODY = `  gl_Position = u_projection * a_position;
  v_color = a_color;
  v_texCoord = a_texCoord;
`;
const FRAGMENT_HEAD = 'varying vec4 v_color;\nvarying vec2 v_texCoord;\n';

export const SHADER_SPRITE_POSITION_TEXTURE_COLOR_VERT = `${VERTEX_HEAD}void main() {\n${VERTEX_BODY}}\n`;

export const SHADER_SPRITE_POSITION_MULTITEXTURE_COLOR_VERT = `${VERTEX_HEAD}attribute float a_texId;
varying mediump float v_texId;
void main() {
${VERTEX_BODY}  v_texId = a_texId;
}
`;

export const SHADER_POSITION_TEXTURE_COLOR_FRAG = `${FRAGMENT_HEAD}void main() {
  gl_FragColor = v_color * texture2D(u_texture0, v_texCoord);
}
`;

export const SHADER_POSITION_TEXTURE_COLOR_GRAY_FRAG = `${FRAGMENT_HEAD}void main() {
  vec4 color = v_color * texture2D(u_texture0, v_texCoord);
  float gray = dot(color.rgb, vec3(0.299, 0.587, 0.114));
  gl_FragColor = vec4(vec3(gray), color.a);
}
`;

export const SHADER_POSITION_TEXTURE_VERT = `attribute vec4 a_position;
attribute vec2 a_texCoord;
varying vec2 v_texCoord;
void main() {
  gl_Position = u_projection * a_position;
  v_texCoord = a_texCoord;
}
`;
export const SHADER_POSITION_TEXTURE_FRAG = `varying vec2 v_texCoord;
void main() {
  gl_FragColor = texture2D(u_texture0, v_texCoord);
}
`;

export const SHADER_POSITION_UCOLOR_VERT = `attribute vec4 aVertex;
void main() {
  gl_Position = u_projection * aVertex;
}
`;
export const SHADER_POSITION_UCOLOR_FRAG = `uniform vec4 u_color;
void main() {
  gl_FragColor = u_color;
}
`;

/** Lines and dots with soft edges: the texture coordinates run from -1 to 1 across the shape. */
export const SHADER_POSITION_LENGTH_TEXTURE_COLOR_FRAG = `${FRAGMENT_HEAD}void main() {
  gl_FragColor = v_color * (1.0 - smoothstep(0.9, 1.0, length(v_texCoord)));
}
`;

/** Reads each fragment from exactly one of the bound textures. */
export function spritePositionMultiTextureColorFrag(count: number): string {
  const samplers = Array.from({ length: count - 1 }, (_, i) => `uniform sampler2D u_texture${i + 1};\n`);
  const choices = Array.from({ length: count - 1 }, (_, i) => {
    return `  ${i ? 'else ' : ''}if (v_texId < ${i}.5) texel = texture2D(u_texture${i}, v_texCoord);\n`;
  });
  return `precision lowp float;
${samplers.join('')}varying vec4 v_color;
#ifdef GL_FRAGMENT_PRECISION_HIGH
varying highp vec2 v_texCoord;
#else
varying mediump vec2 v_texCoord;
#endif
varying mediump float v_texId;
void main() {
  vec4 texel;
${choices.join('')}  else texel = texture2D(u_texture${count - 1}, v_texCoord);
  gl_FragColor = v_color * texel;
}
`;
}
