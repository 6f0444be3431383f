/** What is watched. */
import { EMPTY_FUNCTION } from '../../core/callbacks';
import { EventEmitter, type NoEvents } from '../../core/EventEmitter';

type Callback = () => void;
type Fields = Record<string, unknown>;

export class RewardedAdsManager extends EventEmitter<NoEvents> {
  adIsRunning = false;
  showInterstitial(_options: Fields, callback: Callback = EMPTY_FUNCTION): void {
    callback();
  }
  showPreroll(callback: Callback): void {
    callback();
  }
  playRewarded(_limit: string, _onSuccess: Callback, onFailure: Callback, _retry?: Callback): void {
    onFailure();
  }
}

export class AdsLimits extends EventEmitter<{ update: [] }> {
  /** Of a type of ads: unavailable. */
  state(_type: string): number {
    return 0;
  }
}

export class VipAdsAdapter {}

export class BannerAd {
  getSafePadding(): { bottom: number } | undefined {
    return undefined;
  }
  doResize(): void {}
  check(): void {}
  updateStablePadding(): void {}
}
