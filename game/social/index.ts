export { Activities } from './Activities';
export { PlatformLogic } from './PlatformLogic';
export { UserPermissions } from './UserPermissions';
