import type { Action, ActionTag } from '../actions/Action';
import { attempt, hooks } from '../hooks';
import type { DrawList } from '../render/DrawList';
import type { RenderCommand } from '../render/RenderCommand';
import { changes } from './changes';
import { director } from './Director';
import { adjustRotationTo, adjustScaleTo, hierarchyRotation, hierarchyScale } from './hierarchy';
import { getPreferredBundles } from './preferredBundles';
import { Tinted } from './Tinted';
import {
  performCallback,
  performing,
  performRecursive,
  STATE_CALLBACK_TYPE,
  transformChildTree,
  visitFromLeaves,
  visitFromRoot,
} from './walks';

let lastInstanceId = 0;
let lastArrival = 0;

/** A place in the tree of all that is shown. Plain nodes draw nothing; they hold, move and hide others. */
export class Node extends Tinted {
  static readonly _stateCallbackType = STATE_CALLBACK_TYPE;
  static readonly _performRecursive = performRecursive;
  static readonly _performRecursiveCallback = performCallback;
  static readonly transformChildTree = transformChildTree;
  static readonly PerformRecursive = visitFromRoot;
  static readonly PerformRecursiveFromLeaves = visitFromLeaves;
  static readonly GetHierarchyScale = hierarchyScale;
  static readonly AdjustScaleTo = adjustScaleTo;
  static readonly GetHierarchyRotation = hierarchyRotation;
  static readonly AdjustRotationTo = adjustRotationTo;
  static get _performStacks(): readonly unknown[][] {
    return performing.stacks;
  }
  static get _performing(): number {
    return performing.depth;
  }
  static CHILDREN_ORDER_FN(this: void, one: Node, other: Node): number {
    return one._zIndex - other._zIndex || one._arrivalOrder - other._arrivalOrder;
  }

  readonly instanceId = ++lastInstanceId;
  name = '';
  tag: number | string = -1;
  /** Depth in the last visit; set by the renderer. */
  vertexZ = 0;
  /** Set by nodes that draw; most are their own command. */
  renderCommand: RenderCommand | null = null;
  /** Silences what `createListener` made: set while the node leaves or is off the running scene. */
  stopListeners = false;
  /** Bundles from which pictures below this node are best taken; undefined: the parent's. */
  bundles?: readonly string[];
  preferredBundles?: readonly string[] | false;
  /** From which the node's picture was last resolved. */
  _bundleName?: string;
  _globalZOrder = false;
  /** What views that find their own place keep clear of, by kind. */
  avoidNode?: string;
  /** Given to such views: moves them out of the way. */
  updateDynamicPosition?: (flag?: boolean) => void;

  private _running = false;
  private _onStage = false;
  private _visible = true;
  private _zIndex = 0;
  private _arrivalOrder = 0;
  private childrenUnsorted = false;
  /** Run by `cleanup`, or before it by whoever ends the node's subscriptions. */
  _cleaners: (() => void)[] | null = null;

  get running(): boolean {
    return this._running;
  }
  get visible(): boolean {
    return this._visible;
  }
  set visible(on: boolean) {
    this.setVisible(on);
  }
  get zIndex(): number {
    return this._zIndex;
  }
  set zIndex(z: number) {
    this.setLocalZOrder(z);
  }
  get arrivalOrder(): number {
    return this._arrivalOrder;
  }
  set arrivalOrder(order: number) {
    this._arrivalOrder = order;
    this.markUnsorted();
  }

  setVisible(on: boolean): void {
    if (this._visible === on) return;
    this._visible = on;
    if (this._running) changes.order = true;
  }
  isVisible(): boolean {
    return this._visible;
  }
  setLocalZOrder(z: number): void {
    if (z !== this._zIndex) {
      this._zIndex = z;
      this.markUnsorted();
    }
    hooks.orderChanged(this);
  }
  getLocalZOrder(): number {
    return this._zIndex;
  }
  /** Draws the node and all below it after the rest of the scene, above windows and shadows. */
  _setGlobalZOrder(on: boolean): void {
    if (this._globalZOrder === on) return;
    this._globalZOrder = on;
    changes.order = true;
    hooks.orderChanged(this);
  }
  /** Shown, with all its ancestors, in the running scene. */
  isDisplayed(): boolean {
    if (!this._running) return false;
    for (let node: Node | null = this; node; node = node.parent) if (!node._visible) return false;
    return true;
  }

  addChild(child: Node, zOrder: number = child._zIndex, name?: string): void {
    if (name !== undefined) child.name = name;
    this.adopt(child, this.children, zOrder);
  }
  /** For a widget's own parts, which the list of its children does not show. */
  addProtectedChild(child: Node, zOrder: number = child._zIndex): void {
    this.adopt(child, this.protectedChildren, zOrder);
  }
  removeChild(child: Node, cleanup = true): void {
    const list = this.children.includes(child) ? this.children : this.protectedChildren;
    if (!list.includes(child)) return;
    child.leaveStage(cleanup);
    // The callbacks above may have removed it, or others, already.
    const index = list.indexOf(child);
    if (index < 0) return;
    list.splice(index, 1);
    child.setParent(null);
    changes.order = true;
  }
  removeAllChildren(cleanup = true): void {
    for (const child of [...this.children].reverse()) this.removeChild(child, cleanup);
  }
  removeFromParent(cleanup = true): void {
    this.parent?.removeChild(this, cleanup);
  }
  /** With `false`, actions, schedules and listeners wait for the node's return. */
  removeTemporarily(cleanup?: boolean): void {
    this.removeFromParent(cleanup);
  }
  getChildByName(name: string): Node | null {
    return this.children.find((child) => child.name === name) ?? null;
  }
  replaceParent(parent: Node): void {
    this.removeTemporarily(false);
    parent.addChild(this);
  }
  /** The node keeps its place on the screen and, when asked, its size and turn. */
  replaceParentSamePlace(parent: Node, options?: { keepScale?: boolean; keepRotation?: boolean }): void {
    if (options?.keepScale) {
      const { x, y } = adjustScaleTo(this, parent);
      this.setScale(x, y);
    }
    if (options?.keepRotation) {
      const { x, y } = adjustRotationTo(this, parent);
      this.rotationX = x;
      this.rotationY = y;
    }
    const world = this.parent ? this.parent.convertToWorldSpace(this.getPosition()) : this.getPosition();
    const place = parent.convertToNodeSpace(world);
    this.replaceParent(parent);
    this.setPosition(place);
  }

  onEnter(): void {
    this._running = true;
    director.scheduler.resumeTarget(this);
    director.actionManager.resumeTarget(this);
  }
  onEnterTransitionDidFinish(): void {
    this.stopListeners = false;
    this.preferredBundles = undefined;
    this._onStage = true;
    hooks.entered(this);
    this.forEachChild(Node.finishEntering);
  }
  /** For a child that came while the walk was below this node, which had gathered all others before. */
  private static finishEntering(this: void, child: Node): void {
    if (child._running && !child._onStage) {
      performRecursive(child, STATE_CALLBACK_TYPE.onEnterTransitionDidFinish);
    }
  }
  onExitTransitionDidStart(): void {
    this.stopListeners = true;
    this.preferredBundles = undefined;
    this._onStage = false;
    hooks.left(this);
  }
  onExit(): void {
    this._running = false;
    director.scheduler.pauseTarget(this);
    director.actionManager.pauseTarget(this);
  }
  /** Ends this one node's life; whoever removes a subtree has it run on every node, the deepest first. */
  cleanup(): void {
    this.stopListeners = true;
    const cleaners = this._cleaners;
    this._cleaners = null;
    if (cleaners) for (const clean of cleaners) attempt(clean);
    director.actionManager.removeAllActionsFromTarget(this);
    director.scheduler.unscheduleAllForTarget(this);
    hooks.cleaned(this);
  }

  addCleaner(clean: () => void): void {
    this._cleaners ??= [];
    this._cleaners.push(clean);
  }
  /** The wrapper is silent while the node is off the running scene, and for good after its clean-up. */
  createListener<F extends (...args: never[]) => unknown>(listener: F): F {
    let node: Node | null = this;
    let call: F | null = listener;
    this.addCleaner(() => {
      node = null;
      call = null;
    });
    return ((...args: never[]) =>
      node && !node.stopListeners ? call?.apply(node, args) : undefined) as unknown as F;
  }

  update(_dt: number): void {}
  scheduleUpdate(priority = 0): void {
    director.scheduler.scheduleUpdateForTarget(this, priority, !this._running);
  }
  unscheduleUpdate(): void {
    director.scheduler.unscheduleUpdate(this);
  }
  /** Calls back every frame, or whenever the interval has passed. */
  schedule(callback: (dt: number) => void, intervalSeconds = 0): void {
    director.scheduler.schedule(callback, this, intervalSeconds, Infinity, 0, !this._running);
  }
  scheduleOnce(callback: (dt: number) => void, delaySeconds = 0): void {
    director.scheduler.schedule(callback, this, 0, 0, delaySeconds, !this._running);
  }
  unschedule(callback: (dt: number) => void): void {
    director.scheduler.unschedule(callback, this);
  }

  runAction<A extends Action>(action: A): A {
    if (this.stopListeners && hooks.debugMode()) {
      hooks.reportError(new Error('runAction on stopped node'));
    }
    director.actionManager.addAction(action, this, !this._running);
    return action;
  }
  stopAction(action: Action, fastForward = false): void {
    director.actionManager.removeAction(action, fastForward);
  }
  stopAllActions(): void {
    director.actionManager.removeAllActionsFromTarget(this);
  }
  stopActionByTag(tag: ActionTag): void {
    director.actionManager.removeActionByTag(tag, this);
  }
  getActionByTag(tag: ActionTag): Action | null {
    return director.actionManager.getActionByTag(tag, this) ?? null;
  }
  getNumberOfRunningActions(): number {
    return director.actionManager.numberOfRunningActionsInTarget(this);
  }
  listRunningActions(): Action[] {
    return director.actionManager.listRunningActions(this);
  }

  getPreferredBundles(): readonly string[] | false {
    return getPreferredBundles(this);
  }
  /** Drawable nodes tell here which bundle they draw from, and may change to another copy of their picture. */
  visitTextureBundle(): boolean {
    return false;
  }

  /** Adds what is visible from here down to the list, in drawing order. */
  visit(list: DrawList): void {
    if (!this._visible) return;
    if (this._globalZOrder && list.lifted) {
      list.lifted.addGlobalNode(this);
      return;
    }
    list.addNode(this);
    this.sortChildren();
    const { children, protectedChildren } = this;
    let child = 0;
    let part = 0;
    let drawn = false;
    // Both lists are sorted; the node's own picture goes between the negative orders and the others.
    while (child < children.length || part < protectedChildren.length) {
      const nextChild = children[child];
      const nextPart = protectedChildren[part];
      const takesChild = nextChild && (!nextPart || nextChild._zIndex <= nextPart._zIndex);
      const next = takesChild ? nextChild : nextPart!;
      if (!drawn && next._zIndex >= 0) {
        drawn = true;
        if (this.renderCommand) list.addDrawable(this, this.renderCommand);
      }
      if (takesChild) child++;
      else part++;
      next.visit(list);
    }
    if (!drawn && this.renderCommand) list.addDrawable(this, this.renderCommand);
  }

  protected override contentSizeChanged(): void {
    hooks.sizeChanged(this);
  }

  private adopt(child: Node, list: Node[], zOrder: number): void {
    if (child.parent) {
      hooks.reportError(new Error(`addChild: ${child.name || 'the node'} already has a parent`));
      child.removeFromParent(false);
    }
    list.push(child);
    child._zIndex = zOrder;
    child._arrivalOrder = ++lastArrival;
    this.childrenUnsorted = true;
    child.setParent(this);
    changes.order = true;
    if (this._running) {
      performRecursive(child, STATE_CALLBACK_TYPE.onEnter);
      // While the scene itself still enters, its own second walk reaches the child. One that left at once is gone.
      if (this._onStage && child.parent === this) {
        performRecursive(child, STATE_CALLBACK_TYPE.onEnterTransitionDidFinish);
      }
    }
    if (child.parent === this) hooks.childAdded(this, child);
  }

  private leaveStage(cleanup: boolean): void {
    const { parent } = this;
    if (this._running) {
      if (this._onStage) performRecursive(this, STATE_CALLBACK_TYPE.onExitTransitionDidStart);
      performRecursive(this, STATE_CALLBACK_TYPE.onExit);
    }
    const isAdopted = this.parent && this.parent !== parent;
    if (cleanup && !isAdopted) performRecursive(this, STATE_CALLBACK_TYPE.cleanup);
  }

  private setParent(parent: Node | null): void {
    this.parent = parent;
    this.markParentChanged();
    this.updateDisplayedOpacity();
    this.updateDisplayedColor();
  }

  private markUnsorted(): void {
    if (this.parent) this.parent.childrenUnsorted = true;
    changes.order = true;
  }

  private sortChildren(): void {
    if (!this.childrenUnsorted) return;
    this.childrenUnsorted = false;
    this.children.sort(Node.CHILDREN_ORDER_FN);
    this.protectedChildren.sort(Node.CHILDREN_ORDER_FN);
  }
}
