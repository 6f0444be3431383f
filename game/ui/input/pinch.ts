/*
 * Turns two fingers on one node into zoom steps. A partner is looked for among the handler's
 * touches, the two are linked to each other through `pinchTouch`, and moves are measured against
 * the positions stored on the touches. When one finger leaves, the link is cut and the other is
 * handed to the drag handler, if there is one.
 */
import type { Point } from '#engine';
import { GESTURES, TRACK_STATES } from './gestures';
import type { PointerHandler } from './PointerHandler';
import type { PointerTouch } from './PointerTouch';

/** Units that two fingers must move together or apart before that counts. */
const STEP = 3;
const ZOOM = 0.00085;

/** Another finger on the node: free, or dragging it. */
export function findPinchPartner(handler: PointerHandler): PointerTouch | undefined {
  const dragHandler = handler.findDragHandler();
  for (const touch of handler.touches.keys()) {
    // A finger belongs to one pair at most.
    if (touch.pinchTouch) continue;
    if (handler.canCaptureTouch(touch) || dragHandler?.isDragging(touch)) return touch;
  }
  return undefined;
}

export function startPinch(handler: PointerHandler, touch: PointerTouch, partner: PointerTouch): void {
  const dragHandler = handler.findDragHandler();
  // The running drag is ended before the pinch claims the finger, so the drag handler still gets
  // its end.
  if (dragHandler?.isDragging(partner)) dragHandler.handleTouchEnded(partner);
  touch.pinchTouch = partner;
  partner.pinchTouch = touch;
  for (const finger of [touch, partner]) {
    finger.pinchPrevPosition = finger.getLocation();
    handler.claimTouch(finger, GESTURES.PINCH);
    const track = handler.touches.get(finger);
    // Clears the click or drag that the finger had begun on this handler.
    if (track) track.state = TRACK_STATES.NONE;
  }
}

export function movePinch(handler: PointerHandler, touch: PointerTouch, partner: PointerTouch): void {
  const before = manhattan(touch.pinchPrevPosition!, partner.pinchPrevPosition!);
  const change = manhattan(touch.getLocation(), partner.getLocation()) - before;
  // The stored positions stay as they are here, so slow movement adds up until it exceeds the
  // step. From 100 to 110 apart the change is 10 and the zoom 0.0085; fingers that close in give a
  // negative value.
  if (Math.abs(change) <= STEP) return;
  touch.pinchPrevPosition = touch.getLocation();
  partner.pinchPrevPosition = partner.getLocation();
  handler.options.onPinchZoom?.(ZOOM * change);
}

/** The finger that stays goes on dragging. */
export function endPinch(handler: PointerHandler, touch: PointerTouch, partner: PointerTouch): void {
  // The pair is dissolved first, so the drag starts with a finger that is no longer pinching.
  unpair(touch);
  const dragHandler = handler.findDragHandler();
  if (!dragHandler) return;
  dragHandler.claimTouch(partner, GESTURES.DRAG);
  dragHandler.handleTouchBegan(partner);
}

export function unpair(touch: PointerTouch): void {
  // The partner's link must go first, as it is reached through this one.
  if (touch.pinchTouch) touch.pinchTouch.pinchTouch = undefined;
  touch.pinchTouch = undefined;
}

function manhattan(a: Point, b: Point): number {
  return Math.abs(a.x - b.x) + Math.abs(a.y - b.y);
}
