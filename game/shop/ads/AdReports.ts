import type { AdCode, AdType } from '#connector';
import { parseInterval } from '../../core/intervals';
import { vandrelEvents } from '../../core/vandrelEvents';
import { LongTimeout } from '../../hud/timers/LongTimeout';
import { vandrel } from '../../vandrel';

const { ADS, STATS } = vandrelEvents;

/** A player for whom no video has loaded by then counts as one without ads. */
export const REWARDED_NOADS_TIMEOUT = '3 minutes';
const ALREADY_LOADING = 'ads_loading_already_loading';
const REACH_TOTALS = [5, 10, 20, 30];
const REACH_NICKNAMES = ['d180r_ad_', 'd1r_ad_', 'day1_watch_', 'd7r_ad_', 'day7_watch_'];

export function isLoadError(code: AdCode): boolean {
  return code !== connector.CODE_SUCCEED && code !== ALREADY_LOADING;
}

export function shortenLoadError(code: AdCode): string {
  return String(code).replace(/^ads_loading_/, '');
}

/** What metrics and advertisers hear of the loading, watching and revenue of videos. */
export class AdReports {
  noadsTimeout?: LongTimeout;

  constructor(private readonly findPlacement: () => string | undefined) {
    const { ads } = connector;
    ads.on('changeStatus', (status) => status === connector.STATUS_CONNECTED && this.onConnected());
    for (const kind of ['rewarded', 'interstitial'] as const) {
      ads.on(`${kind}:caching`, (plugin) => vandrel.metrics.logEvent(`${ADS.CACHE}_${kind}_${plugin}`));
      ads.on(`${kind}:cached`, (code, plugin) => this.onCached(kind, code, plugin));
      ads.on(`${kind}:impression`, (value, plugin) => this.onImpression(kind, value, plugin));
    }
    ads.on('error:showRewarded', () => vandrel.playSession.logEventOnce(STATS.REWARDED_ERROR_DAU));
  }

  /** The counts include this reward. */
  reportReward(countOfRun: number, total: number): void {
    const { playSession, abExperiments } = vandrel;
    const { conversions } = connector;
    playSession.logEventOnce(STATS.REWARDED_DAU);
    playSession.logEvent(ADS.SESSION_FINISH_REWARDED);
    abExperiments.allLogEvent(ADS.FINISH);
    if (countOfRun % 5 === 0) {
      conversions.trackEvent('every5ad', { value: countOfRun, nickname: 'd7a_every5ad,day7_every_ad_5' });
    }
    if (REACH_TOTALS.includes(total)) {
      conversions.trackEvent(`adreach${total}`, {
        nickname: REACH_NICKNAMES.map((name) => name + total).join(','),
      });
    }
    conversions.trackEvent('adimpression');
  }

  private onConnected(): void {
    const { playSession } = vandrel;
    playSession.logEventOnce(STATS.REWARDED_AVAILABLE_DAU);
    this.noadsTimeout?.remove();
    const report = () => playSession.logEventOnce(STATS.REWARDED_NOADS_DAU);
    this.noadsTimeout = new LongTimeout(report, parseInterval(REWARDED_NOADS_TIMEOUT));
  }

  private onCached(kind: AdType, code: AdCode, plugin: string): void {
    const { metrics, playSession } = vandrel;
    if (isLoadError(code)) {
      const name = kind === 'rewarded' ? ADS.LOAD_ERROR_REWARDED : ADS.LOAD_ERROR_INTERSTITIAL;
      metrics.logEvent(name, { plugin, error: shortenLoadError(code ?? 'timeout') });
    }
    if (code !== connector.CODE_SUCCEED) return;
    metrics.logEvent(`${ADS.READY}_${kind}_${plugin}`);
    if (kind !== 'rewarded') return;
    this.noadsTimeout?.remove();
    this.noadsTimeout = undefined;
    playSession.logEventOnce(STATS.REWARDED_LOADED_DAU);
  }

  private onImpression(kind: AdType, value: number, plugin: string): void {
    const { metrics, kpi, abExperiments, config } = vandrel;
    const byNetwork: Record<string, string> = {
      [connector.APP_LOVIN]: STATS.APP_LOVIN_ADS,
      [connector.AD_MOB]: STATS.ADMOB_ADS,
      [connector.YANDEX_APP_ADS]: STATS.YANDEX_APP_ADS,
    };
    if (byNetwork[plugin]) metrics.logEvent(byNetwork[plugin], { value });
    kpi.logAdRevenue(value);
    abExperiments.allLogEvent(ADS.COST, { value });
    const placement = this.findPlacement();
    if (!placement && config.debugMode) throw new Error('No ad starter placement defined!');
    metrics.logEvent(`${connector.EVENTS.ADS.TYPE_COST}${placement ?? 'none'}`, { value });
    if (kind === 'interstitial') connector.conversions.trackEvent('adimpression');
  }
}
