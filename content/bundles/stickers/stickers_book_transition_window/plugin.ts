import {
  ComponentMap,
  Messages,
  Prefab,
  PrefabBuilder,
  ScriptComponent,
  vandrel,
  WindowComponent,
  type WindowNode,
} from '#game';

class StickersBookTransitionWindowController extends ScriptComponent<{ view: unknown }> {
  declare view: WindowNode;

  override onCreate(): void {
    this.view = PrefabBuilder.resolveProperty<WindowNode>(this.options.view, this.context);
    this.view.withShadow = true;
  }

  getTitle(): string {
    return Messages.get('StickersBookTransitionWindow.title');
  }

  getText(): string {
    return Messages.get('StickersBookTransitionWindow.text');
  }

  getButtonText(): string {
    return Messages.get('StickersBookTransitionWindow.continue');
  }

  override onShow(): void {
    vandrel.effects.fire('ui.window.open', this.node);
  }

  override onClose(): void {
    vandrel.effects.fire('ui.window.close', this.node);
  }

  onContinueClicked(): void {
    ComponentMap.get(this.view, WindowComponent)!.closeWindow();
  }
}

const components = { StickersBookTransitionWindowController };

export const install = () => Prefab.register(components);
export const uninstall = () => Prefab.unregister(components);
