import { connector } from '../core/connector';
import { CODE_SUCCEED } from '../core/constants';
import { ERRORS } from '../core/errors';
import { once } from '../core/utils/callbacks';
import { parseInterval } from '../core/utils/values';
import { EVENTS } from '../metrics/events';
import type { AdsManager } from './AdsManager';
import { type AdCode, AdsPlugin, type AdType } from './AdsPlugin';
import { AdUnit, SHOW_ERRORS } from './AdUnit';

export interface PlayInfo {
  /** The network's own answer. */
  raw?: unknown;
}

export type WaterfallCallback = (code: AdCode, plugin?: AdsPlugin, info?: PlayInfo) => void;
type PlayEnd = (code: AdCode, info?: PlayInfo) => void;

const { SHOW_REWARDED, SHOW_INTERSTITIAL } = ERRORS;

/** After these results the next network has its turn. */
export const FALLBACK_ERRORS: readonly AdCode[] = [
  ERRORS.NOT_CONNECTED,
  SHOW_REWARDED.AD_EXPIRED,
  ...[SHOW_REWARDED, SHOW_INTERSTITIAL].flatMap((errors) => [
    errors.NOT_SUPPORTED,
    errors.NO_ADS,
    errors.NOT_CONFIGURED,
    errors.THROTTLED,
  ]),
];

/** After these results an ad has been seen. */
export const IMPRESSION_CODES: readonly AdCode[] = [CODE_SUCCEED, SHOW_REWARDED.CLOSED_BY_USER];

/** One request for a video, on its way through the networks. */
export class Waterfall {
  /** Ends the ad that plays. Absent while none does. */
  forceEnd?: () => void;
  private hasBegun = false;

  constructor(
    private readonly manager: AdsManager,
    readonly name: AdType,
  ) {}

  /** Networks with a loaded ad come first; the others get their turn only when none of those has played. */
  run(callback: WaterfallCallback): void {
    const { manager, name } = this;
    const playable = manager.listPlayable(name);
    const ready = manager.sortReadyPlugins(playable, name);
    const queue = [...ready, ...playable.filter((plugin) => !ready.includes(plugin))];

    const end: WaterfallCallback = (code, plugin, info) => {
      if (this.hasBegun) manager.trigger(`${name}:end`, code === CODE_SUCCEED, plugin!.pluginName);
      callback(code, plugin, info);
    };
    const tryPlugin = (plugin: AdsPlugin) =>
      this.playPlugin(plugin, (code, info) => {
        const next = FALLBACK_ERRORS.includes(code) && queue.shift();
        if (next) tryPlugin(next);
        else end(code, plugin, info);
      });
    tryPlugin(queue.shift()!);
  }

  playPlugin(plugin: AdsPlugin, done: PlayEnd): void {
    const { manager, name } = this;
    const unit = manager.getAdUnit(plugin, name);
    manager.trigger(`${name}:loading`, plugin.pluginName);
    unit.cache((loadCode) => {
      manager.trigger(`${name}:loaded`, loadCode === CODE_SUCCEED, plugin.pluginName);
      if (loadCode !== CODE_SUCCEED) {
        done(SHOW_ERRORS[name].NO_ADS);
        return;
      }
      if (!this.hasBegun) {
        this.hasBegun = true;
        manager.trigger(`${name}:begin`, plugin.pluginName);
      }
      this.playAd(plugin, (code, info) => {
        this.cacheAfterPlay(plugin);
        done(code, info);
      });
      // Some networks load the next ad while this one plays.
      unit.cache();
    });
  }

  playAd(plugin: AdsPlugin, done: PlayEnd): void {
    const { manager, name } = this;
    const { pluginName } = plugin;
    const errors = SHOW_ERRORS[name];
    const unit = manager.getAdUnit(plugin, name);
    const countImpression = once(() => manager.onImpressionEvent(plugin, name));
    let isEnded = false;

    const end = (answer: AdCode, raw?: unknown) => {
      if (!plugin.customImpressionEvent && IMPRESSION_CODES.includes(answer)) countImpression();
      if (isEnded) return;
      isEnded = true;
      this.forceEnd = undefined;
      let code = answer;
      if (code === errors.FORCIBLY_CLOSED) {
        unit.stop();
        // The player has waited for a network that went silent, and must not lose by it.
        code = name === AdsPlugin.REWARDED ? CODE_SUCCEED : errors.CLOSED_BY_USER;
      }
      manager.trigger(`${name}:close`, code === CODE_SUCCEED, pluginName);
      if (name === AdsPlugin.REWARDED && code === CODE_SUCCEED)
        manager.trigger('rewarded:reward', pluginName);
      done(code, { raw });
    };

    const retry = (code: AdCode, raw: unknown) => {
      console.log('[connector] Ad error, trying again', code);
      unit.cache((loadCode) => {
        console.log('[connector] Ad cached after error result:', loadCode === CODE_SUCCEED);
        manager.trigger(
          'stream:logs',
          `ad_retry_c_${shortCode(code)}__${String(loadCode).replace(/^ads_loading_/, '')}`,
        );
        if (isEnded) return;
        if (loadCode !== CODE_SUCCEED) {
          end(errors.NO_ADS, raw);
          return;
        }
        unit.play((secondCode, secondRaw) => {
          manager.trigger('stream:logs', `ad_retry_p_${shortCode(code)}__${shortCode(secondCode)}`);
          end(secondCode, secondRaw);
        });
      });
    };
    const retryOnce = once(retry);

    plugin.lastAdStartTime = Date.now();
    this.forceEnd = () => end(errors.FORCIBLY_CLOSED);
    manager.trigger(`${name}:start`, pluginName);
    connector.metrics.logEvent(`${EVENTS.ADS.START}${name}_${pluginName}`);
    unit.play((code, raw) => {
      if (AdUnit.RETRY_CODES.includes(code) && !isEnded && !unit.isThrottled()) retryOnce(code, raw);
      else end(code, raw);
    });
  }

  private cacheAfterPlay(plugin: AdsPlugin): void {
    for (const unit of this.manager.listAdUnits(plugin)) {
      const mustRest = unit.name === this.name && plugin.cantLoadAfterPlay;
      setTimeout(() => unit.cache(), mustRest ? parseInterval(AdUnit.LOAD_AFTER_PLAY_TIME) : 0);
    }
  }
}

/** The names of metrics have little room. */
export function shortCode(code: AdCode): string {
  return String(code).replace('error', 'e').replace('rewarded', 'r').replace('interstitial', 'i');
}
