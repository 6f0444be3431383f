/** Which types of mission may start now. */
import { parseInterval, withoutFuture } from '../../core/intervals';
import type { Fields } from '../../core/records';
import { parseWeekdayRange } from '../../core/schedules';
import type { AvailabilityRule } from '../../levels/model/availability';
import { Product } from '../../shop/products/Product';
import { vandrel } from '../../vandrel';
import type { MissionType, RegisteredMission } from './MissionConfig';
import type { MissionManager } from './MissionManager';
import { hasProperLocation, Missions, SEMAPHORE_COOLDOWNS } from './registry';

export interface Candidates {
  missions: MissionType[];
  /** Not open to the player yet, but soon. */
  teasers: MissionType[];
}

const TEASER_LEAD = { actualLevel: 5, level: 0.66 };

export function isAvailableByType(type: MissionType, { teaser = false } = {}): boolean {
  const { needsPayments, feature, available = {} } = Missions[type]!;
  if (needsPayments && !Product.HasPaymentMethod()) return false;
  if (feature && !vandrel.eventManager.isActive(feature)) return false;
  return vandrel.user.checkAvailable(teaser ? ease(available) : available);
}

function ease(rule: AvailabilityRule): AvailabilityRule {
  const { actualLevel, level } = rule;
  if (actualLevel) return { ...rule, actualLevel: Math.max(1, actualLevel - TEASER_LEAD.actualLevel) };
  return level ? { ...rule, level: Math.max(0, level - TEASER_LEAD.level) } : rule;
}

/** The announced type first, then the one that has waited longest. */
export function listCandidates(manager: MissionManager): Candidates {
  const types = manager.getExistingTypes();
  const open = types.filter((type) => isAvailableByType(type));
  const coming = types.filter(
    (type) => Missions[type]!.teaser && !open.includes(type) && isAvailableByType(type, { teaser: true }),
  );
  const rank = (type: MissionType) => (type === manager.teaser ? -1 : manager.getLastRemoved(type));
  const choose = (list: MissionType[]) =>
    list.filter((type) => canCreate(manager, Missions[type]!)).sort((one, other) => rank(one) - rank(other));
  return { missions: choose(open), teasers: choose(coming) };
}

function canCreate(manager: MissionManager, config: RegisteredMission): boolean {
  const { type, semaphore } = config;
  if ((!semaphore && manager.findByType(type)) || config.manualStart) return false;
  if (!passes(config.abTest) || !passes(config.canStart) || !hasProperLocation(type)) return false;
  const removed = manager.getLastRemoved(type);
  return (
    isInWindow(config, removed) &&
    !config.disabledNewMission &&
    (!removed || canRepeat(config, removed)) &&
    hasGroupRested(manager, config) &&
    manager.canUseSemaphore(type) &&
    hasEnoughBots(config)
  );
}

export function canManualStart(manager: MissionManager, type: MissionType, options: Fields): boolean {
  const config = Missions[type];
  if (!config?.manualStart || !hasProperLocation(type) || manager.findByType(type)) return false;
  return (
    vandrel.user.checkAvailable(config.available) &&
    passes(config.abTest) &&
    config.manualStart(type, options)
  );
}

export const passes = (gate?: () => unknown) => !gate || Boolean(gate());

/** The removal may lie ahead, at the end of its window. */
const hasRested = (removed: number, pause?: string) => !pause || removed + parseInterval(pause) <= Date.now();

/**
 * A scheduled mission counts as removed at the end of its window, so each window has one. That end may be of another
 * time zone, some hours off: a removal in the second half of a window is that of its own mission.
 */
function isInWindow({ schedule }: RegisteredMission, removed: number): boolean {
  if (!schedule) return true;
  const { startDate, endDate } = parseWeekdayRange(schedule);
  const [start, end, now] = [startDate.getTime(), endDate.getTime(), Date.now()];
  return start <= now && now < end && removed < (start + end) / 2;
}

/**
 * On a clock that was ahead, the type would otherwise stay away until that date. The end of the running window or event
 * may lie ahead all the same: it keeps the mission from starting there again.
 */
export function limitRemoval(type: MissionType, removed = 0): number {
  const { schedule, oncePerEvent, feature } = Missions[type] ?? {};
  if (schedule) return Math.min(removed, parseWeekdayRange(schedule).endDate.getTime());
  const { eventManager } = vandrel;
  const event =
    oncePerEvent && feature
      ? (eventManager.getFeatureEvent(feature) ?? eventManager.getNextFeatureEvent(feature))
      : undefined;
  return event ? Math.min(removed, event.finish.getTime()) : withoutFuture(removed);
}

function canRepeat(
  { oneShot, cooldown, oncePerEvent, feature }: RegisteredMission,
  removed: number,
): boolean {
  if (oneShot || !hasRested(removed, cooldown)) return false;
  const event = oncePerEvent && feature && vandrel.eventManager.getFeatureEvent(feature);
  return !event || removed < event.finish.getTime();
}

function hasGroupRested(manager: MissionManager, { semaphore = 0 }: RegisteredMission): boolean {
  return Object.entries(manager.lastRemoved).every(
    ([type, removed]) =>
      Missions[type]?.semaphore !== semaphore || hasRested(removed, SEMAPHORE_COOLDOWNS[semaphore]),
  );
}

/** A small race of a fixed size makes do with fill-ins. */
function hasEnoughBots({ competition }: RegisteredMission): boolean {
  const amount = competition?.amount;
  return typeof amount !== 'object' || vandrel.bots.getAmount() >= amount[1];
}
