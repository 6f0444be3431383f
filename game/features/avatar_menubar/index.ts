export { AvatarMenuBarBehavior } from './AvatarMenuBarBehavior';
export { AvatarMenuBarController } from './AvatarMenuBarController';
export { AvatarMenuBarItem, type GameLevel } from './AvatarMenuBarItem';
