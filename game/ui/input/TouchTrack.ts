import type { Point } from '#engine';
import type { Timeout } from '../../core/Timeouts';
import type { Drag } from './Drag';
import type { PointerTouch } from './PointerTouch';

/** What a handler remembers of a touch that it follows. */
export interface TouchTrack {
  touch: PointerTouch;
  /** Game time. */
  startTime: number;
  state: number;
  longPressTimeout?: Timeout;
  /** While dragging. */
  drag?: Drag;
  /** Where a node that follows the pointer stood, in its parent's space. */
  startPos?: Point;
}
