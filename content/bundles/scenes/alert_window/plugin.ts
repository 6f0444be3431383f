/*
 * Fills a message window from the alert passed as its first argument. The property source reads
 * that alert once on creation and turns it into icon, texts and person, while the controller
 * borrows the person and handles the button.
 */
import type { FrameHandle } from '#engine';
import {
  type AlertOptions,
  ComponentMap,
  Messages,
  MessageWindowController,
  MessageWindowText,
  type Persons,
  Prefab,
  PrefabBuilder,
  ScriptComponent,
  vandrel,
} from '#game';

const { resolveProperty } = PrefabBuilder;

class AlertWindowPropertySource extends ScriptComponent<{ args: unknown }> {
  declare alert: AlertOptions;

  override onCreate(): void {
    [this.alert] = resolveProperty<[AlertOptions]>(this.options.args, this.context);
  }

  getIcon(): FrameHandle | undefined {
    const { icons, icon } = this.alert;
    // Without a bundle name, a frame name or a loaded bundle there is simply no icon.
    return icons && icon ? vandrel.bundles[icons]?.frames[icon] : undefined;
  }

  getTitle(): string {
    return Messages.get(this.alert.title);
  }

  getText(): string {
    return Messages.get(this.alert.text);
  }

  getButtonText(): string {
    return Messages.get(this.alert.button);
  }

  getPerson(): Persons {
    const { personLeft } = vandrel.bundles.alert_window!.jsons;
    // Falls back to the sad hero when the bundle has no `personLeft`.
    return personLeft ? { json: personLeft } : { role: 'hero', emotion: 'sad' };
  }
}

class AlertWindowText extends MessageWindowText {
  protected readonly widths = [490, 800, 800];
  protected readonly height = 250;
}

class AlertWindowController extends MessageWindowController {
  protected getPerson(): Persons {
    // Needs the property source on the same node; without it this throws.
    return ComponentMap.get(this.node, AlertWindowPropertySource)!.getPerson();
  }

  onButtonClicked(): void {
    const [{ onPressed }] = resolveProperty<[AlertOptions]>(this.options.args, this.context);
    // Runs before the window closes, so an exception in the callback would leave it open.
    onPressed?.();
    this.closeWindow();
  }
}

const components = { AlertWindowPropertySource, AlertWindowText, AlertWindowController };

export const install = () => Prefab.register(components);
export const uninstall = () => Prefab.unregister(components);
