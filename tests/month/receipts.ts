/** What each deed of the player is worth, by the tables and by what windows promise. Runs in the page. */
import { MISSION_TYPES } from '../../game/core/missionTypes';
import type { BankLogic } from '../../game/features/piggybank';
import type { Mission } from '../../game/missions/model/Mission';
import type { RewardRecord } from '../../game/player/rewards/RewardRecord';
import type { RewardsList } from '../../game/player/rewards/RewardsList';
import type { Product } from '../../game/shop/products/Product';
import type { WordGame } from '../../game/words/WordGame';
import type { Holdings, Ledger, Receipt } from './Ledger';

/**
 * What a deed changes, without its name; the callers add `for`.
 */
type Worth = Omit<Receipt, 'for'>;

declare const levels: typeof import('../../game/vandrel').levels;

/**
 * Keyed by booster id. The name is also the key in the ledger's balance, and the price is booked
 * in coins when the balance holds none.
 */
const BOOSTERS = {
  3: { name: 'hints', price: 160 },
  24: { name: 'magnifiers', price: 475 },
} as const;
/** Those before it follow each other without a window, and pay nothing. */
const FIRST_PAID_LEVEL = 3;
/**
 * By the level's reward tag; a level without a tag takes `default`.
 */
const LEVEL_COINS: Record<string, number> = { default: 7, tricky: 12, hard: 15 };
const JAR = { cookies: 15, coins: 12 };
const JOKER_POINTS = 200;
const STICKER_PACK_PRICES: Record<string, number> = { stickers0: 880, stickers1: 440, stickers2: 180 };
const STARTER_PACKS = ['starterPack0', 'starterPack', 'starterPack2'];
const TOOLBAR_COINS = [15, 7, 3];
/** By the limit that a video counts for. */
const VIDEOS: Record<string, () => Worth> = {
  booster_1: () => ({ hints: 1 }),
  booster_3: () => ({ magnifiers: 1 }),
  flying_hint: () => ({ hints: 1 }),
  score_bar: () => ({}),
  hard: () => ({ coins: 15, luck: 20 }),
  // The listener runs before the watch itself, so the count is that of earlier videos: 0 gives 15,
  // 1 gives 7, 2 gives 3, and a higher count stays at 3.
  toolbar: () => ({
    coins: TOOLBAR_COINS[vandrel.adsLimits.getWatchCount('toolbar')] ?? TOOLBAR_COINS.at(-1),
  }),
};

/**
 * The day is that of UTC, and deeds named by it share a name when they fall on the same one.
 */
const toDate = (time: number) => new Date(time).toISOString().slice(0, 10);

/**
 * A joker counts as the points it can be turned into: 50 points and 2 jokers read as 450. It must
 * agree with what `useJoker` is booked for.
 */
export function readHoldings(): Holdings {
  const { user, boosters, stickersBook } = vandrel;
  return {
    level: user.getVirtualLevel(),
    coins: user.gold,
    hints: boosters.getAmount(3),
    magnifiers: boosters.getAmount(24),
    cookies: vandrel.CookieJar.GetInfo(),
    stickers: stickersBook!.collections.flatMap(({ stickers }) => stickers).filter((one) => one.isOpen())
      .length,
    points: stickersBook!.points + JOKER_POINTS * stickersBook!.jokers,
  };
}

/**
 * Turns the game's reward record into the ledger's terms. No record is worth nothing, but a record
 * without keys passes the test for unknown types and counts as one hint.
 */
function value(record?: RewardRecord): Worth {
  if (!record) return {};
  // What only the maker's other games have is made up for.
  if (Object.keys(record).every((type) => !vandrel.RewardTypes[type])) return { hints: 1 };
  const { hard, boosters = {}, stickers, joker } = record;
  const { 3: hints, 24: magnifiers } = vandrel.boosters.resolveRewardBoosters(boosters);
  const hasBook = vandrel.stickersBook!.isAvailable();
  // While the book is not available this is `false`, and spreading it adds neither draws nor
  // points. No jokers give undefined instead of 0.
  const ofBook = hasBook && {
    draws: Number(stickers ?? 0),
    points: JOKER_POINTS * Number(joker ?? 0) || undefined,
  };
  return { coins: hard as number | undefined, hints, magnifiers, ...ofBook };
}

/** As the race's table shows it beside the player's row. */
const valuePlace = (race: Pick<Mission, 'getPrizeByPlace' | 'getSummary'>) =>
  value(race.getPrizeByPlace(race.getSummary().place));

/** As a window lists it. */
function valueList({ rewards }: RewardsList): Worth {
  // Entries of one type are added up before they are valued, boosters by their id: `hard` of 5 and
  // of 10 become 15.
  const record: RewardRecord = { boosters: {} };
  for (const { type, value: amount } of rewards) {
    const booster = amount as { id: number; amount: number };
    if (type === 'boosters')
      record.boosters![booster.id] = (record.boosters![booster.id] ?? 0) + booster.amount;
    else record[type] = Number(record[type] ?? 0) + Number(amount);
  }
  return value(record);
}

// Deeds that leave a mark in the game

function* listOfLevel(game: WordGame): Generator<Receipt> {
  // Each look lists the same deeds again, so a name must stay the same for one deed and differ
  // between two.
  const { level, board, levelContent, extra } = game;
  const number = level.getHumanReadableNumber();
  const name = level.isRegular() ? `level ${number}` : `cup level ${game.timer.getStartTime()}`;
  const isOpen = ([row, column]: readonly number[]) => board.isLetterGuessed(row!, column!);
  // A bonus level pays for its open cells at the victory below, so its gold is not listed here as
  // well.
  for (const cell of level.isBonus() ? [] : (levelContent.gold ?? []).filter(isOpen)) {
    yield { for: `coin at ${cell} of ${name}`, coins: 1 };
  }
  for (const word of extra.getAllFoundWords()) {
    yield {
      for: `extra word "${word}" of ${name}`,
      cookies: Number(levels.cookieJar!.shouldRewardInCurrentLevel),
    };
  }
  // Coins on the board and extra words count as they are found, the level itself only once it has
  // stopped with a victory.
  if (!game.stopped || game.outcome !== vandrel.Game.OUTCOME_VICTORY) return;
  // Only a regular level moves the player on; for others `level` is 0.
  const won = { for: name, level: Number(level.isRegular()), draws: Number(game.rewards.stickers ?? 0) };
  if (level.isBonus()) {
    // Lists each cell as row and column: rows of two letters and one letter give [0, 0], [0, 1]
    // and [1, 0].
    const cells = board.field.flatMap((letters, row) => [...letters].map((_, column) => [row, column]));
    yield { ...won, coins: cells.filter(isOpen).length };
  } else if (level.isRegular() && number < FIRST_PAID_LEVEL) yield won;
  else yield { ...won, coins: LEVEL_COINS[level.getRewardTag() ?? 'default'] };
}

function* listOfWeek(ledger: Ledger): Generator<Receipt> {
  const { week, goals, points, pointsGoals } = vandrel.weeklyGoals!;
  for (const [day, ofDay] of goals.entries()) {
    for (const [index, { collected, reward }] of ofDay.entries()) {
      if (collected) yield { for: `goal ${day}.${index} of week ${week}`, ...valueList(reward) };
    }
  }
  for (const [index, prize] of (vandrel.RewardsConfig.WeeklyGoalPointsRewards as RewardRecord[]).entries()) {
    // A last goal that is missing or 0 means that nothing is reached; otherwise 0 points would
    // already satisfy goals of 0.
    const isReached = Boolean(pointsGoals?.at(-1)) && points >= pointsGoals[index]!;
    // Worth nothing in itself. It only lets a look in the following week see that this prize was
    // earned.
    if (isReached) yield { for: `mark ${index} of week ${week}` };
    if (vandrel.weeklyGoals!.isCollected(index))
      yield { for: `prize ${index} of week ${week}`, ...value(prize) };
    // A new week pays what the last one still owed.
    if (ledger.has(`mark ${index} of week ${week - 1}`)) {
      // Bears the name that collecting would have given it: mark 2 of week 5 yields, in week 6,
      // prize 2 of week 5.
      yield { for: `prize ${index} of week ${week - 1}`, ...value(prize) };
    }
  }
}

function* listOfShop(): Generator<Receipt> {
  const { RewardsConfig, Offers, offerManager, subscription, dataLoader, DataLoader } = vandrel;
  // A charged order is listed only once its id is among the delivered ones. The match works
  // because `noteOrders` puts the order id at the end of the name.
  const delivered = dataLoader.load<string[]>(DataLoader.TYPES.PAYMENTS_DELIVERED) ?? [];
  for (const receipt of listOrders()) if (delivered.some((id) => receipt.for.endsWith(id))) yield receipt;
  // Without such an offer the stage is 0, the slice is empty and `started` is never read. Stage 2
  // lists parcels 0 and 1.
  const { started, stage = 0 } = offerManager.offers[Offers.TYPES.SUPPLIES_SALE] ?? {};
  for (const [day, parcel] of RewardsConfig.Supplies.rewards.slice(0, stage).entries()) {
    yield { for: `parcel ${day} of the supplies of ${toDate(started!)}`, ...value(parcel) };
  }
  if (subscription.rewardTime) {
    yield { for: `subscription on ${toDate(subscription.rewardTime)}`, ...value(RewardsConfig.Subscription) };
  }
}

function* listOfMissions(): Generator<Receipt> {
  const { RewardsConfig, KingsCupLogic, LightningRushLogic } = vandrel;
  for (const mission of vandrel.missionManager.missions) {
    const { logic, result, started } = mission;
    if (logic instanceof KingsCupLogic && logic.isUnlocked()) {
      yield { for: `kings cup welcome of ${toDate(started)}`, ...value(RewardsConfig.KingsCupWelcomeBonus) };
    }
    if (logic instanceof LightningRushLogic && logic.isActiveState()) {
      yield {
        for: `rush welcome of ${toDate(logic.start!)}`,
        ...value(RewardsConfig.LightingRushWelcomeBonus),
      };
    }
    const stages = mission.isTreasureSearchMission() ? RewardsConfig.TreasureSearch.stages : [];
    // The result is the number of stages paid: 3 lists stages 0, 1 and 2.
    for (const [stage, prize] of stages.slice(0, result).entries()) {
      yield { for: `treasure ${stage} of ${toDate(started)}`, ...value(prize) };
    }
  }
}

/**
 * Outlives the call, so that the end of a level can still be read after the game has moved on to
 * another.
 */
let lastGame: WordGame | undefined;

/**
 * Lists what the state of the page proves to have been earned, old deeds included. It is lazy: a
 * caller that books each receipt as it comes changes the balance that the later steps read.
 */
export function* listReceipts(ledger: Ledger): Generator<Receipt> {
  const { Game, RewardsConfig, stickersBook } = vandrel;
  // One level may end and the next begin between two looks.
  if (lastGame && lastGame !== Game.currentGame) yield* listOfLevel(lastGame);
  lastGame = Game.currentGame;
  if (lastGame) yield* listOfLevel(lastGame);
  yield* listOfWeek(ledger);
  yield* listOfShop();
  yield* listOfMissions();
  // The prizes repeat when there are more collections than prizes: with 4 prizes, collection 5
  // gets prize 1.
  const prizes = RewardsConfig.StickersBook;
  for (const { index, isPrizeCollected } of stickersBook!.collections) {
    if (isPrizeCollected) yield { for: `collection ${index}`, ...value(prizes[index % prizes.length]) };
  }
  // An emptied jar leaves no mark but the missing cookies: 17 in the ledger and 2 in the game make
  // a difference of 15. It stands last so that cookies from this look's extra words can be booked
  // before it.
  if (ledger.balance.cookies - vandrel.CookieJar.GetInfo() === JAR.cookies) {
    yield { for: `jar ${ledger.entries.length}`, cookies: -JAR.cookies, coins: JAR.coins };
  }
}

// Purchases

let priceTag: Worth = {};

const openOrders = () => phone.openStore<Receipt>('robot-orders');

/**
 * Where the product is sold decides first, and its id only after that. Must be read as the
 * purchase begins, since stages and banks can change later.
 */
function readPriceTag({ itemId, context }: Product): Worth {
  const { ChainSale, PromotionSale, Packs, NoAds } = vandrel.RewardsConfig;
  if (context?.type === 'chain_sale') return value(ChainSale[Number(context.stage)]!.reward);
  if (context?.type === 'promotion_sale') return value(PromotionSale[Number(context.lot)]!.reward);
  if (context?.type?.endsWith('piggy_bank')) {
    const bank = vandrel.missionManager.findByType(context.mission!)!.logic as BankLogic;
    // One that is delivered late has gone on filling.
    return { coins: bank.amount, luck: bank.getMaxAmount() - bank.amount };
  }
  // Their parcels and daily gifts leave marks of their own.
  if (context?.type === 'supplies_sale' || itemId.startsWith('subs')) return {};
  // The position in `STARTER_PACKS` is the index in `Packs`, so their order must agree:
  // `starterPack` takes entry 1.
  if (STARTER_PACKS.includes(itemId)) return value((Packs as RewardRecord[])[STARTER_PACKS.indexOf(itemId)]);
  if (itemId === 'noAds') return value(NoAds as RewardRecord);
  // The amount is part of the id: `gold500` gives 500 coins.
  if (itemId.startsWith('gold')) return { coins: Number(itemId.slice('gold'.length)) };
  // Behind an invisible corner of the settings.
  if (itemId === 'cheapProduct') return { coins: 1 };
  // Thrown from a listener of `purchase`, this also keeps the purchase itself from being made.
  throw new Error(`The robot does not know what "${itemId}" gives (${JSON.stringify(context)}).`);
}

/** The store's sheet was answered. What it has charged for is owed from now on, whatever becomes of the app. */
export function noteOrders(): void {
  const orders = openOrders();
  // The store's whole list is gone through, but an order noted before keeps its first receipt. A
  // new one takes the current price tag, so this must run before another purchase replaces it.
  for (const { orderId, productId } of phone.plugins.purchases.listOrders()) {
    if (!orders.get(orderId)) orders.set(orderId, { for: `purchase ${productId} ${orderId}`, ...priceTag });
  }
  knownOrders = undefined;
}

/**
 * Filled by `listOrders` and emptied by `noteOrders`, so that not every look has to read the
 * store.
 */
let knownOrders: Receipt[] | undefined;

export function listOrders(): Receipt[] {
  knownOrders ??= openOrders()
    .list()
    .map(([, receipt]) => receipt);
  return knownOrders;
}

// Deeds that leave none

/** Hears of each call before it is made. */
export function overhear<Name extends string, Owner extends Record<Name, (...args: never[]) => unknown>>(
  owner: Owner,
  name: Name,
  listener: (this: Owner, ...args: Parameters<Owner[Name]>) => void,
): void {
  // The replacement is set on the owner itself. On a prototype it is heard for every instance that
  // has no such method of its own, and a second call wraps the first.
  const method = owner[name];
  owner[name] = function (this: Owner, ...args: Parameters<Owner[Name]>) {
    // The listener sees the state from before the deed. If it throws, the method is not called.
    listener.apply(this, args);
    return method.apply(this, args);
  } as unknown as Owner[Name];
}

/**
 * To be called once in a page: a second call would wrap the methods again and book each deed
 * twice.
 */
export function followDeeds(ledger: Ledger): void {
  const { RewardsConfig, adsLimits, paymentsLogic, vipAdsAdapter, stickersBook } = vandrel;
  // These deeds have no date or id, so the number of entries so far tells them apart.
  const note = (deed: string, worth: Worth) =>
    ledger.add({ for: `${deed} ${ledger.entries.length}`, ...worth });

  for (const booster of vandrel.boosters.listBoosters()) {
    // A booster whose id is missing from `BOOSTERS` fails here at once.
    const { name, price } = BOOSTERS[booster.id as keyof typeof BOOSTERS];
    let isLesson = false;
    // Remembered from the press, because the lesson may be over by the time the booster is used.
    overhear(booster, 'onPressed', () => {
      isLesson = vandrel.forces.isRunningForce();
    });
    overhear(booster, 'onUsed', () => {
      // A lesson's use is free. Otherwise one is taken from the stock, or its price when the
      // ledger has none: a hint then costs 160 coins.
      if (!isLesson) note(`one of the ${name}`, ledger.balance[name] ? { [name]: -1 } : { coins: -price });
    });
  }

  let skipPrice = 0;
  const { createWindow } = vipAdsAdapter;
  // The price is only remembered here and is booked with the next video. The original is called
  // without its owner and so must not need `this`.
  vipAdsAdapter.createWindow = (onReward) =>
    createWindow((price) => {
      // Set before the callback, which may start the video at once.
      skipPrice = price;
      onReward(price);
    });
  overhear(adsLimits, 'watch', (limit) => {
    if (vandrel.AdsLimits.INTERSTITIAL_TYPES.includes(limit)) return;
    if (skipPrice) note('skip', { coins: -skipPrice });
    // Otherwise the next video would be charged for the same skip.
    skipPrice = 0;
    note(`video for ${limit}`, VIDEOS[limit]!());
  });

  overhear(paymentsLogic, 'purchase', (product) => {
    // A call during a running purchase must not change the tag that its order will be noted with.
    if (!paymentsLogic.purchasePlayer?.isRunning()) priceTag = readPriceTag(product);
  });
  overhear(vandrel.VirtualProduct.prototype, 'buy', function () {
    const price = STICKER_PACK_PRICES[this.itemId];
    // Passes over products that are not sticker packs, and packs that the ledger's coins cannot
    // pay: 179 coins do not buy `stickers2`.
    if (!price || ledger.balance.coins < price) return;
    note(this.itemId, { ...value(RewardsConfig[this.itemId as 'stickers0'].reward), coins: -price });
  });
  overhear(vandrel.ChainSaleLogic.prototype, 'buyLot', function (lot) {
    const { hardPrice, reward } = RewardsConfig.ChainSale[lot]!;
    // Only free lots are booked here, and only the one whose turn it is in a live offer. Lots
    // bought through `purchase` get their worth from `readPriceTag`.
    if (hardPrice || lot !== this.getStage() || !this.offer.isLive()) return;
    ledger.add({ for: `lot ${lot} of the chain of ${toDate(this.offer.started!)}`, ...value(reward) });
  });

  // The points taken are those that `readHoldings` counts for a joker in hand.
  overhear(stickersBook!, 'useJoker', () => note('joker', { stickers: 1, points: -JOKER_POINTS }));
  overhear(vandrel.miniGame!, 'open', () => {
    // The reward is known only from the arguments of the open window, so it has to be read before
    // `open` goes on.
    const [reward] = (vandrel.focusManager.findWindow(vandrel.MiniGameWindow) as never as Boxes)._windowArgs;
    ledger.add({ for: `gift on ${toDate(Date.now())}`, ...value(reward) });
  });
  overhear(vandrel.Cup.prototype, 'receiveReward', function () {
    // A cup without a reward is received too, but leaves no entry.
    if (!this.getReward()) return;
    ledger.add({ for: `cup of ${toDate(this.start!)}`, ...value(RewardsConfig.DailyCup[this.calcPlace()!]) });
  });
  overhear(vandrel.Mission.prototype, 'receiveReward', function () {
    // The prototype is shared by missions of other kinds, whose calls are ignored here.
    if (!(this.logic instanceof vandrel.KingsCupLogic)) return;
    ledger.add({ for: `kings cup prize of ${toDate(this.started)}`, ...valuePlace(this) });
  });
  overhear(vandrel.LightningRushLogic.prototype, 'receivePrize', function () {
    // Outside the prize state a call books nothing.
    if (!this.isPrizeState()) return;
    ledger.add({
      for: `rush prize of ${toDate(this.start!)}`,
      ...valuePlace(vandrel.missionManager.findByType(MISSION_TYPES.TYPE_LIGHTNING_RUSH)!),
    });
  });
}

/**
 * Gives a type to the one window field read above; the cast through `never` means the compiler
 * does not check it.
 */
interface Boxes {
  _windowArgs: [RewardRecord];
}
