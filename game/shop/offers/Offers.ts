import { bundles } from '../../bundles/catalogue';
import type { Availability } from '../../core/config';
import { toArray } from '../../core/lists';
import { LocationConfigResolver } from '../../player/locations/LocationConfigResolver';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { RewardsConfig } from '../../player/rewards/RewardsConfig';
import { vandrel } from '../../vandrel';
import type { OfferConfig, OfferEvent } from './OfferConfig';

/** Stored, and sent with purchases. The gaps belong to the maker's other games and are never given anew. */
const TYPES = {
  CHAIN_SALE: 21,
  SUPPLIES_SALE: 22,
  PROMOTION_SALE: 23,
  PACK: 28,
  /** Only names a style of the pack view. */
  STICKERS_PACK: 32,
  NOADS: 162,
} as const;

const SEASONAL = ['september', 'october', 'november11', 'november_friday', 'december', 'january', 'february'];

/** The offer that a feature brings, by the feature's name. Asked at start-up, when the page's tables are there. */
export const OFFERS_BY_FEATURE: Record<string, () => OfferConfig> = {};

const registry = {
  TYPES,
  SEASONAL,
  offersByLocation: {} as Record<string, OfferConfig[]>,
  offerByMission: {} as Record<string, OfferConfig>,
  offerByHero: {} as Record<string, OfferConfig>,
  offersByFog: {} as Record<string, OfferConfig[]>,
  offersByEvent: {} as Partial<Record<OfferEvent, OfferConfig[]>>,

  initialize(): void {
    for (const { type } of Offers.list()) delete Offers[type];
    for (const feature of vandrel.config.features) {
      const config = OFFERS_BY_FEATURE[feature]?.();
      if (config) Offers[config.type] = config;
    }
    LocationConfigResolver.registerOffers();
    Object.assign(Offers, {
      offersByLocation: {},
      offerByMission: {},
      offerByHero: {},
      offersByFog: {},
      offersByEvent: {},
    });
    for (const config of Offers.list()) index(config);
  },

  /**
   * An offer for each season that has a name in `TYPES` and for whose feature `getKeys` gives something. No season of
   * this game has one.
   */
  defineSeasonal(
    productByPayerLevel: readonly string[],
    getKeys: (feature: string) => Partial<OfferConfig> | undefined,
  ): void {
    for (const season of SEASONAL) {
      const feature = `${season}_offer`;
      const typeName = feature.toUpperCase();
      const type = (TYPES as Record<string, number | undefined>)[typeName];
      const keys = getKeys(feature);
      if (!keys || type === undefined) continue;
      const name = feature.replace(/(?:^|_)(.)/g, (_, initial: string) => initial.toUpperCase());
      Offers[type] = {
        productByPayerLevel,
        rewardByPayerLevel: RewardsConfig[name] as RewardRecord[] | undefined,
        ...keys,
        type,
        name,
        feature,
        bundle: `offer_${season}`,
        cooldown: '24 hours',
        pendingWindow: true,
        available: (vandrel.config.availables as unknown as Record<string, Availability>)[typeName],
      };
    }
  },

  /** In the order of `TYPES`, and then those that locations have for themselves. */
  list(): OfferConfig[] {
    const ofLocations = LocationConfigResolver.listLocations().flatMap(({ offers = [] }) => offers);
    const ids = ofLocations.map((entry) => (typeof entry === 'number' ? entry : entry.id));
    return [...new Set([...Object.values(TYPES), ...ids])].flatMap((type) => Offers[type] ?? []);
  },

  existingBundle: (name: string): string => (bundles[name] ? name : 'offer_0'),
};

/** The configurations of the time-limited offers, by type. */
export const Offers: typeof registry & Record<number, OfferConfig | undefined> = registry;

function index(config: OfferConfig): void {
  const { bundle, location, mission, hero, fog, afterEvent = [] } = config;
  const { offersByLocation, offerByMission, offerByHero, offersByFog, offersByEvent, existingBundle } =
    Offers;
  if (bundle)
    config.bundle = typeof bundle === 'string' ? existingBundle(bundle) : bundle.map(existingBundle);
  if (location !== undefined) offersByLocation[location] = [...(offersByLocation[location] ?? []), config];
  if (mission !== undefined) offerByMission[mission] = config;
  if (hero) offerByHero[hero] = config;
  if (fog) offersByFog[fog] = [...(offersByFog[fog] ?? []), config];
  for (const event of toArray(afterEvent as OfferEvent[]))
    offersByEvent[event] = [...(offersByEvent[event] ?? []), config];
}
