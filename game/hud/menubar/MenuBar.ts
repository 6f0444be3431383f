import type { Next } from '../../core/ActionPlayer';
import { vandrel } from '../../vandrel';
import { GoldMenuBarItem } from './GoldMenuBarItem';
import { MenuBarItem, type MenuBarItemConfig, type MenuBarItemName } from './MenuBarItem';

/** The other controls have left by then. */
const FORCE_DELAY_MS = 500;

/** The row of counters at the top of a scene. The items last for the whole run, their views for one scene. */
export class MenuBar {
  readonly items = MenuBar.listItems().map((config) => new (config.modelClass ?? MenuBarItem)(config));

  static listItems(): MenuBarItemConfig[] {
    return vandrel.config.demoMode ? [] : [vandrel.AvatarMenuBarItem, GoldMenuBarItem];
  }

  /** Once for each scene: it wakes the items that it gives. */
  getSceneItems(): MenuBarItem[] {
    if (vandrel.environment.isEditorScene()) return [];
    this.clean();
    const items = this.items.filter((item) => item.isAvailableOnScene());
    for (const item of items) item.init();
    return items;
  }

  /** Points the player at an item. False when the screen is not free. */
  showForce(name: MenuBarItemName): boolean {
    const { focusManager, forces, timeouts } = vandrel;
    const item = this.items.find((one) => one.getName() === name);
    if (!item) return false;
    let isStarted = false;
    const wait = (next: Next) => {
      isStarted = true;
      timeouts.setTimeout(next, FORCE_DELAY_MS);
    };
    const point = (next: Next) => {
      const { force } = item.config;
      if (force) item.onShowForce(force);
      // There is none when it was shown before or the item is not on the screen, and nobody would close it.
      if (item.isForceRunning()) forces.onceForceClosed = next;
      else next();
    };
    const control = item.getControlName();
    focusManager.display({ focus: `${name}MenuBarItemForce`, control, actions: [wait, point] });
    return isStarted;
  }

  stopItems(): void {
    for (const item of this.items) item.stop();
  }

  clean(): void {
    for (const item of this.items) item.clean();
  }
}
