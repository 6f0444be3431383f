/**
 * What the player gets and pays, by occasion. A list gives one reward for each stage or place. Coins (`hard`, `hardPrice`)
 * are old ones, of which four make one of today's: a prize of 10 stands here as 40 (`rescaleLegacyCoins`).
 */

interface Boosters {
  /**
   * Kinds that are left out stay absent; the helpers below don't fill in zeros.
   */
  cheap?: number;
  medium?: number;
  expensive?: number;
  /** Used before a level begins. */
  before_cheap?: number;
  before_medium?: number;
  before_expensive?: number;
}

/**
 * Every field is optional, and one reward may combine several. The same shape also serves for some
 * prices, where `hard` is what the player pays.
 */
interface Reward {
  /**
   * A list here means one reward object with an amount for each stage, which is not the same as a
   * list of reward objects.
   */
  hard?: number | number[];
  soft?: number;
  lives?: number;
  exp?: number;
  energy?: number;
  stickers?: number;
  noAds?: number;
  /**
   * A duration in words, such as '3 days' or '1 hour', not a number.
   */
  unlimitedLives?: string;
  boosters?: Boosters;
}

/**
 * Also passed straight to `map`, which hands over the index as a second argument. It is ignored
 * now, but a second parameter added here would receive it.
 */
const hard = (amount: number | number[]): Reward => ({ hard: amount });
/**
 * `rest` is spread first, so boosters inside it would be replaced by `kinds`. For example,
 * `boosters({ before_cheap: 1 }, hard(40))` gives `{ hard: 40, boosters: { before_cheap: 1 } }`.
 */
const boosters = (kinds: Boosters, rest: Reward = {}): Reward => ({ ...rest, boosters: kinds });
/**
 * Returns plain counts, so the result can be passed to `boosters` as it is or spread among other
 * kinds, as the fifth stage of `TreasureSearch` does.
 */
const eachBefore = (count: number): Boosters => ({
  before_cheap: count,
  before_medium: count,
  before_expensive: count,
});

/**
 * In `LevelBasicReward` the key `hard` is a difficulty, while inside each value `hard` means
 * coins. `OneLifePrice` is a price in the shape of a reward, but `Prolongation` has a `hardPrice`
 * list that rises by 1000 a step.
 */
const levels = {
  LevelBasicReward: { default: hard(30), tricky: hard(50), hard: hard(60), highscore: hard(100) },
  CookieJar: hard(50),
  Prolongation: { hardPrice: [900, 1900, 2900, 3900, 4900] },
  LivesForVideo: { lives: 1 },
  BuyLife: { lives: 1 },
  OneLifePrice: hard(180),
  UnlimitedLives: { unlimitedLives: '3 days' },
};

/**
 * What one booster costs, under the same keys as the fields of `Boosters`. The amounts are old
 * coins too: 1300 for a medium one is 325 of today's.
 */
const prices = {
  Boosters: {
    cheap: hard(650),
    medium: hard(1300),
    expensive: hard(1900),
    before_cheap: hard(300),
    before_medium: hard(500),
    before_expensive: hard(650),
  },
};

/**
 * Lists inside a single reward: the toolbar's 60, 28 and 12 are 15, 7 and 3 of today's coins.
 */
const videos = {
  RewardedVideoToolbar: hard([60, 28, 12]),
  HardForVideo: hard([60, 140]),
  HardForVideoMainMon: hard(120),
};

/**
 * The shapes differ by event, so check the neighbours before adding one. `PiggyBank` pairs its two
 * lists by position, each full amount being a third more than its partner, as 2400 is to 1800;
 * keep them equally long. `DailyCup` and `WeeklyCup` have ten entries each, best first.
 * `Array(3).fill` puts the same object in three places, so changing one at run time would change
 * all three. In `DailyTask` the outer `hard` is again a difficulty.
 */
const events = {
  PiggyBank: { hard: [1800, 6000, 24000, 90000], full: hard([2400, 8000, 32000, 120000]) },
  OldPiggyBank: hard([700, 2500, 8400, 35000]),
  DailyCup: [
    boosters(eachBefore(5), { unlimitedLives: '1 day' }),
    boosters(eachBefore(4), { unlimitedLives: '6 hours' }),
    boosters(eachBefore(3), { unlimitedLives: '3 hours' }),
    boosters(eachBefore(1), { unlimitedLives: '2 hours' }),
    ...Array(3).fill(boosters({ before_cheap: 1, before_medium: 1 }, { unlimitedLives: '2 hours' })),
    ...Array(3).fill(boosters({ before_cheap: 1 }, { unlimitedLives: '1 hour' })),
  ],
  WeeklyCup: [12000, 8000, 4000, 800, 800, 800, 800, 800, 800, 800].map(hard),
  Butterfly: [
    boosters({ before_cheap: 1 }, hard(40)),
    boosters({ before_medium: 1 }, hard(120)),
    boosters({ before_expensive: 1 }, hard(200)),
  ],
  TreasureSearch: {
    stages: [
      boosters({ before_cheap: 1, cheap: 1 }),
      boosters({ before_medium: 1, medium: 1 }),
      boosters({ before_expensive: 1, expensive: 1 }, hard(500)),
      boosters({ cheap: 1, medium: 1, expensive: 1 }),
      boosters({ cheap: 1, medium: 1, expensive: 1, ...eachBefore(1) }, hard(1000)),
    ],
  },
  Tournament: {
    places: [
      boosters({ cheap: 2, medium: 2, expensive: 2 }),
      boosters({ medium: 2, expensive: 2 }),
      boosters({ cheap: 1, medium: 1, expensive: 1 }),
      boosters({ medium: 1, expensive: 1 }),
      boosters({ cheap: 1, medium: 1 }),
    ],
  },
  DailyTask: { easy: [hard(80)], medium: [hard(120)], hard: [hard(160)], completeAll: [hard(200)] },
};

/**
 * The sticker packs shrink as their number grows: `stickers0` holds 15 for 3500, `stickers2` only
 * 2 for 700, so a sticker costs about 233 in the first and 350 in the last. The other entries are
 * lists in order, one reward object for each position, and inserting one shifts all that follow.
 */
const collections = {
  StickersBook: [
    boosters({ cheap: 1 }),
    boosters({ medium: 1 }),
    hard(350),
    boosters({ cheap: 1, medium: 1 }),
    boosters({ cheap: 2, medium: 2 }),
    hard(420),
    boosters({ expensive: 1 }),
    boosters({ medium: 2, expensive: 1 }),
    boosters({ cheap: 1, expensive: 2 }),
    hard(700),
  ],
  stickers0: {
    hardPrice: 3500,
    reward: boosters({ expensive: 1 }, { unlimitedLives: '6 hours', stickers: 15 }),
  },
  stickers1: { hardPrice: 1750, reward: boosters({ medium: 1 }, { stickers: 6, unlimitedLives: '3 hours' }) },
  stickers2: { hardPrice: 700, reward: boosters({ cheap: 2, medium: 1 }, { stickers: 2 }) },
  MiniGame: [
    boosters({ cheap: 1 }, hard(40)),
    hard(30),
    boosters({ cheap: 1 }, hard(20)),
    boosters({ cheap: 1 }, hard(40)),
    boosters({ cheap: 1 }, hard(35)),
    boosters({ medium: 1 }, hard(40)),
    hard(70),
    boosters({ cheap: 2 }, hard(70)),
    boosters({ medium: 1 }, hard(40)),
    boosters({ cheap: 2 }, hard(30)),
  ],
  MiniGameBeginner: [75, 50, 30, 60, 100].map(hard),
  MiniGameNovice: [
    boosters({ cheap: 1 }, hard(70)),
    boosters({ medium: 1 }, hard(70)),
    boosters({ expensive: 1 }, hard(70)),
  ],
};

/**
 * A price stands beside the reward as `hardPrice`, never inside it. In `ChainSale` only the third
 * and sixth of eight steps have one, and `Supplies` has a single price for all seven rewards.
 * `profit` is text, not a number to reckon with.
 */
const offers = {
  Packs: [
    boosters({ medium: 1 }, hard(1000)),
    boosters({ cheap: 1, expensive: 1 }, { hard: 3500, unlimitedLives: '1 hour' }),
    boosters(
      { ...eachBefore(1), expensive: 5, medium: 5, cheap: 5 },
      { hard: 25000, unlimitedLives: '2 hours' },
    ),
  ],
  Subscription: boosters({ cheap: 3 }, { hard: 1200, exp: 1, unlimitedLives: '2 hours' }),
  NoAds: { noAds: 1, hard: 1000 },
  BoosterOffer: boosters({ expensive: 10 }),
  PromotionSale: [
    { id: 0, hardPrice: 10000, profit: '150%', reward: boosters({ expensive: 7 }, hard(3850)) },
    { id: 1, hardPrice: 3000, profit: '300%', reward: boosters({ medium: 10 }, hard(7000)) },
  ],
  Supplies: {
    hardPrice: 10000,
    rewards: [
      boosters({ cheap: 1, medium: 1 }, { unlimitedLives: '3 hours' }),
      boosters({ medium: 2, expensive: 1 }, hard(200)),
      boosters({ cheap: 3, expensive: 1 }, hard(700)),
      boosters({ medium: 2, expensive: 1 }, { unlimitedLives: '3 hours' }),
      boosters({ cheap: 2, medium: 1 }, { unlimitedLives: '6 hours' }),
      boosters({ medium: 3, expensive: 2 }, { unlimitedLives: '6 hours' }),
      boosters({ medium: 3, expensive: 3 }, hard(3850)),
    ],
  },
  ChainSale: [
    { reward: hard(420) },
    { reward: boosters({ medium: 1, cheap: 1 }) },
    { hardPrice: 3000, reward: boosters({ cheap: 3, expensive: 3 }, hard(420)) },
    { reward: boosters({ medium: 1, expensive: 1 }, hard(140)) },
    { reward: boosters({ medium: 3, cheap: 1 }, hard(210)) },
    { hardPrice: 10000, reward: boosters({ expensive: 5, medium: 5 }, hard(2800)) },
    { reward: { hard: 1400, lives: 3 } },
    { reward: boosters({ medium: 3, cheap: 2, expensive: 1 }) },
  ],
};

/**
 * Coins by product; the number is part of the product's name in the stores. Packs of gold give just that number,
 * whatever stands here (`COIN_PACKS`).
 */
const coins = (prefix: string, amounts: Record<number, number>) =>
  Object.fromEntries(Object.entries(amounts).map(([size, amount]) => [`${prefix}${size}`, hard(amount)]));

/**
 * Keys are built from prefix and size, so `coins('Hard', { 2: 80 })` gives `Hard2: { hard: 80 }`.
 * The two `Kit` calls add different sizes to one family; a size repeated in the second would
 * replace the first.
 */
const products = {
  CheapProduct: hard(1),
  ...coins('Hard', { 2: 80, 5: 240, 10: 580, 20: 1400, 45: 3900, 100: 8000 }),
  ...coins('Gold', { 500: 1500, 1800: 6250, 3800: 13500, 6000: 25000, 25000: 100000 }),
  ...coins('Kit', { 1: 700, 2: 1400, 3: 2100, 4: 2800, 5: 3500, 6: 4200, 7: 4900, 8: 5600, 10: 7000 }),
  ...coins('Kit', { 16: 11200, 20: 14000, 30: 25000, 40: 28000, 50: 35000, 100: 70000 }),
  SoftCurrencyVerySmall: { soft: 350 },
  SoftCurrencySmall: { soft: 1100 },
  SoftCurrencyMedium: { soft: 3000 },
  SoftCurrencyLarge: { soft: 7000 },
  SweetPack: boosters({ cheap: 1, medium: 1 }, hard(2000)),
  JamPack: boosters({ cheap: 1, medium: 1, expensive: 1 }, hard(7200)),
  TastyPack: boosters({ cheap: 3, medium: 3, expensive: 3 }, hard(15200)),
  HoneyPack: boosters({ cheap: 5, medium: 5, expensive: 5 }, hard(24000)),
  EpicPack: boosters({ cheap: 20, medium: 20, expensive: 20 }, hard(100000)),
};

/**
 * The groups vanish here: readers find `DailyCup` at the top level, not under `events`. Names must
 * therefore be unique across all groups, since a later spread silently replaces an earlier entry.
 */
export default { ...levels, ...prices, ...videos, ...events, ...collections, ...offers, ...products };
