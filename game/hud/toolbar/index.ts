export { registerToolbarItem, Toolbar } from './Toolbar';
export { ToolbarController } from './ToolbarController';
export { ToolbarItem, type ToolbarItemType } from './ToolbarItem';
export { ToolbarItemController } from './ToolbarItemController';
