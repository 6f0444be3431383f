import { isRecord } from '../../core/records';
import { readAs, shape } from '../../core/shapes';
import type { LocationId } from '../../player/locations/LocationConfig';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { vandrel } from '../../vandrel';
import { Offers } from '../offers/Offers';

/** Who sells a product. It travels with the purchase to the connector, and comes back with a restore. */
export interface PurchaseContext {
  /** The kind of seller, and the key of its `Restorable`. */
  type?: string;
  offer?: number;
  /** Name of the offer. */
  name?: string;
  mission?: number;
  /** Stage of a chain sale. */
  stage?: number;
  /** Lot of a promotion sale. */
  lot?: number;
  /** Sold for videos wherever nothing can be bought for money. */
  alwaysAds?: boolean;
  expedition?: LocationId;
  fogId?: string;
  /** Added at the purchase: what the seller gives, for the case that it is gone by the time of a restore. */
  reward?: RewardRecord;
  /** Added with the reward: where it must be given. */
  location?: LocationId;
}

const LOCATION = shape.where((id): id is LocationId => typeof id === 'string' || typeof id === 'number');

const CONTEXT = shape.optional(
  shape.record({
    type: shape.text(),
    offer: shape.count(),
    name: shape.text(),
    mission: shape.count(),
    stage: shape.count(),
    lot: shape.count(),
    alwaysAds: shape.flag(),
    expedition: LOCATION,
    fogId: shape.text(),
    reward: shape.where((reward): reward is RewardRecord => isRecord(reward)),
    location: LOCATION,
  }),
);

/** A context that comes back from the connector has been stored, and may be from another device. */
export function readContext(value: unknown): PurchaseContext | undefined {
  return readAs(CONTEXT, value);
}

export function contextForLog(context?: PurchaseContext): PurchaseContext | undefined {
  if (!context || !Object.keys(context).length) return undefined;
  const { reward: _, ...rest } = context;
  return rest;
}

/** Sellers that the statistics know by the name of their offer. */
const NAMED_SELLERS = new Set([
  'mission_offer',
  'chain_sale',
  'supplies_sale',
  'oneplusone_offer',
  'three_day_offer',
  'pickone_offer',
  'promotion_sale',
]);

/** Sellers of the maker's other games, which share the statistics: offers with a fixed name, and whole events. */
const OFFER_NAMES = new Map([
  ['season_pass_vip', 'SeasonPass'],
  ['season_pass_super', 'SeasonPass'],
  ['season_pass_super_upgrade', 'SeasonPass'],
  ['season_pass_last_chance', 'SeasonPassLastChance'],
]);
const SPENT_EVENTS = new Map([
  ['special_offer', 'genie'],
  ['third_element', 'third_element'],
  ['offers', 'pixel_offer'],
  ['worker', 'worker'],
  ['last_chance', 'lastchance'],
  ['pass_ticket', 'battlepass'],
]);

export function findBuyEvent(itemId: string, context: PurchaseContext = {}): string | undefined {
  const { type = '' } = context;
  if (itemId === 'expeditionPack') return String(findLocation(context));
  if (NAMED_SELLERS.has(type)) return findOfferName(context);
  return type === 'fogs' ? nameFog(context) : context.type;
}

export function findSpentEvent(context: PurchaseContext = {}, isCompact = false): string | undefined {
  const { type = '' } = context;
  if (type === 'fogs') return isCompact ? 'island' : nameFog(context);
  const name = NAMED_SELLERS.has(type) ? findOfferName(context) : OFFER_NAMES.get(type);
  return name ? (isCompact ? 'o' : 'offer') + name : SPENT_EVENTS.get(type);
}

function findOfferConfig({ offer }: PurchaseContext) {
  return offer === undefined ? undefined : Offers[offer];
}

function findOfferName(context: PurchaseContext): string | undefined {
  return context.name ?? findOfferConfig(context)?.name;
}

function findLocation(context: PurchaseContext): LocationId | undefined {
  return context.expedition ?? findOfferConfig(context)?.location ?? vandrel.meta.selectedLocationId;
}

function nameFog(context: PurchaseContext): string {
  return [findLocation(context), context.fogId].filter((part) => part !== undefined).join('_');
}
