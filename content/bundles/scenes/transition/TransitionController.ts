/*
 * Runs the curtain for a scene switch: show() closes it and then brings up the loading display,
 * and hide() opens it and then makes the node invisible. The parts are looked up once in
 * onAttach(), which also chooses the skin and the character's clips, so it has to come before
 * both. The movements themselves are left to the TransitionBehavior found from the same node.
 */
import type { Node } from '#engine';
import { ComponentUtils, ScriptComponent, type Spine, Transition, vandrel } from '#game';
import { TransitionBehavior } from './TransitionBehavior';

type Next = () => void;

/** The curtain between two scenes, as the scene switch sees it. */
export class TransitionController extends ScriptComponent {
  declare background: Spine;
  declare person: Spine;
  declare loading?: Node;
  declare loadingText?: Node;
  declare loadingAnimation?: Spine;
  declare showAnimation: string;
  declare hideAnimation: string;

  override onAttach(): void {
    const find = <T extends Node>(name: string) => ComponentUtils.findChildByName(this.node, name) as T;
    this.background = find('background');
    this.person = find('transitionPerson');
    this.loading = find('loading');
    this.loadingText = find('loadingText');
    this.loadingAnimation = find('loadingAnimation');
    const skins = this.background.listSkins();
    // The level walks through the skins in turn: with three skins, level 7 takes index 1. Without
    // any skins the default stays, which also avoids a remainder by zero.
    if (skins.length) this.background.setSkin(skins[vandrel.user.getVirtualLevel() % skins.length]!);
    this.behavior.loopBackground(this.background);
    // Without an animation to wait in, the character comes when the curtain closes over it.
    const waits = this.person.hasAnimation('idle');
    // A character that can idle pops up with its own 'open' clip while the curtain closes. One
    // that cannot uses the clip named like the curtain's movement.
    this.showAnimation = waits ? 'open' : 'close';
    this.hideAnimation = waits ? 'close' : 'open';
  }

  get behavior(): TransitionBehavior {
    return ComponentUtils.findComponent(this.node, TransitionBehavior)!;
  }

  getZOrder(): number {
    return Transition.ZORDER;
  }

  hasLoading(): boolean {
    return 'wait_transition_json' in vandrel.bundles.main!.jsons;
  }

  show(next: Next, silent = false): void {
    this.node.setVisible(true);
    vandrel.focusManager.compound(next, [
      (closed) => {
        this.behavior.showPerson(this.person, this.showAnimation, silent);
        this.behavior.closeBackground(this.background, closed, silent);
      },
      (shown) => {
        // Comes as the second step, so the loading display does not appear before the curtain
        // reports that it is closed.
        this.showLoading(silent);
        shown();
      },
    ]);
  }

  showLoading(silent = false): void {
    if (!this.loading) return;
    this.loading.setVisible(true);
    // A silent show stops the loading animation and leaves the text without its entrance.
    if (silent) this.loadingAnimation?.clearTrack(0);
    else if (this.loadingText) this.behavior.showLoadingText(this.loadingText);
  }

  hide(next: Next): void {
    // Nothing is on screen to be opened, so the switch goes on at once instead of waiting for an
    // animation.
    if (!this.node.visible) {
      next();
      return;
    }
    if (this.loading) this.behavior.hideLoading(this.loading, this.loadingText);
    this.behavior.hidePerson(this.person, this.hideAnimation);
    this.behavior.openBackground(this.background, () => {
      // Hidden after the opening has ended, because an invisible node would not show the movement;
      // next() then finds the curtain gone.
      this.node.setVisible(false);
      next();
    });
  }
}
