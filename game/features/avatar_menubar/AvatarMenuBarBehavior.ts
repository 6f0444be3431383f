/*
 * Dresses the avatar's menu bar item and moves its progress bar, with the looks taken from the
 * current skin. AvatarMenuBarController finds it on its own node, calls decorate when it attaches
 * and animateProgress whenever the experience changes.
 */
import type { Node } from '#engine';
import type { ScaledProgressBar } from '../../hud/bars/ScaledProgressBar';
import { type SceneDecor, SceneDecors } from '../../hud/skins/SceneDecors';
import { ScriptComponent } from '../../scenes/components/ScriptComponent';
import { vandrel } from '../../vandrel';

declare module '../../hud/skins/SkinManager' {
  interface SkinSlots {
    menuBarLevelItem: SceneDecor;
    expFlyFinishEffect: string;
  }
}

/** How the avatar's item moves. */
export class AvatarMenuBarBehavior extends ScriptComponent {
  decorate(node: Node): void {
    SceneDecors.add(node, vandrel.skins.getSlot('menuBarLevelItem'));
  }

  animateProgress(bar: ScaledProgressBar, amount: number, goal: number): void {
    const effect = vandrel.skins.getSlot('expFlyFinishEffect');
    // Without an effect in this slot only the bar moves.
    if (effect) vandrel.effects.fire(effect);
    bar.setGoal(goal);
    bar.setPercentage(amount, { animated: true });
  }
}
