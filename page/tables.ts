/*
 * Holds the two tables that `bootConfig` puts into the game's configuration: the levels at which
 * features open, and how often each kind of advertisement may be watched. The first is a plain
 * literal, checked by `satisfies` so that its exact keys stay known to the compiler. The second is
 * put together by `tiers` while the module loads, so the tier names and `off` must be declared
 * above it.
 */
import type { AdsLimitTable, Availability, Availables } from '../game/core/config';

/** From which level on each feature is open, counted as the player counts. */
export const availables = {
  LEADER_BOARD: { actualLevel: 9, coolmath: { debugMode: true } },
  WEEKLY_GOALS: { actualLevel: 21, youtube: { disabled: true } },
  DAILY_TASKS: { actualLevel: 21, youtube: { disabled: true } },
  STATISTICS_MINIMAL: { actualLevel: 3 },
  INVITE_FRIENDS_ICON: { actualLevel: 1 },
  CREATE_SHORTCUT: { actualLevel: 3 },
  JOIN_GROUP: { actualLevel: 45 },
  STICKERS_BOOK: { actualLevel: 20 },
  MINIGAME: { actualLevel: 7 },
  BOOSTERS_BEFORE: { actualLevel: 6 },
  RATE_WINDOW: { actualLevel: 18 },
  SHARED_CHECKBOX: { actualLevel: 7 },
  SUBSCRIPTION: { actualLevel: 45 },
  EXIT_CONTROL_BUTTON: { actualLevel: 1 },
  CHECK_CONNECTION: { actualLevel: 9, crazy: { actualLevel: 2 }, yandex: { actualLevel: 2 } },
  PROLONGATION: { actualLevel: 11 },
  RESTORE_PROGRESS: { actualLevel: 2 },
  UNLIMITED_LIVES_THRESHOLD: { actualLevel: 31 },
  LIGHTNING_RUSH_MISSION: { actualLevel: 31 },
  STARTER_PACK0: { actualLevel: 20 },
  STARTER_PACK: { actualLevel: 35 },
  STARTER_PACK2: { actualLevel: 50 },
  TREASURE_SEARCH_MISSION: { actualLevel: 39 },
  BASE_MISSION: { actualLevel: 25 },
  DAILY_CUP: { actualLevel: 75, registered: '7 days', coolmath: { disabled: true } },
  WEEKLY_CUP: { actualLevel: 0 },
  MENU_BAR_SOFT_FORCE: { actualLevel: 12 },
  PIGGY_BANK_MISSION: { actualLevel: 24, youtube: { disabled: true } },
  MENU_CONTROL_BUTTON: { actualLevel: 0 },
  KINGS_CUP_MISSION: { actualLevel: 25 },
  HIGHLIGHT_BOOSTER_BEFORE: { actualLevel: 10 },
  EYE_BOOSTER_BEFORE: { actualLevel: 19 },
  MAGNIFIER_BOOSTER_BEFORE: { actualLevel: 23 },
  CHAIN_SALE_OFFER: { actualLevel: 41 },
  SUPPLIES_SALE_OFFER: { actualLevel: 41 },
  PROMOTION_SALE_OFFER: { actualLevel: 37 },
  CROSS_PROMO: { actualLevel: 0 },
  HINT_BOOSTER: { actualLevel: 2, keltrum: { knockoutLevel: 2 } },
  OPEN_LETTER_BOOSTER: { actualLevel: 3, keltrum: { knockoutLevel: 3 } },
  SHUFFLE_BOOSTER: { actualLevel: 3 },
  SLOT_MACHINE_MISSION: { actualLevel: 29 },
  SCORE_BAR: { actualLevel: 4 },
} satisfies Availables & Record<string, Availability>;

/**
 * The position is what links a limit to its tier: the first entry of each list below is for
 * "payer", the last for "nonpayer80". Reordering or inserting a name here shifts every list, so
 * they must change together.
 */
const adTiers = ['payer', 'undecided', 'nonpayer20', 'nonpayer40', 'nonpayer80'];
/**
 * Stands for a tier without this advertisement; `tiers` turns it into `disabled: true`.
 */
const off = undefined;

/**
 * The time stays text such as "15 minutes" and is passed on unparsed; entries without a limit
 * carry "0".
 */
type Limit = [limit: number | 'unlimited', timeout: string] | undefined;

/** One entry for each payer tier: so many watches in that time, or none at all. */
function tiers(limits: Limit[], actualLevel?: number): AdsLimitTable[string] {
  // For `interstitial`, index 0 is `off` and gives payer `{ disabled: true }`; index 1 gives
  // undecided a limit of 1 and a timeout of "15 minutes". A list may have at most five entries, as
  // a sixth would find no tier name.
  const entries = limits.map((entry, index) => [
    adTiers[index]!,
    entry ? { limit: entry[0], timeout: entry[1] } : { disabled: true },
  ]);
  // The level sits beside the tiers under `available`: `interstitial` gets an `actualLevel` of 10.
  // Without a level the key is absent, and a level of 0 would leave it out too.
  return { ...Object.fromEntries(entries), ...(actualLevel ? { available: { actualLevel } } : {}) };
}

/**
 * The tier names travel in the same object as the limits, so `adTiers` is a key here that is not a
 * kind of advertisement. Code that walks over the entries has to tell it apart.
 */
export const adslimits: AdsLimitTable = {
  adTiers,
  banner: tiers([off, off, ['unlimited', '0'], ['unlimited', '0'], ['unlimited', '0']]),
  preroll: tiers([off, off, [1, '15 minutes'], [1, '10 minutes'], [1, '5 minutes']]),
  interstitial: tiers([off, [1, '15 minutes'], [1, '10 minutes'], [1, '9 minutes'], [1, '8 minutes']], 10),
  product: tiers([
    ['unlimited', '0'],
    ['unlimited', '0'],
    ['unlimited', '0'],
    ['unlimited', '0'],
    ['unlimited', '0'],
  ]),
  booster_1: tiers([
    [1, '5 minutes'],
    [1, '5 minutes'],
    [1, '5 minutes'],
    [1, '5 minutes'],
    [1, '5 minutes'],
  ]),
  booster_2: tiers([
    [1, '30 minutes'],
    [1, '30 minutes'],
    [1, '15 minutes'],
    [1, '15 minutes'],
    [1, '15 minutes'],
  ]),
  booster_3: tiers([off, [1, '1 hour'], [1, '1 hour'], [1, '1 hour'], [1, '1 hour']]),
  toolbar: tiers(
    [
      [1, '22 hours'],
      [1, '22 hours'],
      [10, '3 hour'],
      [10, '3 hour'],
      [10, '3 hour'],
    ],
    30,
  ),
  lives: tiers([
    [1, '24 hours'],
    [1, '12 hours'],
    [3, '12 hours'],
    [3, '12 hours'],
    [3, '12 hours'],
  ]),
  hard: tiers([off, off, [3, '12 hours'], [3, '12 hours'], [3, '12 hours']]),
  score_bar: tiers([
    [1, '5 minutes'],
    [1, '5 minutes'],
    [1, '5 minutes'],
    [1, '3 minutes'],
    [1, '1 minutes'],
  ]),
  extend: tiers([
    [1, '12 hours'],
    [1, '30 minutes'],
    [3, '15 minutes'],
    [3, '15 minutes'],
    [3, '15 minutes'],
  ]),
  flying_shuffle: tiers([off, [1, '5 minutes'], [1, '5 minutes'], [1, '5 minutes'], [1, '5 minutes']], 15),
  flying_hint: tiers([off, [1, '15 minutes'], [1, '15 minutes'], [1, '15 minutes'], [1, '10 minutes']], 15),
};
