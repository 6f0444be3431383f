import type { ControlName } from '../../scenes/focus/HudControls';
import type { PointerTouch } from './PointerTouch';
import type { TouchTrack } from './TouchTrack';

/** The gestures that a node asks for. The touch of each call-back tells where the pointer is and was. */
export interface PointerOptions {
  /** Takes every touch that it accepts, and no node behind it hears of it. */
  swallowEvents?: boolean;
  /** False refuses. Also asked for turns of the wheel, and for hover without a touch. */
  filter?: (touch: PointerTouch) => unknown;
  /** Lets the node take input while the focus lies elsewhere. */
  checkFocus?: (touch: PointerTouch) => boolean;

  onClick?: (touch: PointerTouch) => void;
  onLongClick?: (touch: PointerTouch) => void;
  onDoubleClick?: (touch: PointerTouch) => void;

  /** True takes the touch at the press. */
  onPressed?: (touch: PointerTouch) => unknown;
  onLongPressStart?: (touch: PointerTouch) => unknown;
  onLongPressEnd?: (touch: PointerTouch) => void;
  /** A press beside the node. */
  onOuterTouch?: (touch: PointerTouch) => unknown;

  /** False refuses the drag. */
  onDragStart?: (touch: PointerTouch) => boolean;
  /** At most once in `throttle` milliseconds, 50 when absent. */
  onDragMove?: (touch: PointerTouch) => void;
  /** Every move. True ends the drag. */
  onDragMoveNotThrottled?: (touch: PointerTouch, track: TouchTrack) => unknown;
  onDragEnd?: (touch: PointerTouch) => void;
  throttle?: number;
  /** Only moves along the direction of the scroll view count. */
  dragDirection?: boolean;
  /** Controls of the screen that stay while dragging. */
  dragControls?: readonly ControlName[];
  /** The drag starts with the press. */
  instantDrag?: boolean;
  /** The drag starts only after the node was held for a moment. */
  holdForDrag?: boolean;
  /** The node itself goes with the pointer. */
  followPointer?: boolean;

  onPinchZoom?: (delta: number) => void;
  onMouseZoom?: (delta: number) => void;
  onMouseScroll?: (scrollY: number, scrollX: number) => void;

  /** Without a touch when the handler was switched off meanwhile. */
  onStatePressed?: (touch: PointerTouch) => void;
  onStateReleased?: (touch?: PointerTouch) => void;

  hover?: boolean;
  onMouseOver?: () => void;
  onMouseOut?: () => void;
  onMouseMove?: (touch: PointerTouch) => void;
  /** False: the node keeps its size when it is touched. */
  interactiveScale?: boolean;
  /** What a click sounds like. A node that sinks under the finger sounds like a button without it. */
  effect?: string;
}
