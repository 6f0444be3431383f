/*
 * Limits the drawing of a subtree to a box by putting one command before and one after the
 * subtree's own in the draw list. Both refer to the node and work out the box when they run, not
 * when they are listed. The batch renderer gets a scissor rectangle in world coordinates, the 2D
 * canvas a clip path under the node's transform.
 */
import type { DrawList } from '../render/DrawList';
import type { BatchRenderer, RenderCommand } from '../render/RenderCommand';
import { setCanvasTransform } from '../sprites/canvasPictures';
import { changes } from './changes';
import type { Rect } from './geometry';
import { Node } from './Node';

/** Shows what is below it only inside its own box, which must be upright. */
export class ClippingNode extends Node {
  private _clippingEnabled = false;
  private readonly _clippingRect: Rect = { x: 0, y: 0, width: 0, height: 0 };
  private readonly startCommand = new StartClipping(this);
  private readonly endCommand = new EndClipping(this);

  isClippingEnabled(): boolean {
    return this._clippingEnabled;
  }
  setClippingEnabled(on: boolean): void {
    if (this._clippingEnabled === on) return;
    this._clippingEnabled = on;
    // `visit` reads the flag while it fills the list, so a change has to be announced.
    changes.order = true;
  }

  _getClippingParent(): ClippingNode | null {
    for (let node = this.parent; node; node = node.parent) {
      if (node instanceof ClippingNode && node._clippingEnabled) return node;
    }
    return null;
  }

  /** In world coordinates, cut down to that of the enclosing clips. The record is the node's own. */
  _getClippingRect(): Readonly<Rect> {
    const rect = this._clippingRect;
    const m = this.freshWorldTransform();
    const { width, height } = this.getContentSize();
    rect.x = m.tx;
    rect.y = m.ty;
    rect.width = width * m.a;
    rect.height = height * m.d;
    const outer = this._getClippingParent()?._getClippingRect();
    if (!outer) return rect;
    const right = Math.min(rect.x + rect.width, outer.x + outer.width);
    const top = Math.min(rect.y + rect.height, outer.y + outer.height);
    rect.x = Math.max(rect.x, outer.x);
    rect.y = Math.max(rect.y, outer.y);
    // Boxes that don't meet give a side of 0, not a negative one. A box from 70 to 170 inside one
    // from 20 to 120 gives x = 70 and a width of 120 - 70 = 50.
    rect.width = Math.max(0, right - rect.x);
    rect.height = Math.max(0, top - rect.y);
    return rect;
  }

  override visit(list: DrawList): void {
    // One test decides both ends, which keeps the canvas's saves and restores in balance.
    const clips = this._clippingEnabled && this.visible && !(this._globalZOrder && list.lifted);
    if (clips) list.addCommand(this.startCommand);
    super.visit(list);
    if (clips) list.addCommand(this.endCommand);
  }
}

class StartClipping implements RenderCommand {
  programState = null;

  constructor(private readonly node: ClippingNode) {}

  uploadData(renderer: BatchRenderer): number {
    // What is already batched has to be drawn before the scissor changes, or the new box would cut
    // it too.
    renderer._batchRendering();
    renderer.setScissor(this.node._getClippingRect());
    return 0;
  }

  rendering(context: CanvasRenderingContext2D, scaleX: number, scaleY: number): void {
    const { width, height } = this.node.getContentSize();
    // Twice: the inner state takes the transform back, the outer one is restored at the end of the clip.
    context.save();
    context.save();
    setCanvasTransform(context, this.node.freshWorldTransform(), scaleX, scaleY);
    context.beginPath();
    // Canvas y points down, so a box that rises from the node's origin starts at -height. The path
    // outlives the restore below, which takes back only the transform.
    context.rect(0, -height, width, height);
    context.restore();
    context.clip();
  }
}

class EndClipping implements RenderCommand {
  programState = null;

  constructor(private readonly node: ClippingNode) {}

  uploadData(renderer: BatchRenderer): number {
    renderer._batchRendering();
    // Back to the nearest enclosing clip, or to none.
    renderer.setScissor(this.node._getClippingParent()?._getClippingRect() ?? null);
    return 0;
  }

  rendering(context: CanvasRenderingContext2D): void {
    context.restore();
  }
}
