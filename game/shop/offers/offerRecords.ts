import { compactTime, expandTime, hasPassed, parseInterval } from '../../core/intervals';
import { shape, type ValueOf } from '../../core/shapes';
import { TYPES } from '../../player/store/storageKeys';
import { vandrel } from '../../vandrel';
import { Offers } from './Offers';

/** What is kept of a type of offer, live or not. Times are on the wall clock. */
export interface OfferRecord {
  started?: number;
  finished?: number;
  stage?: number;
  lastRewardTime?: number;
  /** The logic's own. */
  details?: unknown;
}

export type OfferRecords = Record<string, OfferRecord>;

const [TIME, STAGE, DETAILS] = [shape.amount(), shape.count(), shape.unknown()];

/** Older releases wrote the long names. */
export const STORED_OFFERS = shape.table(
  shape.record({
    ...{ s: TIME, f: TIME, st: STAGE, l: TIME, d: DETAILS },
    ...{ started: TIME, finished: TIME, stage: STAGE, lastRewardTime: TIME, details: DETAILS },
  }),
);

export type StoredOffers = ValueOf<typeof STORED_OFFERS>;

export function expandRecords(stored: StoredOffers): OfferRecords {
  const records: OfferRecords = {};
  for (const [type, one] of Object.entries(stored)) {
    records[type] = {
      started: expandTime(one.started ?? one.s),
      finished: expandTime(one.finished ?? one.f),
      stage: one.stage ?? one.st,
      lastRewardTime: expandTime(one.lastRewardTime ?? one.l),
      details: one.details ?? one.d,
    };
  }
  return records;
}

/** Without those that say nothing any more. */
export function compactRecords(records: OfferRecords): StoredOffers {
  const stored: StoredOffers = {};
  for (const [type, { started, finished, stage, lastRewardTime, details }] of Object.entries(records)) {
    const [s, f, l] = [started, finished, lastRewardTime].map((time) => compactTime(time));
    const fields = Object.entries({ s, f, st: stage, l, d: details }).filter(
      ([, value]) => value !== undefined,
    );
    const cooldown = Offers[Number(type)]?.cooldown;
    const hasRested = fields.length === 1 && finished && cooldown && hasPassed(cooldown, finished);
    if (fields.length && !hasRested) stored[type] = Object.fromEntries(fields);
  }
  return stored;
}

export function isOver(since: number, interval: string): boolean {
  return Date.now() > since + parseInterval(interval);
}

export function loadRecords(): OfferRecords {
  const { dataLoader } = vandrel;
  const records = expandRecords(
    dataLoader.read(TYPES.OFFERS, shape.optional(STORED_OFFERS)) ?? readOldKeys(),
  );
  if (!records[Offers.TYPES.PACK]) {
    const { used } = dataLoader.read(TYPES.PACK, shape.record({ used: shape.count(0) }));
    if (used) records[Offers.TYPES.PACK] = { stage: used };
  }
  return records;
}

function readOldKeys(): StoredOffers {
  const stored: StoredOffers = {};
  for (const type of Object.values(Offers.TYPES)) {
    const finished = vandrel.dataLoader.read(TYPES.OFFER_PURCHASE_TIME + type, TIME);
    if (finished) stored[type] = { finished };
  }
  return stored;
}
