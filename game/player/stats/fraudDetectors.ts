import { EventEmitter } from '../../core/EventEmitter';
import { parseInterval } from '../../core/intervals';
import { vandrel } from '../../vandrel';

const VIDEOS = ['rewarded', 'interstitial'] as const;

/** Watches for one sign of false traffic. */
export class Detector extends EventEmitter<{ hit: [count?: number]; reset: [] }> {
  /** So many hits in a row make a cheater. */
  readonly config = { threshold: 3 };

  protected judge(isSuspect: boolean): void {
    this.trigger(isSuspect ? 'hit' : 'reset');
  }
}

function onImpression(listener: (kind: (typeof VIDEOS)[number]) => void): void {
  for (const kind of VIDEOS) connector.ads.on(`${kind}:impression`, () => listener(kind));
}

/** An impression that the game has not asked for. */
export class UnplacedAdsFraud extends Detector {
  constructor() {
    super();
    onImpression(() => this.judge(!vandrel.rewardedAdsManager.getRunningAdLimit()));
  }
}

/** An impression of a video that has not begun. */
export class UnstartedAdsFraud extends Detector {
  static readonly WINDOW = '15 minutes';

  constructor() {
    super();
    const lastStarts = { rewarded: -Infinity, interstitial: -Infinity };
    for (const kind of VIDEOS) {
      connector.ads.on(`${kind}:start`, () => {
        lastStarts[kind] = Date.now();
      });
    }
    onImpression((kind) =>
      this.judge(Date.now() - lastStarts[kind] > parseInterval(UnstartedAdsFraud.WINDOW)),
    );
  }
}

/** An impression of an ad that this player cannot have. */
export class BlockedAdsFraud extends Detector {
  constructor() {
    super();
    onImpression(() => {
      const { rewardedAdsManager, adsLimits, AdsLimits } = vandrel;
      const limit = rewardedAdsManager.getRunningAdLimit();
      if (!limit) return;
      const state = adsLimits.state(limit);
      const isTooEarly = state === AdsLimits.STATE_UNAVAILABLE && limit !== AdsLimits.TYPES.PREROLL;
      this.judge(isTooEarly || state === AdsLimits.STATE_DISABLED);
    });
  }
}

/** Coming back again and again without playing. */
export class LowLevelSessionsFraud extends Detector {
  constructor() {
    super();
    connector.metrics.on('startSession', ({ session }) => {
      const passedLevels = vandrel.user.getHumanReadableNumber() - 1;
      if (session) this.judge(passedLevels <= 1);
    });
  }
}
