import { parseInterval } from '../../core/intervals';
import { clamp } from '../../core/texts';
import { vandrelEvents } from '../../core/vandrelEvents';
import { registerToolbarItem, ToolbarItem } from '../../hud/toolbar';
import { RewardWindow } from '../../levels/rewards/RewardWindow';
import { RewardsConfig } from '../../player/rewards/RewardsConfig';
import { windowStep } from '../../scenes/focus/windowStep';
import { vandrel } from '../../vandrel';
import { receiveBoughtRewards } from '../products/showBoughtRewards';
import { AdsLimits } from './AdsLimits';

/** Coins for a video: most for the first one, fewer for each that follows. */
export class RewardedVideoToolbarItem extends ToolbarItem {
  static readonly TIMEOUT = '1 minute';
  static readonly REWARD_CURRENCY = 'hard';

  nextTime = 0;
  watchCount?: number;

  constructor() {
    super(ToolbarItem.REWARDED_VIDEO);
    vandrel.adsLimits.on('update', () => this.update());
    this.update();
  }

  isAvailable(): boolean {
    const waitMs = this.nextTime - Date.now();
    // A longer wait is left over from a clock that has been set back.
    const isResting = waitMs >= 0 && waitMs <= parseInterval(RewardedVideoToolbarItem.TIMEOUT);
    return !isResting && vandrel.adsLimits.state(AdsLimits.TYPES.TOOLBAR) === AdsLimits.STATE_READY;
  }

  update(): void {
    if (this.isAvailable()) this.enable();
    else this.disable();
    const count = vandrel.adsLimits.getWatchCount(AdsLimits.TYPES.TOOLBAR);
    if (count === this.watchCount) return;
    this.watchCount = count;
    this.onChangeStateListener();
  }

  override enable(): void {
    if (this.enabled) return;
    super.enable();
    this.mark();
  }

  getReward(justWatched = false): { hard: number } {
    const ladder = RewardsConfig.RewardedVideoToolbar[RewardedVideoToolbarItem.REWARD_CURRENCY];
    const step = vandrel.adsLimits.getWatchCount(AdsLimits.TYPES.TOOLBAR) - (justWatched ? 1 : 0);
    return { hard: ladder[clamp(step, 0, ladder.length - 1)]! };
  }

  override getText(): string {
    return `+${this.getReward().hard}$$`;
  }

  override onClick(): void {
    this.disable();
    // After a video the ad network's next report brings the button back. For a VIP none comes.
    const onFailure = () => {
      if (vandrel.vipAdsAdapter.isVIP()) this.update();
    };
    vandrel.rewardedAdsManager.playRewarded(AdsLimits.TYPES.TOOLBAR, () => this.giveReward(), onFailure);
  }

  giveReward(): void {
    this.nextTime = Date.now() + parseInterval(RewardedVideoToolbarItem.TIMEOUT);
    const event = `${vandrelEvents.EARN.VIDEO}_toolbar`;
    // Paid now: the window may have to wait for the screen.
    const rewards = receiveBoughtRewards(this.getReward(true), event);
    vandrel.dataLoader.processSaveQueue();
    const action = windowStep(() => new RewardWindow(rewards));
    vandrel.focusManager.displayWhenFreeFocus({ focus: 'RewardedAdToolbarReward', action });
  }
}

registerToolbarItem('RewardedVideoToolbarItem', () => new RewardedVideoToolbarItem());
