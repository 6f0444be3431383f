/*
 * Decides whether an offer may be live at this moment, from its configuration, its record and the
 * state of the game. `mayBeLive` runs the rules in order; the longer ones are functions further
 * down. `listProducts` serves two of them, so purchasability and presence in the store are judged
 * on the same ids. `findOfferLocation` stands apart and only tells where an offer belongs.
 */
import { hasPassed } from '../../core/intervals';
import { toArray } from '../../core/lists';
import { parseWeekdayRange } from '../../core/schedules';
import { vandrel } from '../../vandrel';
import { Product } from '../products/Product';
import type { OfferConfig, OfferEvent } from './OfferConfig';
import type { OfferRecord } from './offerRecords';

type Rule = (config: OfferConfig, record: OfferRecord, event?: OfferEvent) => unknown;

/** All must hold, and are asked in this order. */
const RULES: Rule[] = [
  ({ isAvailable }, record) => !isAvailable || isAvailable(record),
  ({ available: rule }) =>
    !rule || (vandrel.user.checkAvailable(rule) && vandrel.paymentsHistory.checkAvailable(rule as object)),
  isScheduled,
  ({ inABExperiments }) => !inABExperiments || (vandrel.abExperiments.isInitialized() && inABExperiments()),
  ({ once }, { finished }) => !(once && finished),
  (config, record) => (config.mission === undefined ? isGoodPlace(config) : hasMission(config, record)),
  ({ debugMode }) => !debugMode || vandrel.config.debugMode,
  ({ hero }) => !hero,
  (config, record) => listProducts(config, record).every(Product.IsPurchasable),
  isInStore,
  ({ fog }) => !fog,
  ({ type, oneOf = [] }) => !oneOf.some((other) => other !== type && vandrel.offerManager.offers[other]),
  ({ afterEvent }, { started }, event) =>
    !afterEvent || started || (event && toArray(afterEvent as OfferEvent[]).includes(event)),
  ({ cooldown }, { finished }) => !cooldown || !finished || hasPassed(cooldown, finished),
  ({ oncePerLocation, location }, { finished }) =>
    !oncePerLocation ||
    location === undefined ||
    !finished ||
    finished <= vandrel.meta.getLocationMeta(location).getStartTime(),
  ({ availableByStages: rules }, { stage = 0 }) =>
    !rules || (stage < rules.length && vandrel.user.checkAvailable(rules[stage])),
];

/** Whether an offer of this type may be live now; `event` is the one of the event bus that is being handled. */
export function mayBeLive(config: OfferConfig, record: OfferRecord, event?: OfferEvent): boolean {
  // Since `every` stops at the first falsy answer, `isInStore` reports missing products only for
  // offers that have passed the rules before it; moving it up could report more.
  return RULES.every((rule) => rule(config, record, event));
}

function isScheduled({ schedule }: OfferConfig): boolean {
  if (!schedule) return true;
  const { startDate, endDate } = parseWeekdayRange(schedule);
  // The start is included, the end is not.
  return Date.now() >= startDate.getTime() && Date.now() < endDate.getTime();
}

function isGoodPlace({ feature, location, anyLocation }: OfferConfig): boolean {
  const { meta, environment, eventManager } = vandrel;
  // With `anyLocation` and no `location`, the selected location is compared with itself and
  // passes; without either, only the main location will do.
  const wanted = location ?? (anyLocation ? meta.selectedLocationId : meta.getMainLocationId());
  return (
    Product.HasPaymentMethod() &&
    (!feature || eventManager.isActive(feature)) &&
    String(wanted) === String(meta.selectedLocationId) &&
    (environment.isMainScene() || environment.isGameScene())
  );
}

function hasMission({ mission: type, oncePerMission }: OfferConfig, { finished = 0 }: OfferRecord): boolean {
  const mission = vandrel.missionManager.findByType(type!);
  if (!mission || mission.isCompleted() || !vandrel.MissionManager.hasProperLocation(type!)) return false;
  // Finished at 500, the offer stays away from a mission started at 400 but may return with one
  // started at 500 or later. Never finished counts as 0.
  return !oncePerMission || finished <= mission.started;
}

export function findOfferLocation({ location, mission }: OfferConfig): OfferConfig['location'] {
  return location ?? (mission === undefined ? undefined : vandrel.Missions[mission]?.location);
}

/**
 * Holds the products of all payer levels, not just the player's, so a single failing one rules out
 * the offer. Stage 1 with `productByStage` [a, b] and `productByPayerLevel` [c, d] gives b, c, d.
 */
function listProducts(config: OfferConfig, { stage = 0 }: OfferRecord): string[] {
  const { product, productByStage, productByPayerLevel = [] } = config;
  return [product, productByStage?.[stage], ...productByPayerLevel].filter((id) => id !== undefined);
}

/**
 * An offer without products has nothing missing and passes.
 */
function isInStore(config: OfferConfig, record: OfferRecord): boolean {
  const missing = listProducts(config, record).filter((id) => !connector.payments.getProduct(id));
  if (missing.length) vandrel.offerManager.reportMissingProducts(config, missing);
  return !missing.length;
}
