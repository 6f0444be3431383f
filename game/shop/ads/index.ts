export { AdsLimits } from './AdsLimits';
export { BannerAd } from './BannerAd';
export { RewardedAdOverlay } from './RewardedAdOverlay';
export { RewardedAdsManager } from './RewardedAdsManager';
export { RewardedVideoToolbarItem } from './RewardedVideoToolbarItem';
export { VIPRewardedWindow } from './VIPRewardedWindow';
export { VipAdsAdapter } from './VipAdsAdapter';
