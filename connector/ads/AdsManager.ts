/*
 * Runs consent, loading, playing and revenue reports across all ad networks. Every plugin gets two
 * `AdUnit`s at installation, which a regular check and each new connection ask to load. A request
 * goes from `showRewarded` or `showInterstitial` through `show` and `playWaterfall` to a
 * `Waterfall`, in which `playPlugin` is one network's turn; `runningWaterfall` admits one request
 * at a time. `initialize` has to run before networks connect, since it sets the listeners that
 * start the loading.
 */
import { connector } from '../core/connector';
import { CODE_SUCCEED, STATUS_CONNECTED, STATUS_DISCONNECTED } from '../core/constants';
import { ERRORS } from '../core/errors';
import type { StatusCallback } from '../core/plugins/BasePlugin';
import { AdsDetector } from '../core/plugins/detectors';
import type { ManagerEvents } from '../core/plugins/events';
import { PluginsManager } from '../core/plugins/PluginsManager';
import { loadConfig, REMOTE_PREFIX } from '../core/start/loadConfig';
import { once, wait } from '../core/utils/callbacks';
import { isRecord, isText, parseInterval, stringify } from '../core/utils/values';
import { EVENTS } from '../metrics/events';
import {
  type AdCode,
  type AdFormat,
  AdsPlugin,
  type AdType,
  type NetworkEvents,
  type StickySize,
} from './AdsPlugin';
import { AdUnit, SHOW_ERRORS, type VideoState } from './AdUnit';
import { type ECPMTable, readECPM } from './ecpm';
import { IMPRESSION_CODES, type PlayEnd, playWithRetry } from './playWithRetry';
import { type StickyEvents, StickyManager } from './StickyManager';
import { FALLBACK_ERRORS, Waterfall, type WaterfallCallback } from './Waterfall';

/** Each is raised after its type's name and a colon, as "rewarded:begin". */
interface VideoEvents {
  /** Whether an ad is loaded may have changed. */
  refresh: [];
  caching: [pluginName: string];
  cached: [code: AdCode, pluginName: string];
  /** A request waits for an ad, until "loaded". */
  loading: [pluginName: string];
  loaded: [isLoaded: boolean, pluginName: string];
  /** Once for a request, before its first ad; "end" follows it. */
  begin: [pluginName: string];
  end: [isCompleted: boolean, pluginName: string];
  /** For each network that plays. */
  start: [pluginName: string];
  close: [isCompleted: boolean, pluginName: string];
}

/**
 * Joins the fixed events with names built from the ad type or format, so that `rewarded:begin` and
 * `rewarded:impression` are checked together with their arguments.
 */
export type AdsManagerEvents = ManagerEvents &
  NetworkEvents &
  StickyEvents & { [Name in keyof VideoEvents as `${AdType}:${Name}`]: VideoEvents[Name] } & {
    [Format in AdFormat as `${Format}:impression`]: [valueUSD: number, pluginName: string];
  } & {
    'rewarded:reward': [pluginName: string];
    changeVideoState: [type: AdType, state: VideoState];
  };

const NETWORK_EVENTS = [
  'error:showRewarded',
  'error:showInterstitial',
  'sticky:render',
  'applovin:displayed',
  'updateFrameSize',
] as const;
const STICKY_EVENTS = [
  'sticky:start',
  'sticky:refresh',
  'sticky:close',
  'error:showSticky',
  'error:refreshSticky',
  'error:closeSticky',
] as const;

const REPORTS = {
  rewarded: { event: 'error:showRewarded', metric: EVENTS.ADS.ERROR_REWARDED },
  interstitial: { event: 'error:showInterstitial', metric: EVENTS.ADS.ERROR_INTERSTITIAL },
} as const;
const MAX_RAW_CHARS = 200;

/** The one owner of advertising: asks for consent, keeps ads loaded, plays one at a time, and reports what they earn. */
export class AdsManager extends PluginsManager<AdsPlugin, AdsManagerEvents> {
  static readonly CHECK_CACHE_INTERVAL = '30 seconds';
  static readonly FALLBACK_ERRORS = FALLBACK_ERRORS;
  static readonly IMPRESSION_CODES = IMPRESSION_CODES;
  /** Looks for an ad blocker in the page itself. Only the script for the web has it. */
  static probePage?: (callback: (isFound: boolean) => void) => void;

  readonly sticky = new StickyManager(this);
  /** What the last search for an ad blocker has found. */
  isAdBlockEnabled = false;
  /**
   * Weak, so that a removed plugin can be collected together with its units.
   */
  readonly adUnits = new WeakMap<AdsPlugin, Record<AdType, AdUnit>>();
  /** The one request that runs, of either type. */
  runningWaterfall?: Waterfall;
  /**
   * Consent jobs in order of arrival; `permissionBusy` is true from the start of one until it
   * calls `next`.
   */
  readonly permissionQueue: ((next: () => void) => void)[] = [];
  permissionBusy = false;
  ecpmConfigLoading = false;

  constructor() {
    super({ detector: AdsDetector });
    for (const event of STICKY_EVENTS) this.sticky.proxyEvent(this, event);
  }

  initialize(): void {
    this.on('pluginChangeStatus', (plugin, status) => {
      if (status === STATUS_CONNECTED) {
        // A new connection loads its ads now instead of waiting up to 30 seconds for the regular
        // check.
        this.checkCacheQueue();
        this.checkAdBlock();
      }
      this.sticky.onPluginChangeStatus(plugin as AdsPlugin);
    });
    this.on('pluginRemoved', (plugin) => {
      this.sticky.onPluginRemoved(plugin as AdsPlugin);
      for (const unit of this.listAdUnits(plugin as AdsPlugin)) unit.purge();
    });
    connector._countryManager.on('changed', () => this.refreshPlugins());
    connector.timeouts.setInterval(
      () => this.checkCacheQueue(),
      parseInterval(AdsManager.CHECK_CACHE_INTERVAL),
    );
  }

  override onPluginInstalled(plugin: AdsPlugin): void {
    super.onPluginInstalled(plugin);
    for (const event of NETWORK_EVENTS) plugin.proxyEvent(this, event);
    this.createAdUnits(plugin);
  }

  // What there is

  isRewardedSupported = () => this.plugins.some((plugin) => plugin.isRewardedSupported());
  isInterstitialSupported = () => this.plugins.some((plugin) => plugin.isInterstitialSupported());
  isNoAdsProductAvailable = () => this.plugins.some((plugin) => plugin.isNoAdsProductAvailable());
  isRewardedAvailable = () => this.getVideoStatus(AdsPlugin.REWARDED) === CODE_SUCCEED;
  isInterstitialAvailable = () => this.getVideoStatus(AdsPlugin.INTERSTITIAL) === CODE_SUCCEED;

  isStickySupported = () => this.sticky.isSupported();
  isStickyAvailable = () => this.sticky.isAvailable();
  isStickyPlaying = () => this.sticky.isPlaying();
  getStickySize = (): StickySize | undefined => this.sticky.getSize();
  enableSticky = (options?: object, callback?: () => void) => this.sticky.enable(options, callback);
  disableSticky = (callback?: () => void) => this.sticky.disable(callback);
  refreshSticky = (callback?: () => void) => this.sticky.refresh(callback);

  // Consent

  /** Every network asks at most once; then all connect. */
  askPermission(callback?: () => void): void {
    // A copy, so that the number awaited and the plugins asked stay the same even if an answer
    // changes the list.
    const plugins = [...this.plugins];
    const onAnswered = wait(plugins.length, () => {
      this.connect();
      callback?.();
    });
    // With no plugins `wait` has already run its function and given undefined, but then this loop
    // has nothing to pass it to.
    for (const plugin of plugins) this.requestConsent(plugin, onAnswered!);
  }

  override askPluginPermission(plugin: AdsPlugin, callback: StatusCallback): void {
    // With manual permissions the network stays disconnected until it has been asked through
    // `askPermission`; otherwise connecting itself puts the question.
    if (connector.config.manualPermissions && !plugin.permissionAsked) {
      callback(STATUS_DISCONNECTED, ERRORS.CONNECT.PERMISSION_NOT_ASKED);
    } else this.requestConsent(plugin, () => callback(STATUS_CONNECTED));
  }

  private requestConsent(plugin: AdsPlugin, callback: () => void): void {
    this.permissionQueue.push((next) => {
      const finish = once(() => {
        // Set before `callback`, which may connect the plugin and so come to
        // `askPluginPermission`, where the flag is read.
        plugin.permissionAsked = true;
        callback();
        next();
      });
      // Checked when the job's turn comes, not when it was queued: by then the plugin may have
      // been asked by an earlier job or removed. Both count as answered, so the queue and the
      // count in `askPermission` go on.
      if (plugin.permissionAsked || !this.plugins.includes(plugin)) finish();
      else plugin._askPermission(finish);
    });
    this.processPermissionQueue();
  }

  private processPermissionQueue(): void {
    const job = !this.permissionBusy && this.permissionQueue.shift();
    if (!job) return;
    // Set before the job starts, because a job may finish at once; the other way round the flag
    // would stay true and the queue would stand still.
    this.permissionBusy = true;
    job(() => {
      this.permissionBusy = false;
      this.processPermissionQueue();
    });
  }

  // Keeping ads loaded

  createAdUnits(plugin: AdsPlugin): void {
    const interstitial = new AdUnit(plugin, AdsPlugin.INTERSTITIAL);
    const rewarded = new AdUnit(plugin, AdsPlugin.REWARDED);
    this.adUnits.set(plugin, { interstitial, rewarded });
    // For networks that cannot load both types together: each unit is blocked while the other is
    // loading or pending, and freed by the same event when that ends.
    const takeTurns = () => {
      interstitial.setLoadingBlocked(rewarded.isLoading() || rewarded.isPending());
      rewarded.setLoadingBlocked(interstitial.isLoading() || interstitial.isPending());
    };
    for (const unit of [interstitial, rewarded]) {
      if (plugin.cantLoadInParallel) unit.on('refresh', takeTurns);
      for (const event of ['refresh', 'caching', 'cached'] as const) {
        unit.proxyEvent(this, event, `${unit.name}:${event}` as const);
      }
      unit.proxyEvent(this, 'changeVideoState');
    }
  }

  getAdUnit(plugin: AdsPlugin, type: AdType): AdUnit {
    return this.adUnits.get(plugin)![type];
  }

  listAdUnits(plugin: AdsPlugin): AdUnit[] {
    return AdsPlugin.TYPES.map((type) => this.getAdUnit(plugin, type));
  }

  checkCacheQueue(): void {
    for (const plugin of this.listConnected()) {
      const { interstitial, rewarded } = this.adUnits.get(plugin)!;
      // The rewarded load waits for the interstitial's answer, good or bad, which an overdue load
      // gives after 10 seconds. If the interstitial is then merely pending, `takeTurns` still
      // blocks the rewarded one, and a later check has to try again.
      if (plugin.cantLoadInParallel) interstitial.cache(() => rewarded.cache());
      else for (const unit of [interstitial, rewarded]) unit.cache();
    }
  }

  listConnected(): AdsPlugin[] {
    return this.plugins.filter((plugin) => plugin.isConnected());
  }

  /** Those that have an ad or may load one. */
  listPlayable(type: AdType): AdsPlugin[] {
    const playable: AdCode[] = [CODE_SUCCEED, SHOW_ERRORS[type].NO_ADS];
    return this.listConnected().filter((plugin) =>
      playable.includes(this.getAdUnit(plugin, type).getStatus()),
    );
  }

  hasCachedAd(plugin: AdsPlugin, type: AdType): boolean {
    // The same three conditions under which `AdUnit.cache` answers success without a load, so
    // these plugins can play without a wait.
    return plugin.isConnected() && this.getAdUnit(plugin, type).isCached() && !plugin.isAdExpired(type);
  }

  sortReadyPlugins(plugins: AdsPlugin[], type: AdType): AdsPlugin[] {
    // Preloading networks come first and the price decides among equals: one that preloads at 1
    // dollar stands before one that does not at 9. `filter` makes a new array, so the sort leaves
    // the caller's list alone.
    return plugins
      .filter((plugin) => this.hasCachedAd(plugin, type))
      .sort(
        (a, b) =>
          Number(b.hasPreload(type)) - Number(a.hasPreload(type)) ||
          this.getECPM(b, type) - this.getECPM(a, type),
      );
  }

  /** The best that any network can say. */
  getVideoStatus(type: AdType): AdCode {
    const statuses = this.listConnected().map((plugin) => this.getAdUnit(plugin, type).getStatus());
    const { NO_ADS, NOT_CONFIGURED, THROTTLED, NOT_SUPPORTED } = SHOW_ERRORS[type];
    // Ordered from best to worst: if one network is throttled and another merely has no ad, the
    // answer is NO_ADS, and `playWaterfall` lets the request go on.
    const ranking = [CODE_SUCCEED, NO_ADS, NOT_CONFIGURED, THROTTLED, NOT_SUPPORTED];
    return ranking.find((status) => statuses.includes(status)) ?? ERRORS.NOT_CONNECTED;
  }

  // Playing

  showRewarded(callback: (isRewarded: boolean) => void): void {
    this.show(AdsPlugin.REWARDED, (code) => callback(code === CODE_SUCCEED));
  }

  showInterstitial(callback: (isShown: boolean) => void): void {
    const { CLOSED_BY_USER } = ERRORS.SHOW_INTERSTITIAL;
    // An interstitial that the player closed was still shown, whereas a closed rewarded ad gives
    // false.
    this.show(AdsPlugin.INTERSTITIAL, (code) => callback(code === CODE_SUCCEED || code === CLOSED_BY_USER));
  }

  private show(type: AdType, callback: (code: AdCode) => void): void {
    const done = this.startRequest(callback);
    this.playWaterfall(type, (code, plugin, info) => {
      const { metrics } = connector;
      const pluginName = plugin?.pluginName;
      if (code === CODE_SUCCEED) metrics.logEvent(`${EVENTS.ADS.FINISH}${type}_${pluginName}`);
      else if (code === SHOW_ERRORS[type].CLOSED_BY_USER) {
        metrics.logEvent(`${EVENTS.ADS.CLOSED}${type}`, { itemId: pluginName });
      } else {
        this.trigger(REPORTS[type].event, code);
        // The network's own answer can be of any shape, so it becomes text of at most 200
        // characters; without one the metric has no details.
        const raw = info?.raw === undefined ? undefined : stringify(info.raw).slice(0, MAX_RAW_CHARS);
        metrics.logEvent(REPORTS[type].metric, {
          plugin: pluginName,
          error: code,
          ...(raw && { details: { raw } }),
        });
      }
      done(code);
    });
  }

  playWaterfall(type: AdType, callback: WaterfallCallback): void {
    const { AD_ALREADY_RUNNING, NO_ADS } = SHOW_ERRORS[type];
    const status = this.runningWaterfall ? AD_ALREADY_RUNNING : this.getVideoStatus(type);
    // NO_ADS is let through because an ad can still be loaded during the request. Other failures
    // are answered here, without a waterfall.
    if (status !== CODE_SUCCEED && status !== NO_ADS) {
      callback(status, this.getPlugin());
      return;
    }
    // Stored before `run`, which may end at once and has to find it there to clear.
    this.runningWaterfall = new Waterfall(this, type);
    this.runningWaterfall.run((...result) => {
      // Cleared first, so that the call-back can already start the next request.
      this.runningWaterfall = undefined;
      callback(...result);
    });
  }

  /** One network's turn in a request. `begin` runs only if it has an ad. */
  playPlugin(plugin: AdsPlugin, type: AdType, begin: () => void, done: PlayEnd): void {
    const unit = this.getAdUnit(plugin, type);
    this.trigger(`${type}:loading`, plugin.pluginName);
    unit.cache((loadCode) => {
      this.trigger(`${type}:loaded`, loadCode === CODE_SUCCEED, plugin.pluginName);
      if (loadCode !== CODE_SUCCEED) {
        done(SHOW_ERRORS[type].NO_ADS);
        return;
      }
      begin();
      this.playAd(plugin, type, (code, info) => {
        // Called before `done`, but the loads start from a timer, after `done` has run.
        this.cacheAfterPlay(plugin, type);
        done(code, info);
      });
      // Some networks load the next ad while this one plays.
      unit.cache();
    });
  }

  playAd(plugin: AdsPlugin, type: AdType, done: PlayEnd): void {
    playWithRetry(this, plugin, type, done);
  }

  private cacheAfterPlay(plugin: AdsPlugin, played: AdType): void {
    // Both types are refilled, as the other one may have been held back during the play. Where
    // `cantLoadAfterPlay` holds, the played type waits the same 15 seconds that `canCache`
    // demands; an earlier try would be refused.
    for (const unit of this.listAdUnits(plugin)) {
      const mustRest = unit.name === played && plugin.cantLoadAfterPlay;
      setTimeout(() => unit.cache(), mustRest ? parseInterval(AdUnit.LOAD_AFTER_PLAY_TIME) : 0);
    }
  }

  /** Also while its ad is still loading. */
  isPlaying(type: AdType): boolean {
    return this.runningWaterfall?.name === type;
  }

  /** The way out of an ad that never ends. A rewarded one counts as watched. */
  finishAd(type: AdType): void {
    // Does nothing if no request of this type is running or the waterfall has no `forceEnd` at the
    // moment.
    if (this.isPlaying(type)) this.runningWaterfall!.forceEnd?.();
  }

  // Revenue

  /** US dollars for a thousand impressions. */
  getECPM(plugin: AdsPlugin, type: AdFormat): number {
    return readECPM(plugin.pluginName, type);
  }

  /**
   * A caller without a figure of its own leaves `valueUSD` out, and a table price of 9 dollars a
   * thousand then gives 0.009. A value of 0 is dropped and leaves no event, metric or prediction.
   */
  onImpressionEvent(plugin: AdsPlugin, type: AdFormat, valueUSD = this.getECPM(plugin, type) / 1000): void {
    if (!valueUSD) return;
    const { metrics, conversions, _predictionManager: predictions } = connector;
    const { AD_REVENUE, AD_REWARDED, AD_INTERSTITIAL } = EVENTS.PREDICTIONS;
    this.trigger(`${type}:impression`, valueUSD, plugin.pluginName);
    metrics.logEvent(`${EVENTS.ADS.TYPE_COST}${type}`, { value: valueUSD });
    predictions.processPrediction(AD_REVENUE, valueUSD);
    conversions.trackAdRevenue(type, valueUSD, { source: plugin.pluginName });
    // Besides its revenue, a rewarded or interstitial ad is counted as one view; the sticky format
    // adds revenue alone.
    if (type !== AdsPlugin.STICKY)
      predictions.processPrediction(type === AdsPlugin.REWARDED ? AD_REWARDED : AD_INTERSTITIAL, 1);
  }

  override loadConfigs(_plugin: AdsPlugin, callback: StatusCallback): void {
    // The status is given right after this call: connecting does not wait for the remote prices to
    // arrive.
    this.loadECPMConfig();
    callback(STATUS_CONNECTED);
  }

  loadECPMConfig(): void {
    const { remote } = globalThis.CONNECTOR_ECPM;
    if (!isText(remote) || !remote.startsWith(REMOTE_PREFIX)) return;
    if (!connector.config.remoteConfigURL || this.ecpmConfigLoading) return;
    // Several networks can connect while one load is under way; the flag keeps it at one.
    this.ecpmConfigLoading = true;
    loadConfig(remote, (table) => {
      this.ecpmConfigLoading = false;
      // The loaded table replaces the whole one, `remote` included, which ends further loads
      // unless it names a source itself. An answer that is no object leaves the old table, so the
      // next connection tries again.
      if (isRecord(table)) globalThis.CONNECTOR_ECPM = table as ECPMTable;
    });
  }

  // Ad blockers

  /** By a network's own test, or else by the page's. An app has no ad blocker. */
  checkAdBlock(callback?: (isFound: boolean) => void): void {
    const answer = (isFound: boolean) => {
      this.isAdBlockEnabled = isFound;
      callback?.(isFound);
    };
    const { isNative, isInApp } = connector.info;
    const connected = this.listConnected();
    // A network with its own test is preferred, then the first connected one. Without a connection
    // `getPlugin` supplies the choice, and its own test is then skipped, because that needs a
    // connection.
    const plugin = connected.find((other) => other.checkAdBlock) ?? connected[0] ?? this.getPlugin();
    if (isNative || (isInApp && !plugin?.checksAdBlockInApp)) answer(false);
    else if (plugin?.checkAdBlock && plugin.isConnected()) plugin.checkAdBlock(answer);
    else if (!plugin?.checkAdBlock && AdsManager.probePage) AdsManager.probePage(answer);
    else answer(false);
  }
}
