/*
 * Provides the controller of a window that announces something in a title and a text and closes
 * when its button is clicked. Installing and uninstalling use the same record of components, so
 * what was registered is what gets removed.
 */
import { Messages, Prefab, PrefabWindowController } from '#game';

class StickersBookTransitionWindowController extends PrefabWindowController {
  override onCreate(): void {
    super.onCreate();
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

  onContinueClicked(): void {
    this.closeWindow();
  }
}

const components = { StickersBookTransitionWindowController };

export const install = () => Prefab.register(components);
export const uninstall = () => Prefab.unregister(components);
