import { type Action, type Node, ScaleTo, Spawn } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { countTo } from '../../media/animations/countTo';
import { collectPulse, pulse } from '../../media/animations/moves';
import { Spine } from '../../media/Spine';
import { ScriptComponent } from '../../scenes/components/ScriptComponent';
import { FONTS } from '../../ui/styles/fonts';
import { vandrel } from '../../vandrel';
import { type SceneDecor, SceneDecors } from '../skins/SceneDecors';
import type { MenuBarTextView } from './MenuBarTextView';

declare module '../skins/SkinManager' {
  interface SkinSlots {
    menuBarItem: SceneDecor;
  }
}

interface Options {
  /** The colour is a skin of the sparks; the place is counted from the icon. */
  sparks: { color: string; x: number; y: number };
  deltaDy: number;
  amountPulseScale: number;
}

const PLUS_SECONDS = 0.2;

/** How a counter moves. */
export class MenuBarItemBehavior extends ScriptComponent<Options> {
  countAction?: Action;

  decorate(node: Node, name: string): void {
    SceneDecors.add(node, vandrel.skins.getSlot('menuBarItem', { name }));
  }

  animateIcon(icon: Node, count: number, withSparks: boolean): void {
    collectPulse(icon, count);
    if (!withSparks) return;
    const { color, x, y } = this.options.sparks;
    const sparks = new Spine(bundles.animations_library!.jsons.sparks_json!);
    sparks.setSkin(color);
    sparks.setAnimation(0, count > 1 ? 'multiple' : 'single');
    sparks.setCompleteListenerRemove();
    sparks.setPosition(icon.x + x, icon.y + y);
    this.node.addChild(sparks);
  }

  countAmount(text: MenuBarTextView, target: number, duration: number): void {
    this.stopCount(text);
    const swell = pulse(text, { duration, scaleRate: this.options.amountPulseScale });
    this.countAction = text.runAction(new Spawn(countTo(text, target, { duration }), swell));
  }

  stopCount(text: MenuBarTextView): void {
    if (this.countAction && !this.countAction.isDone()) text.stopAction(this.countAction);
    this.countAction = undefined;
    text.setScale(text.baseScale);
  }

  showDelta(delta: number, x: number): void {
    const font = FONTS.MENUBAR_TEXT_DELTA;
    vandrel.aims.showDelta(delta, this.node, { x, y: this.options.deltaDy, font });
  }

  togglePlusButton(button: Node, visible: boolean, silent: boolean): void {
    const scale = visible ? (button.baseScale ?? 1) : 0;
    button.stopAllActions();
    if (silent) button.setScale(scale);
    else button.runAction(new ScaleTo(PLUS_SECONDS, scale));
  }
}
