import { PRODUCT_PICTURES } from '../../core/settings';
import { isRecord, isText, recordOf } from '../../core/utils/values';
import type { ProductType, Translations } from '../types';
import { type ContentKey, describeProduct, type TitleKey } from './productTexts';

/** Store ids by source. Null: not sold there. Absent: the item id serves. */
export type StoreIds = Record<string, string | number | null>;

export interface CatalogEntry {
  title?: Translations;
  description?: Translations;
  /** In US dollars. */
  price: number;
  id?: StoreIds;
  image?: string;
  type?: ProductType;
  trial?: string;
  period?: string;
  currencyImage?: string;
}

/** Entries by item id, and under "remote" the address of the file that replaces the table. */
export type ProductTable = Record<string, unknown>;

declare global {
  var CONNECTOR_PRODUCTS: ProductTable | undefined;
}

const TYPES: unknown[] = ['consumable', 'nonConsumable', 'subscription'] satisfies ProductType[];
const isStoreId = (id: unknown) => id === null || isText(id) || typeof id === 'number';

/** What decides what the player is charged, and for what. A product can do without its texts and pictures. */
const hasTerms = recordOf<Pick<CatalogEntry, 'price' | 'id' | 'type' | 'trial' | 'period'>>({
  price: (price) => typeof price === 'number' && price >= 0,
  id: (ids) => isRecord(ids) && Object.values(ids).every(isStoreId),
  type: (type) => TYPES.includes(type),
  trial: isText,
  period: isText,
});

/** An entry with damaged terms is not sold. */
export function listEntries(table: ProductTable): [itemId: string, entry: CatalogEntry][] {
  return Object.entries(table).filter(
    (pair): pair is [string, CatalogEntry] => hasTerms(pair[1]) && Number.isFinite(pair[1].price),
  );
}

/** A file that sells nothing, such as an error record, must not empty the shop. */
export function isProductTable(value: unknown): value is ProductTable {
  return isRecord(value) && listEntries(value).length > 0;
}

function entry(price: number, picture: string, ...texts: [TitleKey, ContentKey, number?]): CatalogEntry {
  return { ...describeProduct(...texts), price, id: {}, image: `${PRODUCT_PICTURES}${picture}.png` };
}

const soldAs = (id: string | null): StoreIds => ({ android: id, android_rustore: id, rustore: id });

const gold = (price: number, title: TitleKey, amount: number, id: string): CatalogEntry => ({
  ...entry(price, `gold${amount}`, title, 'gold', amount),
  id: { android: id, rustore: id },
});
const pack = (price: number, title: TitleKey, id: string): CatalogEntry => ({
  ...entry(price, id, title, 'kit'),
  id: soldAs(id),
});
const kit = (price: number, title: TitleKey) => entry(price, 'kit', title, 'kit');
const piggyBank = (price: number, title: TitleKey) => entry(price, 'piggybank', title, 'savings');
const fortnightly = (price: number, id: string | null): CatalogEntry => ({
  ...entry(price, 'subscription', 'trialPremium', 'premium'),
  id: soldAs(id),
  type: 'subscription',
  trial: '1 day',
  period: '2 weeks',
});
const monthly = (price: number, id: string | null): CatalogEntry => ({
  ...entry(price, 'subscription', 'monthlyPremium', 'premium'),
  id: soldAs(id),
  type: 'subscription',
  period: '1 month',
});

/** The store ids here belong to nobody: a deployment puts those of its own store accounts in their place. */
export const builtInProducts: ProductTable = {
  cheapProduct: { ...entry(0.01, 'ruby', 'ruby', 'test'), id: soldAs('cheap') },
  gold500: gold(2.99, 'stack', 500, 'g500'),
  gold1800: gold(9.99, 'pile', 1800, 'g1800'),
  gold3800: gold(19.99, 'heap', 3800, 'g3800'),
  gold6000: gold(29.99, 'mountain', 6000, 'g6000'),
  gold25000: gold(99.99, 'treasure', 25000, 'g25000'),
  starterPack0: pack(0.99, 'starterPack', 'pack0'),
  starterPack: pack(4.99, 'superPack', 'pack1'),
  starterPack2: pack(29.99, 'megaPack', 'pack2'),
  noAds: { ...entry(3.99, 'noads', 'noAds', 'noAds'), id: soldAs('noads'), type: 'nonConsumable' },
  kit1: kit(0.99, 'mini'),
  kit2: kit(1.99, 'small'),
  kit4: kit(3.99, 'basic'),
  kit5: kit(4.99, 'bonus'),
  kit6: kit(5.99, 'value'),
  kit7: kit(6.99, 'plus'),
  kit8: kit(7.99, 'great'),
  kit10: kit(9.99, 'super'),
  kit16: kit(15.99, 'big'),
  kit20: kit(19.99, 'mega'),
  kit30: kit(29.99, 'grand'),
  kit40: kit(39.99, 'premium'),
  kit50: kit(49.99, 'elite'),
  kit100: kit(99.99, 'ultimate'),
  kit3: kit(2.99, 'starter'),
  subsWeek: fortnightly(9.99, 'subsweek'),
  subsMonth: monthly(14.99, 'subsmonth'),
  subsWeekTest: fortnightly(0.05, null),
  subsMonthTest: monthly(0.1, null),
  piggybank500: piggyBank(2.99, 'smallPiggy'),
  piggybank1800: piggyBank(9.99, 'mediumPiggy'),
  piggybank6000: piggyBank(29.99, 'largePiggy'),
  piggybank25000: piggyBank(99.99, 'hugePiggy'),
  remote: 'remoteconfig://quillery/products.json',
};
