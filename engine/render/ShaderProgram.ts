import { changes } from '../scene/changes';
import { checkGLErrorDebug } from './checkGLErrorDebug';
import { type GL, graphics } from './graphics';
import { ProgramState } from './ProgramState';
import type { Projection } from './Projection';
import { FRAGMENT_PRELUDE, VERTEX_PRELUDE } from './shaders';

export const VERTEX_ATTRIB_POSITION = 0;
export const VERTEX_ATTRIB_COLOR = 1;
export const VERTEX_ATTRIB_TEX_COORDS = 2;
export const VERTEX_ATTRIB_TEX_ID = 3;
export const ATTRIBUTE_NAME_TEX_ID = 'a_texId';

export type UniformValue = number | readonly number[] | Float32Array;

interface Uniform {
  name: string;
  location: WebGLUniformLocation;
  type: number;
  sent: UniformValue | undefined;
}

/**
 * A program of the GPU. It remembers its sources and uniform values, so that both can be set at any
 * time, whichever program is in use, and survive the loss of the graphics context.
 */
export class ShaderProgram {
  /** Textures that one batch may hold under this program. */
  textureCount = 1;
  private readonly attributes: [name: string, slot: number][] = [];
  private readonly values = new Map<string, UniformValue>();
  private readonly uniforms: Uniform[] = [];
  private program: WebGLProgram | null = null;
  private generation = -1;
  private projectionVersion = -1;
  private log = '';

  /** The state of all that draw with this program and without uniforms of their own. */
  readonly sharedState: ProgramState = new ProgramState(this);

  constructor(
    private vertexSource = '',
    private fragmentSource = '',
  ) {}

  setSources(vertexSource: string, fragmentSource: string): void {
    this.vertexSource = vertexSource;
    this.fragmentSource = fragmentSource;
  }

  addAttribute(name: string, slot: number): void {
    this.attributes.push([name, slot]);
  }

  /** Makes sampler i read texture unit i. */
  setTextureCount(count: number): void {
    this.textureCount = count;
    for (let unit = 0; unit < count; unit++) this.values.set(`u_texture${unit}`, unit);
  }

  /** Compiles and links; `getProgramLog` tells why it failed. */
  link(): boolean {
    const { gl } = graphics;
    if (!gl) return false;
    this.generation = graphics.generation;
    this.projectionVersion = -1;
    this.uniforms.length = 0;
    const program = gl.createProgram();
    this.program = program;
    checkGLErrorDebug(program, 'afterCreateProgramObj');
    if (!program) return false;
    const vertex = this.compile(gl, gl.VERTEX_SHADER, VERTEX_PRELUDE + this.vertexSource);
    const fragment = this.compile(gl, gl.FRAGMENT_SHADER, FRAGMENT_PRELUDE + this.fragmentSource);
    if (vertex) gl.attachShader(program, vertex);
    if (fragment) gl.attachShader(program, fragment);
    for (const [name, slot] of this.attributes) gl.bindAttribLocation(program, slot, name);
    gl.linkProgram(program);
    if (!gl.getProgramParameter(program, gl.LINK_STATUS)) {
      // Asked for only now: each answer makes the page wait until the GPU has done all its work.
      for (const shader of [vertex, fragment]) if (shader) this.log += gl.getShaderInfoLog(shader) ?? '';
      this.log += gl.getProgramInfoLog(program) ?? '';
      this.program = null;
      return false;
    }
    checkGLErrorDebug(program, 'afterLink');
    this.updateUniforms();
    return true;
  }
  getProgramLog(): string {
    return this.log;
  }

  /** Reads which uniforms the program has. */
  updateUniforms(): void {
    const { gl } = graphics;
    if (!gl || !this.program) return;
    const count = gl.getProgramParameter(this.program, gl.ACTIVE_UNIFORMS) as number;
    for (let i = 0; i < count; i++) {
      const info = gl.getActiveUniform(this.program, i);
      const location = info && gl.getUniformLocation(this.program, info.name);
      if (location) this.uniforms.push({ name: info.name, location, type: info.type, sent: undefined });
    }
  }

  /** For all that is drawn with this program; what a `ProgramState` sets for itself goes before it. */
  setUniform(name: string, value: UniformValue): void {
    this.values.set(name, value);
    changes.picture = true;
  }

  /** Makes the program current with its uniforms and those of the state. False: it can't be used. */
  apply(gl: GL, projection: Projection, own: ReadonlyMap<string, UniformValue>): boolean {
    if (this.generation !== graphics.generation && !this.link()) return false;
    if (!this.program) return false;
    gl.useProgram(this.program);
    if (this.projectionVersion !== projection.version) {
      this.projectionVersion = projection.version;
      this.values.set('u_projection', projection.matrix);
    }
    for (let i = 0; i < this.uniforms.length; i++) {
      const uniform = this.uniforms[i]!;
      const value = own.get(uniform.name) ?? this.values.get(uniform.name);
      if (value !== undefined && !isSame(uniform.sent, value)) send(gl, uniform, value);
    }
    return true;
  }

  private compile(gl: GL, type: number, source: string): WebGLShader | null {
    const shader = gl.createShader(type);
    if (!shader) return null;
    gl.shaderSource(shader, source);
    gl.compileShader(shader);
    return shader;
  }
}

function isSame(sent: UniformValue | undefined, value: UniformValue): boolean {
  if (typeof value === 'number') return sent === value;
  if (typeof sent !== 'object' || sent.length !== value.length) return false;
  for (let i = 0; i < value.length; i++) if (sent[i] !== value[i]) return false;
  return true;
}

function send(gl: GL, uniform: Uniform, value: UniformValue): void {
  const { location, type } = uniform;
  // A copy, since callers may write new numbers into their array.
  uniform.sent = typeof value === 'number' ? value : Array.from(value);
  if (typeof value === 'number') {
    if (type === gl.FLOAT) gl.uniform1f(location, value);
    else gl.uniform1i(location, value);
  } else if (type === gl.FLOAT_VEC2) gl.uniform2fv(location, value);
  else if (type === gl.FLOAT_VEC3) gl.uniform3fv(location, value);
  else if (type === gl.FLOAT_VEC4) gl.uniform4fv(location, value);
  else if (type === gl.FLOAT_MAT4) gl.uniformMatrix4fv(location, false, value);
}
