import type { HostPlugin } from '../HostPlugin';
import type { PhoneHost } from '../PhoneHost';
import { openTill } from '../Till';

/** Not the catalogue's 50, so that one can see when the store's own prices have come. */
const ROUBLES_PER_DOLLAR = 60;

/** The billing of the Russian app store. */
export function ruStorePurchases(phone: PhoneHost) {
  return openTill(phone, {
    plugin: 'RuStorePurchasesPlugin',
    title: 'RuStore',
    orderPrefix: 'RU',
    quote(priceUSD) {
      const price = Math.max(1, Math.floor(priceUSD * ROUBLES_PER_DOLLAR));
      return { text: `${price} ₽`, fields: { price } };
    },
    describe: ({ orderId, productId }) => ({
      orderId,
      productId,
      purchaseId: `purchase.${orderId}`,
      invoiceId: `invoice.${productId}.${orderId}`,
      sandbox: true,
      purchaseType: 'ONE_STEP',
    }),
  }) satisfies HostPlugin;
}
