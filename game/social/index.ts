export { PlatformLogic } from './PlatformLogic';
