import type { Node } from '#engine';
import { EMPTY_FUNCTION, throttle } from '../../core/callbacks';
import { vandrel } from '../../vandrel';
import { Drag } from './Drag';
import { GESTURES, TRACK_STATES } from './gestures';
import type { PointerOptions } from './PointerOptions';
import { PointerTarget, type TouchableNode } from './PointerTarget';
import type { PointerTouch, WheelScroll } from './PointerTouch';
import { endPinch, findPinchPartner, movePinch, startPinch, unpair } from './pinch';
import type { TouchTrack } from './TouchTrack';
import { WheelZoom } from './WheelZoom';

export type { PointerOptions } from './PointerOptions';

/**
 * The gestures of one node: it can be clicked, held, dragged, pinched, scrolled and hovered, as its options say.
 *
 * Several handlers may follow one touch: those of the innermost node and of its ancestors, such as a button and the
 * list around it. The first to recognise its gesture claims the touch, and the others let go.
 */
export class PointerHandler extends PointerTarget {
  static readonly STATE_NONE = TRACK_STATES.NONE;
  static readonly STATE_CLICK = TRACK_STATES.CLICK;
  static readonly STATE_DRAG_START = TRACK_STATES.DRAG_START;
  static readonly STATE_DRAG_MOVE = TRACK_STATES.DRAG_MOVE;
  static readonly STATE_LONG_PRESS = TRACK_STATES.LONG_PRESS;
  static readonly GESTURE_NONE = GESTURES.NONE;
  static readonly GESTURE_CLICK = GESTURES.CLICK;
  static readonly GESTURE_DRAG = GESTURES.DRAG;
  static readonly GESTURE_PINCH = GESTURES.PINCH;
  static readonly GESTURE_PRESS = GESTURES.PRESS;
  static readonly GESTURE_LONG_PRESS = GESTURES.LONG_PRESS;
  static readonly GESTURE_SWALLOW = GESTURES.SWALLOW;
  static readonly DRAG_THROTTLE = 50;
  static readonly LONG_CLICK_TIMEOUT = 400;
  static readonly DOUBLE_CLICK_WAIT = 300;
  static readonly DRAG_HOLD_TIME = 300;
  /** While set, only nodes with `passBlocked` accept new touches. */
  static blocked = false;

  readonly touches = new Map<PointerTouch, TouchTrack>();
  /** The first click of what may become a double click. */
  lastClick?: { touch: PointerTouch; timer: ReturnType<typeof setTimeout> };
  destructed = false;
  /** Where the handler was made, for the report of nodes that outlive their scene. */
  _creationStack = vandrel.config.debugMode ? (new Error().stack ?? '') : '';
  _reportedStuck = false;
  private readonly onDragMove: (touch: PointerTouch) => void;
  private readonly wheelZoom = new WheelZoom();

  constructor(target: TouchableNode, options?: PointerOptions) {
    super(target, options);
    const { onDragMove, throttle: ms } = this.options;
    this.onDragMove = onDragMove ? throttle(ms || PointerHandler.DRAG_THROTTLE, onDragMove) : EMPTY_FUNCTION;
  }

  remove(): void {
    vandrel.pointerManager.remove(this);
  }

  /** Nothing that was begun calls back any more. */
  destructor(): void {
    this.destructed = true;
    this._release();
    for (const [touch, track] of this.touches) {
      if (touch.handler === this) {
        unpair(touch);
        touch.handler = undefined;
        touch.gesture = PointerHandler.GESTURE_NONE;
      }
      vandrel.timeouts.clearTimeout(track.longPressTimeout);
      track.drag?.end();
      track.drag = undefined;
    }
    this.touches.clear();
    clearTimeout(this.lastClick?.timer);
    this.lastClick = undefined;
  }

  claimTouch(touch: PointerTouch, gesture: number): void {
    touch.handler = this;
    touch.gesture = gesture;
  }

  canCaptureTouch({ handler }: PointerTouch): boolean {
    return !handler || handler === this;
  }

  isDragging(touch: PointerTouch): boolean {
    return this.touches.get(touch)?.state === PointerHandler.STATE_DRAG_MOVE;
  }

  /** The one that moves the same node. */
  findDragHandler(): PointerHandler | undefined {
    return vandrel.pointerManager.listHandlersForTarget(this.target).find(({ usesDrag }) => usesDrag);
  }

  /** Whether the handler accepted the touch. */
  handleTouchBegan(touch: PointerTouch): boolean {
    const { target, options } = this;
    if (PointerHandler.blocked && !target.passBlocked) return false;
    if (!this.needsToHandleTouches || !this.isEnabled()) return false;
    if (!this.hitTestTouch(touch)) {
      const isTaken = options.onOuterTouch?.(touch);
      if (isTaken && this.swallowEvents) this.claimTouch(touch, PointerHandler.GESTURE_SWALLOW);
      return false;
    }
    if (!this.canCaptureTouch(touch) || !this.passesFilter(touch)) return false;
    if (this.touches.size >= (this.usesPinch ? 2 : 1)) return false;
    if (touch.nodes && !touch.nodes.has(target)) return false;
    if (!touch.nodes) {
      touch.nodes = new Set(withAncestors(target));
      touch.innermost = this;
    }
    if (this.swallowEvents) this.claimTouch(touch, PointerHandler.GESTURE_SWALLOW);
    this.press(touch);
    return true;
  }

  private press(touch: PointerTouch): void {
    const { options } = this;
    const track: TouchTrack = {
      touch,
      startTime: vandrel.timeouts.getTime(),
      state: this.usesDrag
        ? PointerHandler.STATE_DRAG_START
        : this.usesClick
          ? PointerHandler.STATE_CLICK
          : PointerHandler.STATE_NONE,
    };
    const partner = this.usesPinch ? findPinchPartner(this) : undefined;
    this.touches.set(touch, track);
    if (options.onLongPressStart) this.waitForLongPress(track);
    if (options.onPressed?.(touch)) {
      track.state = PointerHandler.STATE_NONE;
      this.claimTouch(touch, PointerHandler.GESTURE_PRESS);
    } else if (partner) startPinch(this, touch, partner);
    // The press may have closed the window that this very handler belongs to.
    if (this.destructed) return;
    if (touch.innermost?.target === this.target) this.showPressed(touch);
    if (this.usesClick || this.usesPinch || this.usesLongPress) touch.useThreshold = true;
    if (options.instantDrag) this.handleTouchMoved(touch);
  }

  private waitForLongPress(track: TouchTrack): void {
    const { touch } = track;
    track.longPressTimeout = vandrel.timeouts.setTimeout(() => {
      if (!this.canCaptureTouch(touch) || !this.options.onLongPressStart!(touch)) return;
      track.state = PointerHandler.STATE_LONG_PRESS;
      this.claimTouch(touch, PointerHandler.GESTURE_LONG_PRESS);
    }, PointerHandler.LONG_CLICK_TIMEOUT);
  }

  handleTouchMoved(touch: PointerTouch): void {
    const track = this.touches.get(touch);
    if (!track || !this.canCaptureTouch(touch) || !this.isFocused(touch)) return;
    if (touch.pinchTouch) {
      movePinch(this, touch, touch.pinchTouch);
      return;
    }
    if (track.state === PointerHandler.STATE_DRAG_START && this.isDragDue(track)) this.handleDragStart(track);
    if (track.state === PointerHandler.STATE_DRAG_MOVE) this.handleDragMove(track);
  }

  private isDragDue({ touch, startTime }: TouchTrack): boolean {
    const { holdForDrag, instantDrag } = this.options;
    const holdTime = holdForDrag ? PointerHandler.DRAG_HOLD_TIME : 0;
    if (vandrel.timeouts.getTime() < startTime + holdTime) return false;
    return !touch.useThreshold || Boolean(instantDrag) || !this.isInClickThreshold(touch);
  }

  private handleDragStart(track: TouchTrack): void {
    const { touch } = track;
    const { onDragStart, followPointer, dragControls } = this.options;
    if ((onDragStart && !onDragStart(touch)) || this.destructed) {
      track.state = PointerHandler.STATE_CLICK;
      return;
    }
    track.state = PointerHandler.STATE_DRAG_MOVE;
    vandrel.timeouts.clearTimeout(track.longPressTimeout);
    this.claimTouch(touch, PointerHandler.GESTURE_DRAG);
    track.drag = new Drag(this.target, {
      followPointer,
      dragControls,
      onFocusLost: () => {
        this.touches.delete(touch);
        this.handleDragEnd(track);
      },
    });
    track.startPos = this.target.getPosition();
  }

  private handleDragMove(track: TouchTrack): void {
    const { touch } = track;
    const isOver = this.options.onDragMoveNotThrottled?.(touch, track);
    // The call-back may have ended the drag, by opening a window or removing the node.
    if (!track.drag) return;
    if (this.options.followPointer) this.follow(track);
    if (isOver) this.handleDragEnd(track);
    else this.onDragMove(touch);
  }

  private follow({ touch, startPos }: TouchTrack): void {
    const parent = this.target.parent!;
    const start = parent.convertToNodeSpace(touch.getStartLocation());
    const now = parent.convertToNodeSpace(touch.getLocation());
    this.target.setPosition(startPos!.x + now.x - start.x, startPos!.y + now.y - start.y);
  }

  private handleDragEnd(track: TouchTrack): void {
    track.state = PointerHandler.STATE_NONE;
    track.drag?.end();
    track.drag = undefined;
    this.options.onDragEnd?.(track.touch);
  }

  handleTouchEnded(touch: PointerTouch): void {
    const track = this.takeTrack(touch);
    if (track?.state === PointerHandler.STATE_CLICK || track?.state === PointerHandler.STATE_DRAG_START) {
      this.click(track);
    }
  }

  /** A call came in or an ad opened: who held "buy" then has not bought. */
  handleTouchCancelled(touch: PointerTouch): void {
    this.takeTrack(touch);
  }

  /** Ends all that the touch was doing, except for a click. */
  private takeTrack(touch: PointerTouch): TouchTrack | undefined {
    const track = this.touches.get(touch);
    this.touches.delete(touch);
    if (touch.innermost?.target === this.target) this.showReleased(touch);
    if (!track) return undefined;
    vandrel.timeouts.clearTimeout(track.longPressTimeout);
    if (track.state === PointerHandler.STATE_DRAG_MOVE) {
      // The throttle may have dropped the last move.
      this.options.onDragMove?.(touch);
      this.handleDragEnd(track);
      const isTap = this.options.instantDrag && !this.movedBeyondClickThreshold(touch);
      track.state = isTap ? PointerHandler.STATE_CLICK : PointerHandler.STATE_NONE;
    } else if (track.state === PointerHandler.STATE_LONG_PRESS) this.options.onLongPressEnd?.(touch);
    else if (touch.pinchTouch && this.canCaptureTouch(touch)) endPinch(this, touch, touch.pinchTouch);
    return track;
  }

  private click({ touch, startTime }: TouchTrack): void {
    const { onClick, onLongClick, onDoubleClick } = this.options;
    if (!this.usesClick || this.destructed || !this.canCaptureTouch(touch)) return;
    if (this.movedBeyondClickThreshold(touch) || !this.hitTestTouch(touch)) return;
    if (this.clickEffect) vandrel.effects.fire(this.clickEffect, this.target);
    const isLong = startTime + PointerHandler.LONG_CLICK_TIMEOUT <= vandrel.timeouts.getTime();
    if (!(isLong && onLongClick) && onDoubleClick && !this.lastClick) {
      this.waitForDoubleClick(touch);
      return;
    }
    this.claimTouch(touch, PointerHandler.GESTURE_CLICK);
    if (isLong && onLongClick) onLongClick(touch);
    else if (onDoubleClick) {
      clearTimeout(this.lastClick!.timer);
      this.lastClick = undefined;
      onDoubleClick(touch);
    } else onClick?.(touch);
  }

  private waitForDoubleClick(touch: PointerTouch): void {
    const timer = setTimeout(() => {
      this.lastClick = undefined;
      this.options.onClick?.(touch);
    }, PointerHandler.DOUBLE_CLICK_WAIT);
    this.lastClick = { touch, timer };
  }

  /** Whether the handler took the turn of the wheel. */
  handleMouseScroll(scroll: WheelScroll): boolean {
    if (!this.needsToHandleMouseScroll || !this.isEnabled()) return false;
    if (!this.hitTestTouch(scroll) || !this.passesFilter(scroll)) return false;
    this.processMouseScroll(scroll);
    return true;
  }

  processMouseScroll(scroll: WheelScroll): void {
    const { onMouseScroll, onMouseZoom } = this.options;
    if (onMouseScroll) {
      onMouseScroll(scroll.getScrollY(), scroll.getScrollX());
      return;
    }
    const zoom = this.wheelZoom.step(scroll.getScrollY());
    if (zoom !== undefined) onMouseZoom?.(zoom);
  }
}

function withAncestors(target: Node): Node[] {
  const nodes: Node[] = [];
  for (let node: Node | null = target; node; node = node.parent) nodes.push(node);
  return nodes;
}
