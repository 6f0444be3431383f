import type { ProgramState } from '../render/ProgramState';
import type { BatchRenderer, RenderCommand } from '../render/RenderCommand';
import { SPRITE_PROGRAM, shaderCache } from '../render/ShaderCache';
import type { ShaderProgram } from '../render/ShaderProgram';
import { changes } from '../scene/changes';
import { Node } from '../scene/Node';

/** A node that draws itself, as all sprites do or with a program of its own. */
export abstract class ShadedNode extends Node implements RenderCommand {
  programState: ProgramState | null = null;

  constructor() {
    super();
    this.renderCommand = this;
  }

  abstract uploadData(
    renderer: BatchRenderer,
    floats: Float32Array,
    words: Uint32Array,
    textureIndices: Float32Array,
  ): number;
  abstract rendering(context: CanvasRenderingContext2D, scaleX: number, scaleY: number): void;

  /** Draws the node with a program of its own; null gives it back the sprites' one. */
  setShaderProgram(program: ShaderProgram | null): void {
    const isPlain = !program || program === shaderCache._programs[SPRITE_PROGRAM];
    this.setProgramState(isPlain ? null : program.sharedState);
  }
  /** For uniforms that only this node has. */
  setProgramState(state: ProgramState | null): void {
    this.programState = state;
    changes.picture = true;
  }
}
