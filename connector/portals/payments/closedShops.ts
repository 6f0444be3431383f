import { SOURCES } from '../../core/constants';
import { listEntries, type ProductTable } from '../../payments/tables/products';

/** Nothing is sold there. */
const WITHOUT_SHOP = [SOURCES.DRAUGIEM, SOURCES.EPICGAMES];

const WITHOUT_SUBSCRIPTIONS = [
  SOURCES.MM,
  SOURCES.VK,
  SOURCES.SP_MOBAGE,
  SOURCES.FOTOSTRANA,
  SOURCES.VANDREL,
  SOURCES.MACOS,
  SOURCES.PLINGA,
  SOURCES.KONGREGATE,
  SOURCES.CRAZY,
  SOURCES.MYGAMES,
  SOURCES.PWA,
  SOURCES.WECHAT,
  SOURCES.PCSTORE,
  SOURCES.ARKADIUM,
];

/** Subscriptions for a few cents, which only testers are to find: two portals have them. */
const TESTS = ['subsWeekTest', 'subsMonthTest'];
const WITHOUT_TESTS = [
  SOURCES.AMAZON,
  SOURCES.DISCORD,
  SOURCES.GDCOM,
  SOURCES.INSTANT,
  SOURCES.IOS,
  SOURCES.MICROSOFT,
  SOURCES.MOBAGE,
  SOURCES.MSSTART,
  SOURCES.ONESTORE,
  SOURCES.SAMSUNG,
  SOURCES.YANDEX,
];

/** Says of each product on which portals it is not sold: without a word it would be sold there under its item id. */
export function closeShops(table: ProductTable): void {
  for (const [itemId, entry] of listEntries(table)) {
    const closed = [
      ...WITHOUT_SHOP,
      ...(entry.type === 'subscription' ? WITHOUT_SUBSCRIPTIONS : []),
      ...(TESTS.includes(itemId) ? WITHOUT_TESTS : []),
    ];
    entry.id = { ...entry.id, ...Object.fromEntries(closed.map((source) => [source, null])) };
  }
}
