import type { Node } from '#engine';
import {
  animateFrame,
  ComponentUtils,
  type Mission,
  Prefab,
  PrefabBuilder,
  ScriptComponent,
  type UI,
  vandrel,
  WindowComponent,
  type WindowNode,
} from '#game';

const { resolveProperty } = PrefabBuilder;

class MissionLastChanceWindowController extends ScriptComponent<{
  view: unknown;
  args: unknown;
  amount: unknown;
}> {
  private readonly view = resolveProperty<WindowNode & { stay?: boolean }>(this.options.view, this.context);
  private readonly mission = resolveProperty<[Mission]>(this.options.args, this.context)[0];

  private find<Found extends Node>(name: string): Found {
    return ComponentUtils.findChildByName(this.node, name) as Found;
  }

  override onReady(): void {
    const { view } = this;
    animateFrame(view, this.find('background'));
    // A slip of the thumb must not give a chest away.
    view.closeByHardwareBackButton = view.createListener(() => {
      if (vandrel.focusManager.checkEventNode(view)) this.onStay();
    });
  }

  override onShow(): void {
    const button = this.find<UI.Button>('stayButton');
    if (this.mission.hasLastChance()) button.enable();
    else button.disable();
    this.find<UI.LabelTTF>('amount').setString(resolveProperty<string>(this.options.amount, this.context));
    vandrel.effects.fire('ui.window.open', this.node);
  }

  onStay(): void {
    this.view.stay = this.mission.hasLastChance();
    this.onQuit();
  }

  onQuit(): void {
    WindowComponent.closeIfOpen(this.view);
  }

  override onClose(): void {
    vandrel.effects.fire('ui.window.close', this.view);
  }
}

const components = { MissionLastChanceWindowController };

export const install = () => Prefab.register(components);
export const uninstall = () => Prefab.unregister(components);
