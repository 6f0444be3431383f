import { easeBackIn, easeBackOut, type Node, ScaleTo } from '#engine';
import { BaseComponent } from '../../scenes/components/BaseComponent';
import { resolveProperty } from '../../scenes/prefabs/references';
import type { Button } from '../../ui/widgets/Button';
import { vandrel } from '../../vandrel';
import { type SceneDecor, SceneDecors } from '../skins/SceneDecors';
import type { ControlButton } from './ControlButtons';

declare module '../skins/SkinManager' {
  interface SkinSlots {
    controlButton: SceneDecor;
  }
}

const SECONDS = 0.2;
const SMALL = 0.3;

/** Ties one button of the upper right corner to its descriptor. */
export class ControlButtonComponent extends BaseComponent<{ logic?: unknown }, Button> {
  declare logic: ControlButton;
  showed = true;

  override onCreate(): void {
    this.logic = resolveProperty(this.options.logic, this.context);
  }

  override onAttach(): void {
    const { logic, node } = this;
    node.name = logic.name;
    SceneDecors.add(node, vandrel.skins.getSlot('controlButton', { target: node }));
    if (!logic.updateAttention) return;
    // The last button made hears of it; its listener falls silent with its scene.
    logic.onUpdateAttention = node.createListener((on: boolean) => node.setAttention(on));
    logic.updateAttention();
  }

  onClicked(): void {
    this.logic.onClicked.call(this.node);
  }

  refresh(): void {
    const { isAvailable } = this.logic;
    if (!isAvailable) return;
    if (isAvailable.call(this.node as Node)) this.showUp();
    else this.hide();
  }

  showUp(): void {
    if (this.showed) return;
    this.showed = true;
    this.node.setScale(SMALL);
    this.node.runAction(new ScaleTo(SECONDS, 1).easing(easeBackOut()));
  }

  hide(): void {
    if (!this.showed) return;
    this.showed = false;
    const { node } = this;
    node.runAction(new ScaleTo(SECONDS, SMALL).easing(easeBackIn()).setFinalize(() => node.setScale(0)));
  }
}
