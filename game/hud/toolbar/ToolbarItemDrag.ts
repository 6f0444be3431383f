import { FadeIn, FadeOut, MoveTo, type Point, ScaleTo, Spawn } from '#engine';
import type { Next } from '../../core/ActionPlayer';
import { getMovingNode } from '../../media/runningScene';
import { Spine } from '../../media/Spine';
import type { PointerTouch } from '../../ui/input/PointerTouch';
import { onDrag } from '../../ui/input/pointers';
import { vandrel } from '../../vandrel';
import type { ToolbarItemController } from './ToolbarItemController';

const SECONDS = 0.2;

/** For a button that holds a tool: its icon is carried over the scene, and comes back when it was dropped. */
export class ToolbarItemDrag {
  /** A click has picked it up, and the next one drops it. */
  clickDrag = false;
  private isCarried = false;
  private freeFocus?: Next;

  constructor(private readonly button: ToolbarItemController) {
    const { node, model } = button;
    model.onUpdateDragState = node.createListener((state) => this.updateDragState(state));
    onDrag(node, {
      onDragStart: () => this.pickUp(),
      onDragMoveNotThrottled: (touch) => this.follow(touch),
      onMouseMove: (touch) => this.follow(touch),
      onDragEnd: (touch) => this.drop(touch),
      onClick: (touch) => {
        if (this.clickDrag) this.drop(touch);
        else this.clickDrag = this.pickUp();
      },
      onOuterTouch: (touch) => this.drop(touch),
    });
  }

  updateDragState({ animation }: { animation: string }): void {
    const { icon } = this.button;
    if (icon instanceof Spine && icon.getCurrentAnimationName() !== animation)
      icon.setAnimation(0, animation, true);
  }

  private pickUp(): boolean {
    if (this.freeFocus) return false;
    const { node, model, icon, price } = this.button;
    const { focusManager } = vandrel;
    model.onDragStart?.();
    const action = (next: Next) => {
      this.freeFocus = next;
      this.isCarried = true;
      focusManager.setEventNodes(node);
      price?.runAction(new FadeOut(SECONDS));
      icon.replaceParentSamePlace(getMovingNode(node)!, { keepScale: true });
    };
    const { dragControls: control, keepControls } = model;
    focusManager.display({ focus: 'toolbarItemDrag', control, keepControls, action });
    return this.isCarried;
  }

  private follow(touch: PointerTouch): void {
    if (!this.isCarried) return;
    const { icon, model } = this.button;
    icon.setPosition(icon.parent!.convertToNodeSpace(touch.getLocation()));
    model.onFollowPointer(touch);
  }

  private drop(touch: PointerTouch): void {
    if (!this.isCarried) return;
    const { icon, model } = this.button;
    this.isCarried = this.clickDrag = false;
    vandrel.focusManager.setEventNodes([]);
    if (model.dragAction?.(touch) && icon instanceof Spine) {
      icon.setAnimation(0, 'use');
      icon.setCompleteListenerOnce(() => {
        icon.setAnimation(0, 'idle', true);
        this.putBack();
      });
    } else this.putBack();
  }

  private putBack(): void {
    const { icon, content, price, settings } = this.button;
    icon.replaceParentSamePlace(content, { keepScale: true });
    const place = icon.positionFromAlignment(settings.iconPosition) as Point;
    const finish = () => {
      const { freeFocus } = this;
      this.freeFocus = undefined;
      freeFocus?.();
      price?.runAction(new FadeIn(SECONDS));
    };
    icon.runAction(new Spawn(new MoveTo(SECONDS, place), new ScaleTo(SECONDS, 1)).setFinalize(finish));
  }
}
