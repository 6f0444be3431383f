import type { Node } from '#engine';
import { accumulate } from '../../core/callbacks';
import { getMovingNode } from '../../media/runningScene';
import { KEY } from '../../ui/input/keys';
import type { PointerHandler } from '../../ui/input/PointerHandler';
import { onClick } from '../../ui/input/pointers';
import { Tooltip, type TooltipOptions } from '../../ui/widgets/Tooltip';
import { vandrel } from '../../vandrel';

/** Opens the tooltip of a node at a tap. There is one at most, and whatever the player does next closes it. */
export class TooltipManager {
  /** Until it is gone from the screen. */
  active?: Tooltip;
  private readonly handlers = new WeakMap<Node, PointerHandler>();
  /** Its bubble was open when the finger came down. However long the finger stays, this tap only closes it. */
  private pressedTarget?: Node;

  constructor() {
    const { inputDispatcher, focusManager } = vandrel;
    inputDispatcher.on('pointerdown', (touch) => {
      this.pressedTarget = this.active?.target;
      if (!this.active?.isTouchOnHelpButton(touch)) this.onClick();
    });
    inputDispatcher.on('keyreleased', (code) => {
      if (code === KEY.escape) this.onClick();
    });
    inputDispatcher.on('mousescroll', () => this.onClick());
    focusManager.on('changeFocus', () => {
      if (!this.active?.options.control) this._hide();
    });
  }

  create(node: Node, options: TooltipOptions = {}): void {
    this.remove(node);
    node.baseScaleX = node.scaleX;
    node.baseScaleY = node.scaleY;
    const { clickableArea, interactiveScale } = options;
    const handler = onClick(
      node,
      (touch) => {
        if (vandrel.forces.isRunningForce()) vandrel.forces.closeRunningForce();
        const isToClose = node === this.pressedTarget && !options.forceShow;
        if (!isToClose && (!clickableArea || clickableArea.hasTouch(touch))) this.onClick(node, options);
      },
      { interactiveScale, effect: 'ui.button.click' },
    );
    this.handlers.set(node, handler);
  }

  /** A bubble that is open stays. */
  remove(node: Node): void {
    this.handlers.get(node)?.remove();
    this.handlers.delete(node);
  }

  /** Toggles the node's bubble; without a node it only closes. Of the calls in one turn the last one counts. */
  readonly onClick = accumulate(0, (node?: Node, options: TooltipOptions = {}) => {
    const isNew = node !== this.active?.target;
    this._hide();
    if (node?.running && (isNew || options.forceShow)) this._show(node, options);
  });

  hide(node: Node): void {
    if (this.active?.target === node) this._hide();
  }

  clear(): void {
    this.active?.removeFromParent();
  }

  _show(node: Node, options: TooltipOptions): void {
    const layer = getMovingNode();
    if (!layer) return;
    const tooltip = new Tooltip(node, options);
    this.active = tooltip;
    tooltip.addCleaner(() => {
      if (this.active === tooltip) this.active = undefined;
    });
    layer.addChild(tooltip);
  }

  _hide(): void {
    this.active?.hide();
  }
}
