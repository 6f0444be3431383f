export { Activities } from './platform/Activities';
export { PlatformLogic } from './platform/PlatformLogic';
export { UserPermissions } from './platform/UserPermissions';
