import { attempt, hooks } from '../hooks';
import type { Node } from '../scene/Node';
import type { Action, ActionTag } from './Action';

/** The actions of one target in the order of their start. Removal in a frame leaves an empty slot. */
type ActionList = (Action | null)[];

/**
 * Runs the actions of all nodes. An error inside an action is reported and ends that action alone; its finalize
 * callback still runs, since a step that waits for it would wait for ever.
 */
export class ActionManager {
  /** Off, the last of several moves of one node wins, and undoes what a layout did meanwhile. */
  static ENABLE_STACKABLE_ACTIONS = true;

  private readonly actions = new Map<number, ActionList>();
  private readonly paused = new Set<number>();
  /** What the frame visits; kept from frame to frame, so that stepping allocates nothing. */
  private readonly dueKeys: number[] = [];
  private readonly dueLists: ActionList[] = [];

  /** One that still runs starts anew: in the list twice, it would be stepped twice a frame. */
  addAction(action: Action, target: Node, paused = false): void {
    this.takeOut(action);
    const key = getKey(target);
    let list = this.actions.get(key);
    if (!list) {
      list = [];
      this.actions.set(key, list);
    }
    if (paused) this.paused.add(key);
    list.push(action);
    // Before the start, which may fail: what is removed is found by it.
    action.originalTarget = target;
    try {
      action.startWithTarget(target);
    } catch (error) {
      hooks.reportError(error);
      this.removeAction(action);
    }
  }

  removeAction(action: Action | null | undefined, fastForward = false): void {
    if (action && this.takeOut(action)) attempt(() => action.finalize(fastForward));
  }

  private takeOut(action: Action): boolean {
    const target = action.originalTarget;
    const list = target && this.actions.get(getKey(target));
    const index = list ? list.indexOf(action) : -1;
    if (index >= 0) list![index] = null;
    return index >= 0;
  }

  removeAllActionsFromTarget(target: Node, fastForward = false): void {
    const key = getKey(target);
    this.paused.delete(key);
    const list = this.actions.get(key);
    if (!list) return;
    this.actions.delete(key);
    for (let i = 0; i < list.length; i++) {
      const action = list[i];
      if (!action) continue;
      list[i] = null;
      attempt(() => action.finalize(fastForward));
    }
    list.length = 0;
  }

  removeActionByTag(tag: ActionTag, target: Node): void {
    this.removeAction(this.getActionByTag(tag, target));
  }

  getActionByTag(tag: ActionTag, target: Node): Action | null {
    return this.actions.get(getKey(target))?.find((action) => action?.tag === tag) ?? null;
  }

  /** Finished ones that the frame has not taken out yet count too. */
  numberOfRunningActionsInTarget(target: Node): number {
    let count = 0;
    for (const action of this.actions.get(getKey(target)) ?? []) if (action) count++;
    return count;
  }

  listRunningActions(target: Node): Action[] {
    const list = this.actions.get(getKey(target)) ?? [];
    return list.filter((action): action is Action => !!action && !action.isDone());
  }

  pauseTarget(target: Node): void {
    this.paused.add(getKey(target));
  }

  resumeTarget(target: Node): void {
    this.paused.delete(getKey(target));
  }

  update(dt: number): void {
    const { actions, paused, dueKeys, dueLists } = this;
    // Lists that appear from here on wait for the next frame.
    actions.forEach(this.addDue);
    const due = dueKeys.length;
    for (let i = 0; i < due; i++) {
      const key = dueKeys[i]!;
      if (paused.has(key) || actions.get(key) !== dueLists[i]) continue;
      stepList(dueLists[i]!, dt);
      if (!actions.get(key)?.length) actions.delete(key);
    }
    dueKeys.length = 0;
    dueLists.length = 0;
  }

  private readonly addDue = (list: ActionList, key: number): void => {
    this.dueKeys.push(key);
    this.dueLists.push(list);
  };
}

/** So many actions that callbacks append are stepped in the same frame. */
const MOST_APPENDED = 20;

function stepList(list: ActionList, dt: number): void {
  // An action whose callback starts it again, and which is shorter than the frame, would go on for ever.
  const last = list.length + MOST_APPENDED;
  // The length is read at every slot, since callbacks append to the list.
  for (let i = 0; i < list.length && i < last; i++) {
    const action = list[i];
    if (!action) continue;
    let done = false;
    try {
      action.step(dt);
      done = action.isDone();
    } catch (error) {
      hooks.reportError(error);
      done = true;
    }
    if (!done || list[i] !== action) continue;
    list[i] = null;
    try {
      action.stop();
    } catch (error) {
      hooks.reportError(error);
    }
    try {
      action.finalize();
    } catch (error) {
      hooks.reportError(error);
    }
  }
  let kept = 0;
  for (let i = 0; i < list.length; i++) if (list[i]) list[kept++] = list[i]!;
  list.length = kept;
}

function getKey(target: Node): number {
  return target.instanceId;
}
