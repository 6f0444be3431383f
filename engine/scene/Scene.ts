import { hooks } from '../hooks';
import type { DrawList } from '../render/DrawList';
import { director } from './Director';
import { Node } from './Node';

/** The root of all that is shown at a time. Its position is its lower-left corner. */
export class Scene extends Node {
  /** Drawn after the rest of the scene, in this order. */
  readonly _globalNodes: Node[] = [];

  constructor() {
    hooks.beforeScene();
    super();
    this.ignoreAnchorForPosition = true;
    this.setAnchorPoint(0.5, 0.5);
    this.setContentSize(director.getWinSize());
  }

  addGlobalNode(node: Node): void {
    this._globalNodes.push(node);
  }

  /** For scene classes to extend: called last when the scene has been replaced. */
  destructor(): void {}

  override visit(list: DrawList): void {
    this._globalNodes.length = 0;
    list.lifted = this;
    super.visit(list);
    list.lifted = null;
    for (let i = 0; i < this._globalNodes.length; i++) this._globalNodes[i]!.visit(list);
  }
}
