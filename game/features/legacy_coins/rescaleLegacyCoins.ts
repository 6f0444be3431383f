type Table = Record<string, unknown>;

/** Old coins for a new one. */
export const COIN_RATE = 4;
const SCALED_KEYS = new Set(['hard', 'hardPrice']);
const SALE_STEP = 10;
const BOOSTER_STEP = 5;

/** Coins that the stores' packs are named after. */
const COIN_PACKS: Record<string, number> = {
  cheapProduct: 1,
  gold500: 500,
  gold1800: 1800,
  gold3800: 3800,
  gold6000: 6000,
  gold25000: 25000,
};

const done = new WeakSet<Table>();

/**
 * The tables were written when a coin was worth a quarter of today's. Rewritten by hand they would no longer fit the
 * maker's other games, which share them. A table is rescaled only once, however often this is called.
 */
export function rescaleLegacyCoins(rewards: Table, products?: Record<string, { reward?: unknown }>): void {
  if (products) setCoinPacks(products);
  if (done.has(rewards)) return;
  done.add(rewards);
  rescale(rewards);
  const { PromotionSale, ChainSale, Supplies, Boosters } = rewards;
  for (const lot of [...listTables(PromotionSale), ...listTables(ChainSale)])
    roundHard(lot.reward, SALE_STEP);
  for (const reward of listTables((Supplies as Table | undefined)?.rewards)) roundHard(reward, SALE_STEP);
  for (const price of listTables(Boosters)) roundHard(price, BOOSTER_STEP);
}

export function setCoinPacks(products: Record<string, { reward?: unknown }>): void {
  for (const [id, hard] of Object.entries(COIN_PACKS)) {
    if (products[id]) products[id].reward = { hard };
  }
}

export function roundTo(step: number, amount: number): number {
  return step * Math.round(amount / step);
}

function rescale(table: Table): void {
  for (const [key, value] of Object.entries(table)) {
    if (SCALED_KEYS.has(key) && typeof value === 'number') table[key] = quarter(value);
    else if (SCALED_KEYS.has(key) && isNumbers(value)) table[key] = value.map(quarter);
    else if (isTable(value)) rescale(value);
  }
}

function quarter(amount: number): number {
  return Number.isInteger(amount) ? Math.floor(amount / COIN_RATE) : amount / COIN_RATE;
}

function roundHard(reward: unknown, step: number): void {
  if (isTable(reward) && typeof reward.hard === 'number') reward.hard = roundTo(step, reward.hard);
}

function listTables(value: unknown): Table[] {
  return isTable(value) ? Object.values(value).filter(isTable) : [];
}

function isTable(value: unknown): value is Table {
  return typeof value === 'object' && value !== null;
}

function isNumbers(value: unknown): value is number[] {
  return Array.isArray(value) && value.every((element) => typeof element === 'number');
}
