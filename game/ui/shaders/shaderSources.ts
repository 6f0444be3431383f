/** Texels come premultiplied, vertices in world coordinates; the engine's prelude declares the rest. */
const VERTEX = (declare = '', compute = '') => `attribute vec4 a_position;
attribute vec4 a_color;
attribute vec2 a_texCoord;
varying vec4 v_color;
varying vec2 v_texCoord;
${declare}
void main() {
  gl_Position = u_projection * a_position;
  v_color = a_color;
  v_texCoord = a_texCoord;
  ${compute}
}`;

/**
 * Opens each fragment source here. Names and types have to match the varyings that VERTEX
 * declares, or the program will not link.
 */
const FRAGMENT = 'varying vec4 v_color;\nvarying vec2 v_texCoord;\n';

/**
 * Without arguments the template just projects the vertex and passes colour and texture place on.
 */
export const VERTEX_SRC = VERTEX();

/**
 * Keeps a fifth of the colour and darkens as well, since the three channels are weighted by 0.25
 * each: opaque white becomes 0.2 + 0.8 * 0.75 = 0.8, pure red becomes (0.4, 0.2, 0.2). Both terms
 * scale with the premultiplied colour, so clear texels stay clear.
 */
export const GRAYSCALE_SRC = `${FRAGMENT}
void main() {
  vec4 texel = texture2D(u_texture0, v_texCoord);
  float gray = 0.25 * (texel.r + texel.g + texel.b);
  gl_FragColor = v_color * vec4(0.2 * texel.rgb + 0.8 * gray, texel.a);
}`;

/** One flat colour wherever the picture is solid. */
export const OUTLINE_SRC = `${FRAGMENT}
void main() {
  // Half a colour step less, since 0.8 has no exact form.
  bool solid = texture2D(u_texture0, v_texCoord).a > 0.798;
  gl_FragColor = solid ? vec4(1.0, 0.96, 0.0, 1.0) : vec4(0.0);
}`;

/** Sixteen looks around each point find the edge, nine closer ones keep thin parts filled. */
export const OUTLINE_SPRITE_SRC = `${FRAGMENT}
uniform vec2 u_step;
uniform vec4 u_color;

float alphaAt(float x, float y) {
  return texture2D(u_texture0, v_texCoord + u_step * vec2(x, y)).a;
}

float four(float x, float y) {
  return smoothstep(0.5, 0.8, alphaAt(x, y)) + smoothstep(0.5, 0.8, alphaAt(-x, y))
    + smoothstep(0.5, 0.8, alphaAt(x, -y)) + smoothstep(0.5, 0.8, alphaAt(-x, -y));
}

float largest(float x, float y) {
  return max(max(alphaAt(x, y), alphaAt(-x, y)), max(alphaAt(x, -y), alphaAt(-x, -y)));
}

void main() {
  float fill = max(alphaAt(0.0, 0.0), max(largest(0.462, 0.191), largest(0.191, 0.462)));
  float edge = four(0.924, 0.383) + four(0.707, 0.707) + four(0.383, 0.924)
    + 0.5 * (four(1.0, 0.0) + four(0.0, 1.0));
  float coverage = max(smoothstep(0.5, 0.8, fill), smoothstep(0.0, 0.35, edge / 16.0));
  gl_FragColor = v_color * vec4(u_color.rgb, 1.0) * (u_color.a * coverage);
}`;

/**
 * Brightens in proportion to the texel, so black and clear parts do not flash. With flickColor
 * 0.35 and sineTime 1, a channel of 0.4 rises to 0.54; at sineTime 0 the picture is unchanged.
 */
export const FLICKER_FRAGM = `${FRAGMENT}
uniform float sineTime;
uniform vec3 flickColor;

void main() {
  vec4 texel = texture2D(u_texture0, v_texCoord);
  vec3 bright = clamp(texel.rgb + texel.rgb * flickColor * sineTime, 0.0, 1.0);
  gl_FragColor = v_color * vec4(bright, texel.a);
}`;

/** Rings of eight looks, each farther out and weaker. The skip function leaves a part of the picture sharp. */
export const BLUR_TEMPLATE = `${FRAGMENT}
// Enough for colours; places on the picture, declared above, need more.
precision mediump float;
uniform float u_blurOffset;
uniform float u_blurStrength;
uniform float u_extent;
uniform float u_dim;

const int RINGS = 4;

bool skip(float y) {
  %{skipFunction}
}

vec4 dimmed(vec4 color) {
  return vec4(mix(color.rgb, vec3(0.0), u_dim), color.a);
}

void main() {
  vec4 sum = texture2D(u_texture0, v_texCoord);
  float radius = u_blurStrength * float(RINGS);
  if (skip(v_texCoord.y) || radius <= 0.5) {
    gl_FragColor = dimmed(sum);
    return;
  }
  float total = 1.0;
  for (int i = 1; i <= RINGS; i++) {
    float ring = float(i);
    if (ring > radius) break;
    float weight = 1.0 - ring / radius;
    weight = weight * weight * (3.0 - 2.0 * weight);
    float far = ring * u_blurOffset;
    float near = far * 0.70710678;
    sum += weight * (texture2D(u_texture0, v_texCoord + vec2(far, 0.0))
      + texture2D(u_texture0, v_texCoord - vec2(far, 0.0))
      + texture2D(u_texture0, v_texCoord + vec2(0.0, far))
      + texture2D(u_texture0, v_texCoord - vec2(0.0, far))
      + texture2D(u_texture0, v_texCoord + vec2(near, near))
      + texture2D(u_texture0, v_texCoord - vec2(near, near))
      + texture2D(u_texture0, v_texCoord + vec2(near, -near))
      + texture2D(u_texture0, v_texCoord + vec2(-near, near)));
    total += 8.0 * weight;
  }
  gl_FragColor = dimmed(sum / total);
}`;

/**
 * The skip texts become the body of skip() in BLUR_TEMPLATE, so each must be a full statement that
 * returns a bool. This one leaves nothing out, and a fade changes u_blurStrength instead. The
 * first ring gains weight only once the radius, four times the strength, passes 1: up to a
 * strength of 0.25 the picture still looks sharp.
 */
export const BLUR_FADE_SKIP = 'return false;';
/**
 * The blur grows from y 0 of the texture: an extent of 0.25 blurs up to 0.25 and leaves the rest
 * sharp, and 1 blurs everything.
 */
export const BLUR_CURTAIN_SKIP = 'return y > u_extent;';
/**
 * The same from the other end: an extent of 0.25 blurs from 0.75 upwards.
 */
export const BLUR_CURTAIN_REVERSE_SKIP = 'return y < 1.0 - u_extent;';

/**
 * Takes the position before projection, so the fragment shader can measure the band in the same
 * units as u_center and u_width.
 */
export const GLARE_VERTEX_SRC = VERTEX('varying vec2 v_position;', 'v_position = a_position.xy;');

/**
 * The band is a slanted line through u_center, measured along x: full on the line, half at u_width
 * / 2, gone at u_width. A slope of 0.5 shifts it by 5 for every 10 in y. u_width must be above 0,
 * as smoothstep is undefined for equal edges. The glare colour is multiplied by the texel's alpha
 * to match the premultiplied texel, which keeps clear parts clear.
 */
export const GLARE_FRAGM = `${FRAGMENT}
varying vec2 v_position;
uniform vec2 u_center;
uniform float u_width;
uniform float u_slope;
uniform vec4 u_color;

void main() {
  vec4 texel = texture2D(u_texture0, v_texCoord);
  vec2 way = v_position - u_center;
  float band = 1.0 - smoothstep(0.0, u_width, abs(way.x - way.y * u_slope));
  gl_FragColor = v_color * vec4(mix(texel.rgb, u_color.rgb * texel.a, u_color.a * band), texel.a);
}`;
