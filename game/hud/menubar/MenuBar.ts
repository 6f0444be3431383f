import { vandrel } from '../../vandrel';
import { GoldMenuBarItem } from './GoldMenuBarItem';
import { MenuBarItem, type MenuBarItemConfig } from './MenuBarItem';

/** The row of counters at the top of a scene. The items last for the whole run, their views for one scene. */
export class MenuBar {
  readonly items = MenuBar.listItems().map((config) => new MenuBarItem(config));

  static listItems(): MenuBarItemConfig[] {
    return vandrel.config.demoMode ? [] : [GoldMenuBarItem];
  }

  /** Once for each scene: it wakes the items that it gives. */
  getSceneItems(): MenuBarItem[] {
    if (vandrel.environment.isEditorScene()) return [];
    this.clean();
    const items = this.items.filter((item) => item.isAvailableOnScene());
    for (const item of items) item.init();
    return items;
  }

  stopItems(): void {
    for (const item of this.items) item.stop();
  }

  clean(): void {
    for (const item of this.items) item.clean();
  }
}
