import type { Node } from '#engine';
import type { PointerTarget } from './PointerTarget';

export type TargetState = 'pressed' | 'hovered';

/** A node is pressed or hovered while any of its handlers is. */
export const TargetStates = new Map<Node, Record<TargetState, Set<PointerTarget>>>();

export function setState(handler: PointerTarget, kind: TargetState): void {
  let states = TargetStates.get(handler.target);
  if (!states) {
    states = { pressed: new Set(), hovered: new Set() };
    TargetStates.set(handler.target, states);
  }
  states[kind].add(handler);
}

/** Whether the handler was in that state. */
export function removeState(handler: PointerTarget, kind: TargetState): boolean {
  const states = TargetStates.get(handler.target);
  if (!states?.[kind].delete(handler)) return false;
  if (!states.pressed.size && !states.hovered.size) TargetStates.delete(handler.target);
  return true;
}

export function getState(node: Node, kind: TargetState): boolean {
  return Boolean(TargetStates.get(node)?.[kind].size);
}
