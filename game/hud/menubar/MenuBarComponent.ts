import { BaseComponent } from '../../scenes/components/BaseComponent';
import { vandrel } from '../../vandrel';
import type { MenuBarItem, MenuBarItemConfig } from './MenuBarItem';

interface Repeated {
  item: MenuBarItem;
}

/** The row of counters: what the prefab asks while it builds them. */
export class MenuBarComponent extends BaseComponent {
  declare items: MenuBarItem[];

  override onCreate(): void {
    this.items = vandrel.menuBar.getSceneItems();
  }

  listItems(): MenuBarItem[] {
    return this.items;
  }
  getItemParams({ item }: Repeated): Repeated {
    return { item };
  }
  getControlName({ item }: Repeated): string {
    return item.getControlName();
  }
  getHiddenByDefault({ item }: Repeated): MenuBarItemConfig['hiddenByDefault'] {
    return item.config.hiddenByDefault;
  }
}
