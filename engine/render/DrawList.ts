import { hooks } from '../hooks';
import { changes } from '../scene/changes';
import type { Node } from '../scene/Node';
import { renderState } from './graphics';
import type { RenderCommand } from './RenderCommand';

const NOTHING: RenderCommand = { programState: null, uploadData: () => 0, rendering() {} };

/**
 * What a visit of the tree leaves behind: the visible nodes, parents before children, and the commands in
 * drawing order. As long as the tree stays as it is, frames are drawn from these lists alone.
 */
export class DrawList {
  readonly nodes: Node[] = [];
  readonly commands: RenderCommand[] = [];
  /** For each command, how many nodes were listed before it. */
  private readonly nodesBefore: number[] = [];
  /** So many nodes from the first on have their transforms up to date. */
  private updated = 0;
  /** Takes nodes that are lifted above all others, to be visited last; without it they are drawn in place. */
  lifted: { addGlobalNode(node: Node): void } | null = null;
  private depth = 0;

  /** Keeps the arrays and their room. */
  clear(): void {
    this.nodes.length = 0;
    this.commands.length = 0;
    this.nodesBefore.length = 0;
    this.updated = 0;
    this.lifted = null;
    this.depth = 0;
  }

  addNode(node: Node): void {
    this.nodes.push(node);
  }

  addDrawable(node: Node, command: RenderCommand): void {
    this.depth += renderState.assignedZStep;
    node.vertexZ = this.depth;
    node.visitTextureBundle();
    this.addCommand(command);
  }

  addCommand(command: RenderCommand): void {
    this.commands.push(command);
    this.nodesBefore.push(this.nodes.length);
  }

  /** Some node has moved: which ones is found out again from the first on. */
  expectMoves(): void {
    this.updated = 0;
  }

  /** Looks for a moved node that is shown, which asks for a new picture, and leaves those after it to `prepare`. */
  findMoved(): void {
    const { nodes } = this;
    while (this.updated < nodes.length && !changes.picture) nodes[this.updated++]!.updateWorldTransform();
  }

  /**
   * The command, with all transforms that it draws from up to date. Doing both in one pass reads each node's
   * numbers once: with thousands of moving nodes, that is what a frame's time goes to.
   */
  prepare(index: number): RenderCommand {
    const { nodes } = this;
    const end = this.nodesBefore[index]!;
    while (this.updated < end) nodes[this.updated++]!.updateWorldTransform();
    return this.commands[index]!;
  }

  /** Leaves out a command that fails, and reports it once, until the list is made anew: the others are still drawn. */
  drop(index: number, error: unknown): void {
    this.commands[index] = NOTHING;
    hooks.reportError(error);
  }
}
