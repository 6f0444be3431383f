import { overrideStyles } from '../../bundles/styleOverrides';
import type { VirtualJson } from '../../bundles/VirtualJson';
import { BaseComponent } from '../../scenes/components/BaseComponent';
import { resolveProperty } from '../../scenes/prefabs/references';
import type { Layout } from '../../ui/widgets/Layout';
import { vandrel } from '../../vandrel';
import type { MenuBarItem, MenuBarItemConfig } from './MenuBarItem';

interface Repeated {
  item: MenuBarItem;
}

/** For all items; under `items` stands what is different for one. */
interface ItemTheme {
  items?: Record<string, object>;
}

/** The row of counters: what the prefab asks while it builds them. */
export class MenuBarComponent extends BaseComponent<{ theme: unknown; itemTheme: unknown }, Layout> {
  declare items: MenuBarItem[];

  override onCreate(): void {
    this.items = vandrel.menuBar.getSceneItems();
  }

  override onResize(): void {
    this.node.reshape();
  }

  listItems(): MenuBarItem[] {
    return this.items;
  }
  getItemPrefab({ item }: Repeated): VirtualJson {
    return item.getPrefab();
  }
  getItemParams({ item }: Repeated): Repeated & { theme: object } {
    const { options, context } = this;
    const { items, ...common } = resolveProperty<ItemTheme>(options.itemTheme, context);
    const menuBarItem = overrideStyles(common, items?.[item.getName()], true);
    return { item, theme: { ...resolveProperty<object>(options.theme, context), menuBarItem } };
  }
  getControlName({ item }: Repeated): string {
    return item.getControlName();
  }
  getHiddenByDefault({ item }: Repeated): MenuBarItemConfig['hiddenByDefault'] {
    return item.config.hiddenByDefault;
  }
}
