import type { Next } from '../../core/ActionPlayer';
import { runCleaners } from '../../core/cleaners';
import { EventEmitter } from '../../core/EventEmitter';
import { parseInterval } from '../../core/intervals';
import { PseudoRandom } from '../../core/PseudoRandom';
import type { Timeout } from '../../core/Timeouts';
import { vandrelEvents } from '../../core/vandrelEvents';
import { RewardWindow } from '../../levels/rewards/RewardWindow';
import { windowStep } from '../../scenes/focus/windowStep';
import { AdsLimits } from '../../shop/ads/AdsLimits';
import { vandrel } from '../../vandrel';
import { WordGame } from '../../words/WordGame';
import { DATA, type FlyingType, TYPES } from './flyingOffers';

interface FlyingAdEvents {
  enable: [];
  disable: [];
  /** It leaves with a movement. */
  disappear: [];
  toggle: [visible: boolean];
  changeType: [];
}

/** Decides when the kite comes out, which offers a booster for a video to a player who is stuck. */
export class FlyingAd extends EventEmitter<FlyingAdEvents> {
  static readonly TYPES = TYPES;
  static readonly DATA = DATA;
  /** The rest after a click. */
  static readonly COOLDOWN = '15 seconds';
  static readonly GAMESCENE_DELAY = '1 minute';
  /** Duration of one flight, in game time. */
  static readonly DURATION = '45 seconds';
  static get DIDNT_CLICK_COOLDOWN(): string {
    return vandrel.config.debugMode ? '30 seconds' : '1 minutes';
  }

  enabled = false;
  /** It rests until then. */
  nextTime = 0;
  type?: FlyingType;
  /** The end of the flight. */
  timeout?: Timeout;
  /** Set in the console of a debug build: the next offer. */
  debugType?: FlyingType;

  constructor() {
    super();
    vandrel.focusManager.registerControl('flyingAd', (visible) => {
      if (this.enabled) this.trigger('toggle', visible);
    });
  }

  setGame(): void {
    vandrel.userStatus.on('inactive_very_short', () => this.update(), this);
  }

  onGameStop(): void {
    runCleaners(this);
  }

  /** With every new scene, before it builds its view. */
  reset(): void {
    this.disable();
    this.purge();
    this.type = undefined;
    if (vandrel.environment.isGameScene() && vandrel.config.type === 'board') {
      this.setDelay(parseInterval(FlyingAd.GAMESCENE_DELAY));
    }
  }

  getSkin(): string | undefined {
    return this.type === undefined ? undefined : DATA[this.type].skin;
  }

  // Coming and going

  isReady(): boolean {
    return Date.now() >= this.nextTime;
  }

  needUpdate(): boolean {
    return !this.enabled && this.isReady();
  }

  setDelay(ms: number): void {
    this.nextTime = Date.now() + ms;
  }

  update(): void {
    if (!this.needUpdate()) return;
    const type = this.selectType();
    if (type === undefined) return;
    this.setType(type);
    this.enable();
  }

  selectType(): FlyingType | undefined {
    const { debugType } = this;
    this.debugType = undefined;
    if (vandrel.config.debugMode && debugType !== undefined) return debugType;
    const fits = (type: FlyingType) =>
      DATA[type].filter() && vandrel.adsLimits.state(DATA[type].limit) === AdsLimits.STATE_READY;
    return PseudoRandom.mathChoose(Object.values(TYPES).filter(fits));
  }

  setType(type: FlyingType): void {
    if (type === this.type) return;
    this.type = type;
    this.trigger('changeType');
  }

  enable(): void {
    if (this.enabled || vandrel.focusManager.isFocused()) return;
    this.enabled = true;
    if (vandrel.environment.isGameScene()) {
      const giveUp = () => this.leave(FlyingAd.DIDNT_CLICK_COOLDOWN);
      this.timeout = vandrel.timeouts.setTimeout(giveUp, parseInterval(FlyingAd.DURATION));
    }
    this.trigger('enable');
  }

  disable(): void {
    if (!this.enabled) return;
    this.clearTimeout();
    this.enabled = false;
    this.trigger('disable');
  }

  clearTimeout(): void {
    vandrel.timeouts.clearTimeout(this.timeout);
    this.timeout = undefined;
  }

  private leave(rest: string): void {
    this.clearTimeout();
    this.setDelay(parseInterval(rest));
    this.enabled = false;
    this.trigger('disappear');
  }

  // The video

  isClickAvailable(): boolean {
    return this.enabled && !WordGame.currentGame?.counter.isActive();
  }

  onClick(): void {
    if (this.isClickAvailable()) this.playAds();
  }

  playAds(): void {
    const offer = DATA[this.type!];
    const action = (next: Next) => {
      const options = { event: vandrelEvents.EARN.FLYING, target: offer.target };
      const reward = () =>
        windowStep(() => new RewardWindow(offer.reward, options))(() => {
          offer.action?.();
          next();
        });
      this.leave(FlyingAd.COOLDOWN);
      vandrel.rewardedAdsManager.playRewarded(offer.limit, reward, next);
    };
    vandrel.focusManager.display({ focus: 'FlyingAdReward', action });
  }
}
