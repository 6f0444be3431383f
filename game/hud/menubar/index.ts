export { GoldMenuBarItem } from './GoldMenuBarItem';
export { MenuBar } from './MenuBar';
export { MenuBarComponent } from './MenuBarComponent';
export { MenuBarItem, type MenuBarItemConfig } from './MenuBarItem';
export { MenuBarItemBehavior } from './MenuBarItemBehavior';
export { MenuBarItemController } from './MenuBarItemController';
export { MenuBarTextView } from './MenuBarTextView';
