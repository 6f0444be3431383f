import type { FrameHandle } from '#engine';
import {
  type AlertOptions,
  animateFrame,
  ComponentMap,
  ComponentUtils,
  Messages,
  Prefab,
  PrefabBuilder,
  ScriptComponent,
  vandrel,
  WINDOW_STYLE,
  WindowComponent,
  type WindowNode,
  WindowPersons,
} from '#game';

const { resolveProperty } = PrefabBuilder;

/** For each layout. Wider than an upright screen, the text would shrink the whole window. */
const TEXT_WIDTHS = [490, 800, 800];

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

  getTextBox(): { width: number } {
    return { width: TEXT_WIDTHS[vandrel.resolution.mode]! };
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

const components = { AlertWindowPropertySource, AlertWindowController };

export const install = () => Prefab.register(components);
export const uninstall = () => Prefab.unregister(components);
