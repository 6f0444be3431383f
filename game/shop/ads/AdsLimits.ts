import type { AdTier, Availability } from '../../core/config';
import { EventEmitter } from '../../core/EventEmitter';
import { getCooldownStartTime, parseInterval } from '../../core/intervals';
import { shape, type ValueOf } from '../../core/shapes';
import { Interval } from '../../hud/timers/Interval';
import { Flags } from '../../player/Flags';
import { TYPES as STORAGE } from '../../player/store/storageKeys';
import { vandrel } from '../../vandrel';
import { PaymentsHistory } from '../purchases/PaymentsHistory';

/** What one tier may watch of one type. */
export interface TierLimit extends AdTier {
  available?: Availability;
}

/** The open window of each type: how many ads were watched in it, and when it began. */
const USAGE = shape.table(shape.record({ watchCount: shape.count(0), lastRefresh: shape.amount(0) }));

const TYPES = {
  HARD: 'hard',
  LIVES: 'lives',
  ENERGY_SHORT: 'energy_short',
  TOOLBAR: 'toolbar',
  POINTS_THIRD_ELEMENT: 'third_element_points',
  FREEX2: 'freex2',
  PRODUCT: 'product',
  PROLONGATION: 'extend',
  BOOSTER_1: 'booster_1',
  BOOSTER_2: 'booster_2',
  BOOSTER_3: 'booster_3',
  SCORE_BAR: 'score_bar',
  BANNER: 'banner',
  PREROLL: 'preroll',
  INTERSTITIAL: 'interstitial',
  // Placements of interstitials: names for the metrics, without a limit of their own.
  INTERSTITIAL_OTHER: 'inter_other',
  INTERSTITIAL_PLAY: 'inter_play',
  INTERSTITIAL_INACTIVE: 'inter_inactive',
} as const;
type UsualTypes = typeof TYPES;

/** A feature names its own types here from its own file, and enters them with `addEntries(AdsLimits.TYPES, …)`. */
export interface AdsLimitTypes extends UsualTypes {}
export type AdsLimitName = AdsLimitTypes[keyof AdsLimitTypes];

const UPDATE_INTERVAL = '1 minute';
const DISABLED: TierLimit = { disabled: true };

/** How many ads of each type the player may still watch. Raises "update" when a state may have changed. */
export class AdsLimits extends EventEmitter<{ update: [] }> {
  static readonly TYPES = TYPES as AdsLimitTypes;
  static readonly INTERSTITIAL_TYPES: readonly string[] = [TYPES.PREROLL, TYPES.INTERSTITIAL];

  /** Locked until a later level. */
  static readonly STATE_UNAVAILABLE = 0;
  static readonly STATE_LIMITED = 1;
  static readonly STATE_NOT_LOADED = 2;
  static readonly STATE_READY = 3;
  /** Off for this player's tier, or on this platform. */
  static readonly STATE_DISABLED = 4;

  /** The tiers of those who don't pay, each with the level at which a player leaves it, by game type. */
  static readonly THRESHOLDS: Record<string, Availability> = {
    undecided: { default: { actualLevel: 20 } },
    nonpayer20: { default: { actualLevel: 40 } },
    nonpayer40: { default: { actualLevel: 80 } },
    nonpayer80: {},
  };

  static readonly MIN_INTERSTITIAL_DELAY = '1 minute';
  static readonly DEAD_NETWORK_DELAY = '30 seconds';

  /** By type, then by tier. */
  readonly limits = parseConfig();
  usage: ValueOf<typeof USAGE> = {};
  /** Until then no interstitial is tried. */
  deadNetworkUntil = 0;

  constructor() {
    super();
    this.load();
    this.update();
    vandrel.rewardedAdsManager.onRewardedRefresh(() => this.notifyUpdated(), this);
    vandrel.rewardedAdsManager.onInterstitialRefresh(() => this.notifyUpdated(), this);
    // A level opens types and may change the tier, as do a payment and the subscription.
    vandrel.user.on('recheckAvailable', () => this.notifyUpdated());
    vandrel.vipAdsAdapter.on('vip_status_changed', () => this.notifyUpdated());
    new Interval(() => this.update(), parseInterval(UPDATE_INTERVAL));
  }

  state(type: string): number {
    const { isSupported, isLoaded } = askNetworks(type);
    if (!isSupported) return AdsLimits.STATE_DISABLED;
    this.closeExpired(type);
    const { disabled, limit = 0, available } = this.getLimit(type);
    if (disabled) return AdsLimits.STATE_DISABLED;
    if (limit !== 'unlimited' && this.getWatchCount(type) >= limit) return AdsLimits.STATE_LIMITED;
    if (available && !vandrel.user.checkAvailable(available)) return AdsLimits.STATE_UNAVAILABLE;
    const isResting = AdsLimits.INTERSTITIAL_TYPES.includes(type) && this.deadNetworkUntil > Date.now();
    // A VIP waits for a countdown, which needs no loading.
    if (isResting || (!isLoaded && !vandrel.vipAdsAdapter.isVIP())) return AdsLimits.STATE_NOT_LOADED;
    return AdsLimits.STATE_READY;
  }

  getTier(): string {
    const { vipAdsAdapter, paymentsHistory, config } = vandrel;
    const isPayer = vipAdsAdapter.isVIP() || paymentsHistory.classify() !== PaymentsHistory.BRACKET_NONE;
    const tier = isPayer ? 'payer' : findNonPayerTier();
    return config.adslimits?.adTiers.includes(tier) ? tier : 'nonpayer';
  }

  getLimit(type: string): TierLimit {
    const row = this.limits[type];
    if (!row && vandrel.config.debugMode) throw new Error(`No ads limit for type: ${type}`);
    return row?.[this.getTier()] ?? DISABLED;
  }

  getWatchLimit(type: string): TierLimit['limit'] {
    return this.getLimit(type).limit;
  }

  getWatchCount(type: string): number {
    return this.usage[type]?.watchCount ?? 0;
  }

  /** The length of the type's window in milliseconds. */
  getLimitTimeout(type: string): number {
    return parseInterval(this.getLimit(type).timeout ?? '0');
  }

  getLimitLeftTime(type: string): number {
    return Math.max(0, (this.usage[type]?.lastRefresh ?? 0) + this.getLimitTimeout(type) - Date.now());
  }

  watch(type: string): void {
    this.usage[type] ??= { watchCount: 0, lastRefresh: getCooldownStartTime(this.getLimitTimeout(type)) };
    this.usage[type].watchCount++;
    if (type !== TYPES.INTERSTITIAL && type !== TYPES.BANNER) this.delayInterstitial();
    this.save();
    this.notifyUpdated();
  }

  /** Who has just watched an ad is spared the next one for a while. */
  delayInterstitial(): void {
    const delay = Math.min(
      parseInterval(AdsLimits.MIN_INTERSTITIAL_DELAY),
      this.getLimitTimeout(TYPES.INTERSTITIAL) / 2,
    );
    for (const type of AdsLimits.INTERSTITIAL_TYPES) {
      const limit = this.limits[type] && this.getWatchLimit(type);
      if (typeof limit !== 'number' || this.getLimitLeftTime(type) >= delay) continue;
      const watchCount = this.usage[type]?.watchCount ?? limit;
      this.usage[type] = { watchCount, lastRefresh: Date.now() + delay - this.getLimitTimeout(type) };
    }
  }

  /** After an interstitial that failed: each further try could cost the player another wait. */
  noHammerDeadNetwork(): void {
    this.deadNetworkUntil = Date.now() + parseInterval(AdsLimits.DEAD_NETWORK_DELAY);
  }

  reset(type: string): void {
    delete this.usage[type];
    this.save();
  }

  update(): void {
    if (Object.keys(this.limits).filter((type) => this.closeExpired(type)).length) this.notifyUpdated();
  }

  notifyUpdated(): void {
    this.trigger('update');
  }

  getInfo(): ValueOf<typeof USAGE> {
    return this.usage;
  }

  load(): void {
    this.usage = vandrel.dataLoader.read(STORAGE.ADS_LIMITS_DATA, USAGE);
  }

  save(): void {
    vandrel.dataLoader.save(STORAGE.ADS_LIMITS_DATA, this.usage);
  }

  /** Whether it closed one. */
  private closeExpired(type: string): boolean {
    const usage = this.usage[type];
    if (!usage) return false;
    // Stored at once: else each restart would begin the wait anew.
    if (usage.lastRefresh > Date.now()) {
      usage.lastRefresh = Date.now();
      this.save();
    }
    const { disabled, limit } = this.getLimit(type);
    const isOver = this.getWatchCount(type) > 0 && this.getLimitLeftTime(type) === 0;
    if (!disabled && limit !== 'unlimited' && !isOver) return false;
    this.reset(type);
    return true;
  }
}

/** Each tier's record also carries the level from which its type is open. */
function parseConfig(): Record<string, Record<string, TierLimit>> {
  const { adslimits, debugMode } = vandrel.config;
  if (!adslimits && debugMode) throw new Error('No ads limits config');
  const { adTiers = [], remote, ...rows } = adslimits ?? {};
  const parseRow = ({ available, ...tiers }: Record<string, object>) =>
    Object.fromEntries(
      adTiers.map((tier) => [tier, { ...(tiers[tier] ?? DISABLED), available } as TierLimit]),
    );
  return Object.fromEntries(
    Object.entries(rows).map(([type, row]) => [type, parseRow(row as Record<string, object>)]),
  );
}

function findNonPayerTier(): string {
  const { user, config, flags, country } = vandrel;
  const tiers = Object.entries(AdsLimits.THRESHOLDS);
  const index = tiers.findIndex(([, conditions], place) => {
    const condition = (conditions[config.type] ?? conditions.default ?? conditions) as Availability;
    return place === tiers.length - 1 || !user.checkAvailable(condition);
  });
  // A beginner is spared ads only where they are likely to pay one day.
  const mayPay =
    flags.monetization === Flags.MONETIZATION_REGULAR && ['T1', 'T2'].includes(country.getCountryTier());
  return tiers[index === 0 && !mayPay ? 1 : index]![0];
}

function askNetworks(type: string): { isSupported: boolean; isLoaded: boolean } {
  const { ads } = connector;
  if (type === TYPES.BANNER) return { isSupported: ads.isStickySupported, isLoaded: ads.isStickyAvailable };
  return AdsLimits.INTERSTITIAL_TYPES.includes(type)
    ? { isSupported: ads.isInterstitialSupported, isLoaded: ads.isInterstitialAvailable }
    : { isSupported: ads.isRewardedSupported, isLoaded: ads.isRewardedAvailable };
}
