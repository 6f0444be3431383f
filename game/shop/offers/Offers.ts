import { bundles } from '../../bundles/catalogue';
import { toArray } from '../../core/lists';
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

/** The offer that a feature brings, by the feature's name. Asked at start-up, when the page's tables are there. */
export const OFFERS_BY_FEATURE: Record<string, () => OfferConfig> = {};

const registry = {
  TYPES,
  offersByLocation: {} as Record<string, OfferConfig[]>,
  offerByMission: {} as Record<string, OfferConfig>,
  offersByEvent: {} as Partial<Record<OfferEvent, OfferConfig[]>>,

  initialize(): void {
    for (const { type } of Offers.list()) delete Offers[type];
    for (const feature of vandrel.config.features) {
      const config = OFFERS_BY_FEATURE[feature]?.();
      if (config) Offers[config.type] = config;
    }
    Object.assign(Offers, { offersByLocation: {}, offerByMission: {}, offersByEvent: {} });
    for (const config of Offers.list()) index(config);
  },

  /** In the order of `TYPES`. */
  list(): OfferConfig[] {
    return Object.values(TYPES).flatMap((type) => Offers[type] ?? []);
  },

  existingBundle: (name: string): string => (bundles[name] ? name : 'offer_0'),
};

/** The configurations of the time-limited offers, by type. */
export const Offers: typeof registry & Record<number, OfferConfig | undefined> = registry;

function index(config: OfferConfig): void {
  const { bundle, location, mission, afterEvent = [] } = config;
  const { offersByLocation, offerByMission, offersByEvent, existingBundle } = Offers;
  if (bundle)
    config.bundle = typeof bundle === 'string' ? existingBundle(bundle) : bundle.map(existingBundle);
  if (location !== undefined) offersByLocation[location] = [...(offersByLocation[location] ?? []), config];
  if (mission !== undefined) offerByMission[mission] = config;
  for (const event of toArray(afterEvent as OfferEvent[]))
    offersByEvent[event] = [...(offersByEvent[event] ?? []), config];
}
