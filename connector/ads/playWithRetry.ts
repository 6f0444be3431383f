/*
 * Takes one loaded ad from its start to a single final result, with at most one reload and second
 * play in between. Every way out, be it the network's answer, a failed reload or a forced end from
 * the waterfall request, goes through `end`, which tells the listeners and then the caller. The
 * flag `isEnded` is shared by all of them, so whichever comes first decides.
 */
import { connector } from '../core/connector';
import { CODE_SUCCEED } from '../core/constants';
import { ERRORS } from '../core/errors';
import { once } from '../core/utils/callbacks';
import { EVENTS } from '../metrics/events';
import type { AdsManager } from './AdsManager';
import { type AdCode, AdsPlugin, type AdType } from './AdsPlugin';
import { AdUnit, SHOW_ERRORS } from './AdUnit';

export interface PlayInfo {
  /** The network's own answer. */
  raw?: unknown;
}

export type PlayEnd = (code: AdCode, info?: PlayInfo) => void;

/** After these results an ad has been seen. */
export const IMPRESSION_CODES: readonly AdCode[] = [CODE_SUCCEED, ERRORS.SHOW_REWARDED.CLOSED_BY_USER];

/** Plays the network's loaded ad for the running request, and one more if that one breaks. `done` runs once. */
export function playWithRetry(manager: AdsManager, plugin: AdsPlugin, type: AdType, done: PlayEnd): void {
  // A waterfall must be running when this is called: its request is where the forced end is hung.
  const request = manager.runningWaterfall!;
  const { pluginName } = plugin;
  const errors = SHOW_ERRORS[type];
  const unit = manager.getAdUnit(plugin, type);
  const countImpression = once(() => manager.onImpressionEvent(plugin, type));
  let isEnded = false;

  const end = (answer: AdCode, raw?: unknown) => {
    // This stands before the check of `isEnded`, so an ad that was forced to end and then reports
    // success still counts as seen. Networks with their own impression event are left out, or they
    // would count twice.
    if (!plugin.customImpressionEvent && IMPRESSION_CODES.includes(answer)) countImpression();
    if (isEnded) return;
    isEnded = true;
    request.forceEnd = undefined;
    let code = answer;
    if (code === errors.FORCIBLY_CLOSED) {
      unit.stop();
      // The player has waited for a network that went silent, and must not lose by it.
      code = type === AdsPlugin.REWARDED ? CODE_SUCCEED : errors.CLOSED_BY_USER;
    }
    // Listeners hear of the close first, then of the reward, and the caller goes on last.
    manager.trigger(`${type}:close`, code === CODE_SUCCEED, pluginName);
    if (type === AdsPlugin.REWARDED && code === CODE_SUCCEED) manager.trigger('rewarded:reward', pluginName);
    done(code, { raw });
  };

  const retry = (code: AdCode, raw: unknown) => {
    console.log('[connector] Ad error, trying again', code);
    unit.cache((loadCode) => {
      console.log('[connector] Ad cached after error result:', loadCode === CODE_SUCCEED);
      // Logged before the check below, so the outcome of a reload is known even if the play was
      // forced to end meanwhile.
      manager.trigger(
        'stream:logs',
        `ad_retry_c_${shortCode(code)}__${String(loadCode).replace(/^ads_loading_/, '')}`,
      );
      // A forced end may come while the second ad loads; playing it then would show an ad after
      // the result was given.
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
  // Set before the play starts, since a network may answer within the call: `end` clears this
  // field, and setting it afterwards would leave a stale one behind.
  request.forceEnd = () => end(errors.FORCIBLY_CLOSED);
  manager.trigger(`${type}:start`, pluginName);
  connector.metrics.logEvent(`${EVENTS.ADS.START}${type}_${pluginName}`);
  unit.play((code, raw) => {
    // A throttled unit gets no second try and ends with the first error.
    if (AdUnit.RETRY_CODES.includes(code) && !isEnded && !unit.isThrottled()) retryOnce(code, raw);
    else end(code, raw);
  });
}

/** The names of metrics have little room. */
export function shortCode(code: AdCode): string {
  // Each word is replaced once, at its first place: "rewarded_error" would become "r_e".
  return String(code).replace('error', 'e').replace('rewarded', 'r').replace('interstitial', 'i');
}
