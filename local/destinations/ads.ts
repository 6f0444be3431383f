/*
 * Lists the entries for looking at ads: each sets a level, and some add coins, stored records, or
 * choices of country, network or consent. Three of them share one hint and one way to empty the
 * boosters.
 */
import type { Destination } from '../Setup';

const BOOSTER_HINT = 'Open the level and tap the bulb';
const withoutBoosters = () => ({ quillery_boosters_counter: { 3: 0, 24: 0 } });

export const ads = {
  'ads-booster': {
    title: 'A booster for a video',
    hint: BOOSTER_HINT,
    level: 8,
    coins: 0,
    stored: withoutBoosters,
  },
  'ads-interstitial': { title: 'Interstitial and banner', hint: 'Open the level', level: 25 },
  'ads-russia': {
    title: 'The network of Russia',
    hint: 'Open the level',
    level: 25,
    choices: { 'country.code': 'RU' },
  },
  'ads-third-network': {
    title: 'The network without a banner',
    hint: BOOSTER_HINT,
    level: 25,
    coins: 0,
    stored: withoutBoosters,
    choices: { 'configuration.appLovin': 'absent', 'ads.consent': 'ask' },
  },
  'ads-vip': {
    title: 'A VIP',
    hint: BOOSTER_HINT,
    level: 25,
    coins: 20,
    // The empty boosters are spread in because one function has to give all the records. The
    // payment is dated when this runs.
    stored: () => ({
      ...withoutBoosters(),
      quillery_my_payments: { ids: ['gold25000'], time: [Date.now()], price: [9999] },
    }),
  },
} satisfies Record<string, Destination>;
