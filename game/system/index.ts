export { PlayInTwoTabs } from './twotabs/PlayInTwoTabs';
export { TwoTabsWindow } from './twotabs/TwoTabsWindow';
