import { changes } from '../scene/changes';
import type { ShaderProgram, UniformValue } from './ShaderProgram';

/** A program with uniform values of its own. Nodes share a batch only when they share the state. */
export class ProgramState {
  readonly uniforms = new Map<string, UniformValue>();

  constructor(readonly program: ShaderProgram) {}

  setUniform(name: string, value: UniformValue): void {
    this.uniforms.set(name, value);
    changes.picture = true;
  }
}
