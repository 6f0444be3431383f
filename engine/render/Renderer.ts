import { changes } from '../scene/changes';
import type { Matrix } from '../scene/geometry';
import type { Node } from '../scene/Node';
import type { Scene } from '../scene/Scene';
import { DrawList } from './DrawList';
import { renderState } from './graphics';
import type { RenderTarget } from './RenderTarget';

/** Keeps the list of what is drawn, and draws it when something has changed. */
export abstract class Renderer {
  abstract readonly isWebGL: boolean;
  protected readonly list = new DrawList();
  private readonly captured = new DrawList();
  private listedScene: Scene | null = null;
  private width = 0;
  private height = 0;

  constructor(protected readonly canvas: HTMLCanvasElement) {}

  drawScene(scene: Scene): void {
    const { canvas, list } = this;
    if (canvas.width !== this.width || canvas.height !== this.height) {
      // A canvas that gets another size loses its picture.
      this.width = canvas.width;
      this.height = canvas.height;
      changes.picture = true;
    }
    if (changes.order || scene !== this.listedScene) {
      this.listedScene = scene;
      list.clear();
      renderState.rendererBundle = undefined;
      scene.visit(list);
      // Only now: sprites that took their picture from another atlas during the visit are listed already.
      changes.order = false;
      changes.transforms = true;
      changes.picture = true;
    }
    if (changes.transforms) {
      changes.transforms = false;
      list.expectMoves();
      list.findMoved();
    }
    if (!changes.picture || !this.canDraw()) return;
    changes.picture = false;
    renderState.drawCalls = 0;
    this.draw(list);
  }

  /**
   * Draws nodes into a texture, outside of a frame's own drawing. It shows 0..width and 0..height of a space of
   * the caller's; `toTarget`, under WebGL, takes world coordinates there. The rows end upside down for sprites.
   */
  abstract drawInto(
    target: RenderTarget,
    nodes: readonly Node[],
    width: number,
    height: number,
    toTarget?: Readonly<Matrix>,
    clear?: boolean,
  ): void;
  /** After others have used the context. */
  abstract resetState(): void;
  protected canDraw(): boolean {
    return true;
  }
  protected abstract draw(list: DrawList): void;

  protected listNodes(nodes: readonly Node[]): DrawList {
    const { captured } = this;
    const bundle = renderState.rendererBundle;
    captured.clear();
    for (const node of nodes) {
      node.parent?.freshWorldTransform();
      node.visit(captured);
    }
    renderState.rendererBundle = bundle;
    return captured;
  }
}
