import type { Node } from '#engine';
import { EventEmitter } from '../../core/EventEmitter';
import { parseInterval } from '../../core/intervals';
import { vandrelEvents } from '../../core/vandrelEvents';
import { Flags } from '../../player/Flags';
import { vandrel } from '../../vandrel';
import { showStacked } from './showStacked';
import { VIPRewardedWindow } from './VIPRewardedWindow';
import type { VipRewardCallback } from './VipWait';

type Callback = () => void;

export type VIPStatus = { status: true; end: number } | { status: false; end?: undefined };

/** Players who pay well watch no videos: a short countdown gives them the same rewards. */
export class VipAdsAdapter extends EventEmitter<{ vip_status_changed: [] }> {
  /** US dollars within 30 days. */
  static readonly VIP_THRESHOLD = 29.99;

  constructor() {
    super();
    const adapt = () => this.adapt();
    vandrel.paymentsHistory.onAddPaymentListeners.vip = adapt;
    vandrel.subscription.on('update', adapt);
    vandrel.flags.on('change:monetization', adapt);
    adapt();
  }

  getVIPStatus(): VIPStatus {
    const { flags, subscription, paymentsHistory } = vandrel;
    if (flags.monetization !== Flags.MONETIZATION_REGULAR) return { status: false };
    if (subscription.isActive()) return { status: true, end: Date.now() + parseInterval('1 day') };
    const end = paymentsHistory.getVipEnd(VipAdsAdapter.VIP_THRESHOLD);
    return end ? { status: true, end } : { status: false };
  }

  isVIP(): boolean {
    return this.getVIPStatus().status;
  }

  adapt(): void {
    const manager = vandrel.rewardedAdsManager;
    // Asked anew for each request, since the status runs out without notice.
    manager.playRewarded = (limit, onSuccess, onFailure, retry) => {
      if (this.isVIP()) this.playRewardedVIP(limit, onSuccess, onFailure);
      else manager.playRewardedVideo(limit, onSuccess, onFailure, retry);
    };
    this.trigger('vip_status_changed');
  }

  playRewardedVIP(limit: string, onSuccess: Callback, onFailure: Callback): void {
    if (!vandrel.rewardedAdsManager.answerAtOnce(onSuccess, onFailure))
      this.playVipRewarded(limit, onSuccess, onFailure);
  }

  playVipRewarded(limit: string, onSuccess: Callback, onFailure: Callback): void {
    const { rewardedAdsManager, eventBus, adsLimits, user } = vandrel;
    let owed: number | undefined;
    const onReward = (price: number) => {
      owed = price;
    };
    const onClosed = () => {
      rewardedAdsManager._isAdRunning = false;
      // Coins and reward change hands in one step: an app that ends while the window closes has lost nothing.
      if (owed === undefined || (owed > 0 && !user.spendHard(vandrelEvents.SPENT.SKIP_VIP, owed))) {
        onFailure();
        return;
      }
      eventBus.trigger('taskEvent', 'WATCH_ADS');
      adsLimits.watch(limit);
      onSuccess();
    };
    rewardedAdsManager._isAdRunning = true;
    showStacked('VIPRewardWindow', () => this.createWindow(onReward), onClosed);
  }

  createWindow(onReward: VipRewardCallback): Node {
    return new VIPRewardedWindow(onReward);
  }

  /** The smallest whole amount of the store's currency that makes a VIP, as a price. */
  calculateMinimalVipSum(): string {
    const { payments } = connector;
    return payments.getTextPrice(Math.ceil(payments.convertPrice(VipAdsAdapter.VIP_THRESHOLD) + 0.01));
  }
}
