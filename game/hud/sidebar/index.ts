export { ExpeditionIcon } from './ExpeditionIcon';
export { InviteIcon } from './InviteIcon';
export {
  KingsCupExtraBarIconViewController,
  KingsCupExtraBarIconViewPropertySource,
} from './KingsCupExtraBarIcon';
export { OfferIcon, type OfferWithIcon } from './OfferIcon';
export { type IconBar, registerSideBarIcon, SideBar } from './SideBar';
export { findSideBar, SideBarController } from './SideBarController';
export { FakeSideBarIcon, type IconProgress, SideBarIcon, type SideBarIconOptions } from './SideBarIcon';
export { SideBarIconBehavior } from './SideBarIconBehavior';
export { SideBarIconController } from './SideBarIconController';
export { SideBarProgressBehavior, SideBarProgressController } from './SideBarProgressController';
export { SideBarSlotController } from './SideBarSlotController';
export { TeaserIcon } from './TeaserIcon';
export { TreasureBagIcon } from './TreasureBagIcon';
