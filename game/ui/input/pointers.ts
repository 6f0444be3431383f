import type { Node } from '#engine';
import { vandrel } from '../../vandrel';
import type { PointerHandler, PointerOptions } from './PointerHandler';

/** Each gives the handler that was made for the node. The options that are passed in receive the call-back. */
export function onClick(
  node: Node,
  handler: PointerOptions['onClick'],
  options: PointerOptions = {},
): PointerHandler {
  options.onClick = handler;
  return vandrel.pointerManager.create(node, options);
}

export function onPressed(
  node: Node,
  handler: PointerOptions['onPressed'],
  options: PointerOptions = {},
): PointerHandler {
  options.onPressed = handler;
  return vandrel.pointerManager.create(node, options);
}

export function onDrag(node: Node, options: PointerOptions): PointerHandler {
  return vandrel.pointerManager.create(node, options);
}

export function applyHover(node: Node, options: PointerOptions = {}): PointerHandler {
  options.hover = true;
  return vandrel.pointerManager.create(node, options);
}
