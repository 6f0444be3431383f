import { Node } from '#engine';
import { once } from '../../core/callbacks';
import type { Subscription } from '../../core/EventEmitter';
import { getMovingNode } from '../../media/runningScene';
import type { ControlName } from '../../scenes/focus/HudControls';
import { vandrel } from '../../vandrel';

const FOCUS = 'dragging';

export interface DragOptions {
  /** The node is lifted above windows and bars. */
  followPointer?: boolean;
  dragControls?: readonly ControlName[];
  /** Something else took the screen. */
  onFocusLost: () => void;
}

/** For the length of a drag only the dragged node takes input. A screen that is busy refuses that, and the drag still runs. */
export class Drag {
  private home?: Node;
  private holder?: Node;
  private freeFocus?: () => void;
  private changeFocusListener?: Subscription;

  constructor(
    private readonly target: Node,
    { followPointer, dragControls, onFocusLost }: DragOptions,
  ) {
    if (followPointer) this.lift();
    const { focusManager } = vandrel;
    focusManager.display({
      focus: FOCUS,
      stack: true,
      ...(dragControls ? { control: dragControls } : { keepControls: true }),
      action: (release: () => void) => {
        focusManager.setEventNodes([target]);
        this.freeFocus = once(release);
        this.changeFocusListener = focusManager.on('changeFocus', () => {
          if (focusManager.focus !== FOCUS) onFocusLost();
        });
      },
    });
  }

  end(): void {
    if (this.holder) this.putBack(this.holder);
    this.holder = undefined;
    this.changeFocusListener?.clear();
    this.changeFocusListener = undefined;
    this.freeFocus?.();
    this.freeFocus = undefined;
  }

  /** The holder has the scale and turn of the old parent, so the node looks as before. */
  private lift(): void {
    const { target } = this;
    const home = target.parent!;
    const layer = getMovingNode(target)!;
    const holder = new Node();
    const scale = Node.AdjustScaleTo(home, layer);
    const rotation = Node.AdjustRotationTo(home, layer);
    holder.setScale(scale.x, scale.y);
    holder.rotationX = rotation.x;
    holder.rotationY = rotation.y;
    layer.addChild(holder);
    target.replaceParentSamePlace(holder);
    this.home = home;
    this.holder = holder;
  }

  private putBack(holder: Node): void {
    // A node that is just being removed must not come back.
    if (this.target.running && this.target.parent === holder) {
      if (this.home!.running) this.target.replaceParentSamePlace(this.home!);
      else this.target.removeFromParent();
    }
    holder.removeFromParent();
  }
}
