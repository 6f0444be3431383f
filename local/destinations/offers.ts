/*
 * Opens one offer at a time by starting from describeOffers, where all are over, and replacing the
 * record of the wanted one. The entry for all offers stores an empty table instead, so none is
 * marked as ended.
 */
import { describeOffers, OFFERS } from '../describePlayer';
import type { Destination } from '../Setup';

const DAY_MS = 86_400_000;

/**
 * An empty record replaces the one with a finished time, which leaves the offer without an end.
 */
const only = (type: number, record: object = {}) => ({
  quillery_offers_data: describeOffers({ [type]: record }),
});
const pack = (title: string, level: number, stage: number) => ({
  title,
  level,
  // Stages 0, 1 and 2 give the three packs; describeOffers uses 3 for a player who has bought
  // them.
  stored: () => only(OFFERS.pack, { stage }),
});

export const offers = {
  'no-ads': {
    title: 'Disable ads',
    hint: 'Tap the icon with the price, or play until an interstitial',
    level: 25,
    // Zero in place of the present time puts the last nudge far in the past.
    stored: () => ({ quillery_noads_nudge_time: 0 }),
  },
  'starter-pack': pack('The first starter pack', 20, 0),
  'starter-pack-2': pack('The second starter pack', 35, 1),
  'starter-pack-3': pack('The third starter pack', 50, 2),
  'chain-sale': { title: 'Chain sale', level: 41, stored: () => only(OFFERS.chain) },
  'supplies-sale': { title: 'Supplies on sale', level: 41, stored: () => only(OFFERS.supplies) },
  'supplies-ready': {
    title: 'The fourth parcel has come',
    level: 41,
    // Started four days ago, at stage 3, with the last reward two days back.
    stored: () =>
      only(OFFERS.supplies, {
        started: Date.now() - 4 * DAY_MS,
        stage: 3,
        lastRewardTime: Date.now() - 2 * DAY_MS,
      }),
  },
  'promotion-sale': { title: 'Promotion sale', level: 37, stored: () => only(OFFERS.promotion) },
  'all-offers': { title: 'All offers at once', level: 50, stored: () => ({ quillery_offers_data: {} }) },
} satisfies Record<string, Destination>;
