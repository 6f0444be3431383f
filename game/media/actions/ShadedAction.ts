import { ActionInterval, type Node, ProgramState, requestDraw, type ShaderProgram } from '#engine';
import type { Shaded } from '../../ui/shaders/shaderEffects';

/**
 * Draws its node with another program while it runs. The node remembers its own program, so that of two such actions
 * the first that ends puts it back, whichever has started first.
 */
export abstract class ShadedAction extends ActionInterval {
  /** The program in use, with the uniforms of this node alone. */
  _shader: ProgramState | null = null;
  private shaded: Shaded | null = null;

  /** Nothing where there are no programs: the action then only takes its time. */
  protected abstract findProgram(): ShaderProgram | undefined;

  override startWithTarget(target: Node): void {
    super.startWithTarget(target);
    const program = this.findProgram();
    const drawn = ((target as Shaded).spine ?? target) as Shaded;
    if (!program || !drawn.renderCommand) return;
    this.shaded = drawn;
    const isReplaced = drawn.normalShader !== undefined && drawn.programState !== drawn.normalShader;
    if (!isReplaced) drawn.normalShader = drawn.programState ?? null;
    if (!isReplaced || drawn.programState?.program !== program) {
      drawn.programState = new ProgramState(program);
    }
    this._shader = drawn.programState;
  }

  private restore(): void {
    const { shaded } = this;
    this._shader = null;
    this.shaded = null;
    if (!shaded || shaded.normalShader === undefined) return;
    shaded.programState = shaded.normalShader;
    shaded.normalShader = undefined;
    requestDraw();
  }

  override stop(): void {
    this.restore();
    super.stop();
  }

  /** An action that is removed is not stopped before. */
  override finalize(fastForward?: boolean): void {
    this.restore();
    super.finalize(fastForward);
  }
}
