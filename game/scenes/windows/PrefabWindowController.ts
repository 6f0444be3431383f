import type { Node } from '#engine';
import { ComponentMap } from '../../media/ComponentMap';
import { vandrel } from '../../vandrel';
import { ComponentUtils } from '../components/ComponentUtils';
import { ScriptComponent } from '../components/ScriptComponent';
import type { WindowNode } from '../components/WindowNode';
import { PrefabBuilder } from '../prefabs/PrefabBuilder';
import { WindowComponent } from './WindowComponent';

/** The base of what drives a prefab window. Its sounds, its closing and its way to follow a turn of the phone are here. */
export class PrefabWindowController<Options extends object = object> extends ScriptComponent<
  Options & { view: unknown }
> {
  declare view: WindowNode;

  override onCreate(): void {
    this.view = PrefabBuilder.resolveProperty<WindowNode>(this.options.view, this.context);
  }

  override onShow(): void {
    if (!this.view.isRebuilt) vandrel.effects.fire('ui.window.open', this.node);
  }

  override onClose(): void {
    vandrel.effects.fire('ui.window.close', this.view);
  }

  find<Found extends Node = Node>(name: string): Found | undefined {
    return ComponentUtils.findChildByName(this.node, name) as Found | undefined;
  }

  closeWindow(): void {
    WindowComponent.closeIfOpen(this.view);
  }

  /** Builds the content anew, with a new controller. */
  protected rebuild(isNeeded = () => true): void {
    const { view } = this;
    const build = () => {
      if (view.closed || !isNeeded()) return;
      view.removeAllChildren();
      view.onWindowLoaded!(...(view._windowArgs ?? []));
      view.isRebuilt = true;
      ComponentMap.get(view, WindowComponent)!.displayWindow();
      view.isRebuilt = false;
    };
    // Not while the tree is being walked for its hooks.
    setTimeout(this.node.createListener(build), 0);
  }
}
