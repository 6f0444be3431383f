import { hooks } from '../hooks';
import type { Node } from './Node';

export const STATE_CALLBACK_TYPE = {
  onEnter: 1,
  onExit: 2,
  cleanup: 3,
  onEnterTransitionDidFinish: 4,
  onExitTransitionDidStart: 5,
  max: 6,
} as const;

type Stack = (Node | undefined)[];

/** One stack for each nesting depth, so that a callback may start a walk of its own. */
export const performing = { stacks: [[]] as Stack[], depth: 0 };

function takeStack(): Stack {
  const { stacks, depth } = performing;
  if (!stacks[depth]) stacks[depth] = [];
  const stack = stacks[depth];
  stack.length = 0;
  performing.depth++;
  return stack;
}

/** Runs one life-cycle method on whole subtrees: deeper levels first, on one level the last node first. */
export function performRecursive(target: Node | readonly Node[], type: number): void {
  const isList = Array.isArray(target);
  if (!isList) {
    const node = target as Node;
    if (node.children.length === 0 && node.protectedChildren.length === 0) {
      tellNode(node, type);
      return;
    }
  }
  if (type >= STATE_CALLBACK_TYPE.max) return;
  const stack = takeStack();
  try {
    if (isList) stack.push(...(target as readonly Node[]));
    else stack.push(target as Node);
    for (let i = 0; stack[i]; i++) {
      const { children, protectedChildren } = stack[i]!;
      for (let c = 0; c < children.length; c++) stack.push(children[c]);
      for (let c = 0; c < protectedChildren.length; c++) stack.push(protectedChildren[c]);
    }
    for (let i = stack.length - 1; i >= 0; i--) {
      const node = stack[i];
      stack[i] = undefined;
      if (node) tellNode(node, type);
    }
  } finally {
    performing.depth--;
  }
}

/** A view that fails must not keep the others in a scene that is over, nor the next scene from coming. */
function tellNode(node: Node, type: number): void {
  try {
    performCallback(node, type);
  } catch (error) {
    hooks.reportError(error);
  }
}

export function performCallback(node: Node, type: number): void {
  switch (type) {
    case STATE_CALLBACK_TYPE.onEnter:
      node.onEnter();
      break;
    case STATE_CALLBACK_TYPE.onExit:
      node.onExit();
      break;
    case STATE_CALLBACK_TYPE.cleanup:
      node.cleanup();
      break;
    case STATE_CALLBACK_TYPE.onEnterTransitionDidFinish:
      node.onEnterTransitionDidFinish();
      break;
    case STATE_CALLBACK_TYPE.onExitTransitionDidStart:
      node.onExitTransitionDidStart();
      break;
  }
}

/** Brings the world transforms below a root up to date; invisible children keep theirs until they are shown. */
export function transformChildTree(root: Node): void {
  const stack = takeStack();
  try {
    stack[0] = root;
    let count = 1;
    while (count > 0) {
      const node = stack[--count];
      stack[count] = undefined;
      if (!node) continue;
      for (const child of node.children) {
        if (!child.visible) continue;
        stack[count++] = child;
        child.updateWorldTransform();
      }
      for (const child of node.protectedChildren) {
        stack[count++] = child;
        child.updateWorldTransform();
      }
    }
  } finally {
    performing.depth--;
  }
}

/** Each node before its descendants, the last sibling first. */
export function visitFromRoot(root: Node, visit: (node: Node) => void): void {
  const stack = [root];
  for (let node = stack.pop(); node; node = stack.pop()) {
    visit(node);
    stack.push(...node.children);
  }
}

/** Each node after its descendants, the first sibling first; the filter leaves out whole subtrees. */
export function visitFromLeaves(
  root: Node,
  visit: (node: Node) => void,
  filter?: (node: Node) => boolean,
): void {
  if (filter && !filter(root)) return;
  for (const child of [...root.children]) visitFromLeaves(child, visit, filter);
  visit(root);
}
