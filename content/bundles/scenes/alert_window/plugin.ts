import type { FrameHandle } from '#engine';
import {
  type AlertOptions,
  animateFrame,
  ComponentMap,
  ComponentUtils,
  type Layout,
  Messages,
  Prefab,
  PrefabBuilder,
  ScriptComponent,
  type UI,
  vandrel,
  WINDOW_STYLE,
  WindowComponent,
  type WindowNode,
  WindowPersons,
} from '#game';

const { resolveProperty } = PrefabBuilder;

/** For each layout. Wider than an upright screen, the text would shrink the whole window. */
const TEXT_WIDTHS = [490, 800, 800];
const TEXT_HEIGHT = 250;

class AlertWindowPropertySource extends ScriptComponent<{ args: unknown }> {
  declare alert: AlertOptions;

  override onCreate(): void {
    [this.alert] = resolveProperty<[AlertOptions]>(this.options.args, this.context);
  }

  getIcon(): FrameHandle | undefined {
    const { icons, icon } = this.alert;
    return icons && icon ? vandrel.bundles[icons]?.frames[icon] : undefined;
  }

  getTitle(): string {
    return Messages.get(this.alert.title);
  }

  getText(): string {
    return Messages.get(this.alert.text);
  }

  getDecors(): typeof WINDOW_STYLE.decors {
    return WINDOW_STYLE.decors;
  }

  getButtonText(): string {
    return Messages.get(this.alert.button);
  }

  getPerson(): ConstructorParameters<typeof WindowPersons>[0] {
    const { personLeft } = vandrel.bundles.alert_window!.jsons;
    return personLeft ? { json: personLeft } : { role: 'hero', emotion: 'sad' };
  }
}

/** Children follow a new layout before their parents, so the frame is laid around the new width. */
class AlertWindowText extends ScriptComponent<object, UI.LabelTTF> {
  override onResize(): void {
    const { node } = this;
    node.setDimensions(TEXT_WIDTHS[vandrel.resolution.mode]!, 0);
    node.fitTo(0, TEXT_HEIGHT);
    (node.parent as Layout).reshape();
  }
}

class AlertWindowController extends ScriptComponent<{ args: unknown; view: unknown }> {
  declare view: WindowNode;
  declare persons: WindowPersons;

  override onCreate(): void {
    this.view = resolveProperty<WindowNode>(this.options.view, this.context);
  }

  override onReady(): void {
    const { node, view } = this;
    const background = ComponentUtils.findChildByName(node, 'background')!;
    const source = ComponentMap.get(node, AlertWindowPropertySource)!;
    this.persons = new WindowPersons(source.getPerson(), view, [background]);
    animateFrame(view, background);
  }

  override onAfterResize(): void {
    this.persons.update();
  }

  override onShow(): void {
    vandrel.effects.fire('ui.window.open', this.view);
    this.persons.showUp();
  }

  override onClose(): void {
    vandrel.effects.fire('ui.window.close', this.view);
  }

  onButtonClicked(): void {
    const [{ onPressed }] = resolveProperty<[AlertOptions]>(this.options.args, this.context);
    onPressed?.();
    ComponentMap.get(this.view, WindowComponent)!.closeWindow();
  }
}

const components = { AlertWindowPropertySource, AlertWindowText, AlertWindowController };

export const install = () => Prefab.register(components);
export const uninstall = () => Prefab.unregister(components);
