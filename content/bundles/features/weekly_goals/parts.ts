/*
 * Gives the rest of the feature its shared shortcuts: the current week, the width and frame
 * lookups, a delayed action sequence and the opening of a lock. The base class finds named
 * children and neighbouring components of its own node. Its lookups read the game state or the
 * node tree on each call and store nothing.
 */
import { type Action, DelayTime, type FrameHandle, type Node, Sequence } from '#engine';
import {
  ComponentMap,
  ComponentUtils,
  forMode,
  Rebuildable,
  ScriptComponent,
  type Spine,
  vandrel,
} from '#game';
import { WIDTHS } from './measures';

export const week = () => vandrel.weeklyGoals!;
export const getWidth = () => forMode(WIDTHS);
/**
 * Yields undefined for a key without a frame, but the bundle itself has to be loaded.
 */
export const findFrame = (key: string): FrameHandle | undefined => vandrel.bundles.weekly_goals!.frames[key];

export const after = (seconds: number, ...steps: Action[]) =>
  new Sequence([new DelayTime(seconds), ...steps]);

/** Plays once, and the lock is gone. */
export function openLock(lock: Spine): void {
  lock.setAnimation(0, 'open', false);
  lock.setCompleteListenerOnce(() => lock.removeFromParent());
}

/** What the components of the window and of its pieces all need. */
export class Part<Options extends object = object> extends ScriptComponent<Options> {
  find<Found extends Node = Node>(name: string): Found | undefined {
    return ComponentUtils.findChildByName(this.node, name) as Found | undefined;
  }

  /**
   * The component has to sit on the same node, since the result is asserted to exist.
   */
  sibling<C>(type: abstract new (...args: never[]) => C): C {
    return ComponentMap.get(this.node, type)!;
  }

  /**
   * Needs a Rebuildable on this node. Use the returned node from then on, not one found earlier.
   */
  renew<Found extends Node = Node>(name: string): Found | undefined {
    return this.sibling(Rebuildable).rebuildChild(name) as Found | undefined;
  }
}
